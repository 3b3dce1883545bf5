#pragma once
#include "engine/core/fields.h"
#include "engine/ui/controls/image.h"
#include "engine/ui/pointer.h"

namespace ostrel {

struct LogManArea;

std::string NameOfPatchArea(const std::string& areaName);  // in the user's language

// The shown product's paper pattern with its patch areas and what lies on them. A press selects an area.
class FlatPattern : public engine::Component, public engine::TakesPointerDown {
public:
    void Show(bool show);
    void ShowSelectableAreas();  // after a change of the product or of the filter

    void OnWake() override;
    void OnPointerDown(engine::PointerEvent& event) override;

private:
    class AreaSpot;
    void AddSpot(const LogManArea& area);
    static glm::vec2 NearestPlace(glm::vec2 point, glm::vec2 size);

    UI_PARTS(engine::Image, areaMapImage);
    UI_PARTS(engine::RawImage, rawLoghi, rawAree);
    UI_PARTS(engine::Object, spots);
};

}  // namespace ostrel
