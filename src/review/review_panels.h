#pragma once

namespace ostrel {

void RegisterReviewPanels();

}  // namespace ostrel
