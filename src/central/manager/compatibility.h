#pragma once

namespace ostrel {

class SavedataCustom;
class SavedataCustomBundle;

// Whether a record is new enough for the editors and flows of this version.
bool IsFullyCompatible(const SavedataCustom& custom);
bool IsFullyCompatible(const SavedataCustomBundle& bundle);

}  // namespace ostrel
