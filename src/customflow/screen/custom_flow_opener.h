#pragma once
#include "engine/core/findable.h"
#include "engine/core/guard.h"
#include "review/review_entry.h"

namespace ostrel {

// Gets a bundle ready for the screen of the custom flow: the logo library, the change of status that opening brings,
// fingerprints and pictures. Until that has all succeeded the screen keeps what it has.
class CustomFlowOpener : public engine::Component, public engine::Findable<CustomFlowOpener>, public ICustomFlowEntry {
public:
    using Bundle = std::shared_ptr<SavedataCustomBundle>;

    void OpenCFPanelOnCustom(Bundle bundle) override;
    void Cancel();
    // Meanwhile the synchronisation leaves it alone.
    bool IsOpening(const ICloudSave& save) const;
    bool IsBusy() const { return m_loading.IsRunning(); }

private:
    // The step, with the record that is on the device by then, unless another opening has begun.
    std::function<void()> Later(const Bundle& bundle, void (CustomFlowOpener::*step)(const Bundle&));
    void Hold(const Bundle& bundle);
    void Release();
    void RefreshFromLogoLibrary(const Bundle& bundle);
    void CheckStatusChangeAndSetupCFPanel(const Bundle& bundle);
    void TakeUp(const Bundle& bundle);
    void Load(const Bundle& bundle);
    engine::Routine LoadAndShow(Bundle bundle);

    Bundle m_held;  // behind the loading panel
    engine::LatestRequest m_opening{this};
    engine::RoutineHandle m_loading;
};

}  // namespace ostrel
