#pragma once
#include "configurator2d/artwork/erasers.h"
#include "configurator2d/artwork/touches.h"
#include "configurator2d/editor/logo_manager_state.h"
#include "engine/core/event.h"
#include "engine/core/service.h"

namespace ostrel {

// What the eraser's panel asks of the old 3D logo editor, which only the tools have.
class ILegacyLogoEditor : public engine::Service<ILegacyLogoEditor> {
public:
    virtual ~ILegacyLogoEditor() = default;
    engine::Event<> onChanged;
    engine::Event<const Gesture&> onGesture;

    virtual LogoManagerStateEnum GetState() const = 0;
    virtual Eraser* GetEraser() const = 0;
    virtual void ColorPickerOkClicked() = 0;
    virtual void ColorPickerResetClicked() = 0;
    virtual void ColorPickerForceQuit() = 0;
};

}  // namespace ostrel
