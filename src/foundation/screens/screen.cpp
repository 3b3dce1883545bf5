#include "foundation/screens/screen.h"

#include "engine/ui/group.h"
#include "engine/ui/interface.h"
#include "engine/ui/panels/panels.h"

namespace ostrel {

engine::Object& ScreenBase::AddRoot(engine::Object& scene, const std::string& panel, int layer) {
    engine::Object& canvas = engine::Interface::Of(scene.GetWorld()).AddCanvas(scene, panel + "Canvas", layer);
    return *canvas.AddChild(panel, false);
}

// A mistake in the file is in the log, and is the end of this component.
bool ScreenBase::BuildParts() {
    if (!IsBuilt() && !engine::Panels::Self().BuildInto(std::exchange(m_unbuiltPanel, {}), GetObject()))
        GetObject().Destroy();
    return IsAlive();
}

void ScreenBase::Build() {
    if (IsBuilt() || !BuildParts()) return;
    GetObject().SetActive(true);
    GetObject().SetActive(false);
}

void ScreenBase::SetOpen(bool open, bool immediate, std::function<void()> done) {
    if (!open && !IsBuilt()) {
        if (done) done();
        return;
    }
    if (!BuildParts()) return;
    GetObject().GetOrAdd<engine::Group>()->SetOpen(open, immediate ? 0 : m_fadeSeconds, std::move(done));
}

bool ScreenBase::IsOpen() const {
    const auto* group = Get<engine::Group>();
    return group ? group->IsOpen() : GetObject().IsActive();
}

}  // namespace ostrel
