#pragma once
#include <glm/vec2.hpp>
#include <memory>
#include <string>

#include "engine/core/colour.h"
#include "engine/gfx/texture.h"
#include "foundation/enums.h"
#include "refdata/products3d/camera_positions.h"
#include "savedata/patch/custom_patch_info.h"

// What lies on a product's paper pattern. Positions are centres; they and sizes run from 0 to 1 over the pattern, from
// its lower left.
namespace ostrel {

struct LogManArea {
    std::string tag;  // its name
    Enums::PatchTypeEnum patchType = Enums::PatchTypeEnum::logo;
    glm::vec2 pos{0}, scale{0};
    glm::vec2 posMM{0}, sizeMM{0};
    bool selected = false;
    int numberOfSupportedPatches = 0;
    CameraPositionEnum camera = CameraPositionEnum::SHIRT_DEFAULT;
};

// A logo, or a name, number or initials.
struct LogManPatch {
    engine::Shared<engine::Texture> picture;
    std::string pictureFile;                     // of a logo, once it was read
    std::shared_ptr<CustomPatchInfo> patchInfo;  // that of the custom
    glm::vec2 pos{0};                            // from the middle of its area
    glm::vec2 scale{0};
    glm::vec2 posInAreaMM{0}, posInSheetMM{0}, sizeMM{0};

    const std::string& GetPatchID() const { return patchInfo->ID; }
    glm::vec2 GetScale() const { return patchInfo->GetSizeCM(); }
};
using LogManLogo = LogManPatch;
using LogManText = LogManPatch;

struct LogManHero {
    std::string heroName;
    glm::vec2 pos{0.5f}, scale{0.1f};
    engine::Colour color = engine::kTransparent;  // transparent: hidden
    glm::vec2 posInSheetMM{0}, sizeMM{0};
};

}  // namespace ostrel
