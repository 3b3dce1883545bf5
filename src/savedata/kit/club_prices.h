#pragma once

namespace ostrel {

class SavedataKit;

// The final prices, at which a club sells the kit's products and bundles. A price of 0 is none.
void ClearFinalPrices(SavedataKit& kit);

}  // namespace ostrel
