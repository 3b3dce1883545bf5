#pragma once
#include "engine/core/component.h"

namespace ostrel {

// Logs the text keys that the patch areas of all products need.
class ListAllAreaNameInCustomMetadata : public engine::Component {
public:
    void OnWake() override;
};

void RegisterAuthoringPanels();
void AddAuthoringScene(engine::Object& scene);

}  // namespace ostrel
