/*
 * Keeps lists of cameras and canvases for the game and the operator and points each at the display
 * of its side. Elements register themselves when they start and unregister when they are
 * destroyed. One number holds the game display and the operator's is derived from it, so the two
 * always differ. A swap changes that number and then sends everything on the lists to its new
 * display.
 */
#include "zoltlib/components/zolt_screens_manager.h"

#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "engine/platform/application.h"
#include "engine/platform/displays.h"
#include "engine/ui/key_names.h"

namespace ostrel {
namespace {

// True when it is new in the list.
template <class T>
bool Enlist(std::vector<engine::Ref<T>>& list, T* member, ZoltScreensManager::REGISTERMODE mode) {
    if (mode == ZoltScreensManager::REGISTERMODE::Unregister) {
        // References whose object is gone are swept out as well. The result is false, so the
        // callers do not touch the member.
        std::erase_if(list, [&](const engine::Ref<T>& known) { return !known || known == member; });
        return false;
    }
    // A null or a member already listed is refused, and its display is left as it is.
    if (!member || std::find(list.begin(), list.end(), member) != list.end()) return false;
    list.emplace_back(member);
    return true;
}

}  // namespace

void ZoltScreensManager::RegisterCamera(engine::SceneCamera* camera, REGISTERMODE mode, DISPLAYTYPE type) {
    // The type picks the list, so a member must be unregistered with the type it was registered
    // with.
    if (Enlist(type == DISPLAYTYPE::Game ? gameCameras : operatorCameras, camera, mode))
        camera->targetDisplay = DisplayOf(type);
}

void ZoltScreensManager::RegisterCanvas(engine::Canvas* canvas, REGISTERMODE mode, DISPLAYTYPE type) {
    if (Enlist(type == DISPLAYTYPE::Game ? gameCanvases : operatorCanvases, canvas, mode))
        canvas->SetDisplay(DisplayOf(type));
}

void ZoltScreensManager::Retarget() {
    const auto send = [](auto& cameras, auto& canvases, int display) {
        // Dead references go first, because the loops below use each entry without a check.
        std::erase(cameras, nullptr);
        std::erase(canvases, nullptr);
        for (const auto& camera : cameras) camera->targetDisplay = display;
        for (const auto& canvas : canvases) {
            canvas->SetDisplay(display);
            // A scene is no parent in this sense: its first camera may belong to anybody.
            const engine::Object& own = canvas->GetObject();
            // A canvas directly below the root or below a scene searches from itself. A deeper one
            // searches from its parent, which also reaches cameras beside it.
            const bool isAtTop =
                own.Parent() == &own.GetWorld().Root() || own.Parent()->Parent() == &own.GetWorld().Root();
            if (auto* camera = (isAtTop ? own : *own.Parent()).GetInChildren<engine::SceneCamera>())
                camera->targetDisplay = display;
        }
    };
    send(gameCameras, gameCanvases, gameDisplay());
    send(operatorCameras, operatorCanvases, operatorDisplay());
}

void ZoltScreensManager::SwapMonitors() {
    // With the game on 0 the operator is on 1; setting the game to 1 puts the operator on 0.
    SetGameDisplay(operatorDisplay());
    Retarget();
}

bool ZoltScreensManager::detectAndActivateMonitors() {
    engine::Displays* displays = engine::Application::Current().displays.get();
    if (!displays || displays->Count() < 2) {
        engine::Log("Multimonitor -> NO MULTI DISPLAY DETECTED\n");
        monitorMode = MONITORMODE::Single;
        return false;
    }
    engine::Log(
        engine::Format("Multimonitor -> active: disp0({0}), disp1({1})", displays->IsActive(0), displays->IsActive(1)));
    if (displays->IsActive(1)) return true;
    displays->Activate(1);
    for (const int display : {0, 1}) {
        const glm::ivec2 size = displays->NativeSize(display);
        engine::Log(engine::Format("Multimonitor -> display {0}: {1}x{2} @ 60Hz", display, size.x, size.y));
    }
    return true;
}

std::string ZoltScreensManager::GetSwapKeyString() const {
    std::vector<std::string> names;
    for (const engine::Key key : swapKeys) names.push_back(engine::KeyName(key));
    return engine::Join(names, "+");
}

void ZoltScreensManager::OnStart() {
    if (monitorMode == MONITORMODE::Multi) detectAndActivateMonitors();
    // Both branches end in Retarget(), so whatever is already listed is sent to its display.
    swapAtStart ? SwapMonitors() : Retarget();
}

void ZoltScreensManager::OnFrame() {
    const engine::Input& input = engine::Interface::Of(GetWorld()).GetInput();
    // all_of is true for an empty list, so without the first check having no keys would count as
    // holding them.
    const bool areHeld =
        !swapKeys.empty() && std::ranges::all_of(swapKeys, [&](engine::Key key) { return input.IsDown(key); });
    // A swap needs a frame without the keys before it: the first held frame swaps and clears the
    // flag, and releasing a key sets it again.
    if (std::exchange(m_canSwapMonitors, !areHeld) && areHeld) SwapMonitors();
}

void ZoltMultiScreenElement::OnStart() {
    m_manager = ZoltScreensManager::Self();
    // Without a manager the element removes itself; Tell() then does nothing when it is destroyed.
    if (!m_manager) return GetObject().DestroyComponent(*this);
    Tell(ZoltScreensManager::REGISTERMODE::Register);
}

void ZoltMultiScreenElement::Tell(ZoltScreensManager::REGISTERMODE mode) {
    if (!m_manager) return;
    // A camera takes precedence over a canvas on the same object.
    if (auto* camera = Get<engine::SceneCamera>()) return m_manager->RegisterCamera(camera, mode, type);
    m_manager->RegisterCanvas(Get<engine::Canvas>(), mode, type);
}

}  // namespace ostrel
