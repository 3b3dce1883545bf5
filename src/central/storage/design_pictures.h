#pragma once
#include <string>

#include "engine/core/service.h"

// A design's pictures are taken when it closes in the 3D designer. Until then they show what it was.
namespace ostrel {

class SavedataCustom;
class SavedataCustomBundle;

// The 3D designer.
class IDesigner : public engine::Service<IDesigner> {
public:
    virtual ~IDesigner() = default;
    virtual bool HasOldPictures(const SavedataCustom& design) = 0;
};

// The record as it leaves the memory, for the disk or the cloud. It names no old pictures: the program may end before
// the design closes, and nobody could tell that they show another one. A design without pictures gets them when it is
// opened next.
std::string TextToKeep(const SavedataCustomBundle& bundle);

void DropPictures(SavedataCustom& design);

}  // namespace ostrel
