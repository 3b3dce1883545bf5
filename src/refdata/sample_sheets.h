#pragma once
#include "engine/core/component.h"

// Pages to look at, for whoever changes colours or fonts: `show SwatchSheet`, `show LetteringSheet`.
namespace ostrel {

// Every palette as swatches, with a chosen and a disabled one.
class SwatchSheet : public engine::Component {
public:
    void OnStart() override;
};

// Every font for names and numbers, plain and with an outline.
class LetteringSheet : public engine::Component {
public:
    void OnStart() override;
};

}  // namespace ostrel
