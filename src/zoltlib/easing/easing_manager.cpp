#include "zoltlib/easing/easing_manager.h"

#include "engine/core/log.h"
#include "engine/ui/interface.h"

namespace ostrel {
namespace {

struct EasingGroup {
    std::string name;
    std::vector<EasingPtr> easings;
};

// It outlives every manager.
struct EasingState {
    std::map<EasingType, EasingFunction> easings;
    std::map<std::string, engine::Curve> customCurvesDict;
    std::vector<EasingGroup> activeEasings;  // in the order of their first use
    std::vector<EasingPtr> toAdd, toRemove;
    bool paused = false;

    EasingGroup* Find(const std::string& name) {
        const auto group = std::ranges::find(activeEasings, name, &EasingGroup::name);
        return group == activeEasings.end() ? nullptr : &*group;
    }
    // A copy, last first: callbacks may change the group.
    std::vector<EasingPtr> MembersOf(const std::string& name) {
        const EasingGroup* group = Find(name);
        return group ? std::vector(group->easings.rbegin(), group->easings.rend()) : std::vector<EasingPtr>();
    }
} s_tweens;

}  // namespace

float EasingManager::easeCustom(float, float, float start, float, const std::string&) {
    engine::Log("custom function not set");
    return start;
}

float EasingManager::easeCustomAnimationCurve(float elapsed, float total, float start, float end,
                                              const std::string& reference) {
    const auto found = s_tweens.customCurvesDict.find(reference);
    if (found != s_tweens.customCurvesDict.end()) return (end - start) * found->second.At(elapsed / total) + start;
    engine::LogError("Custom animation curve not found: '" + reference + "'");
    return 0;
}

void EasingManager::OnWake() {
    m_isDebugControlsEnabled = debugInBuild;
    s_tweens.activeEasings.clear();
    s_tweens.customCurvesDict.clear();
    for (const EasingCurve& named : customCurves) s_tweens.customCurvesDict[named.name] = named.curve;
#define EASE_ENTRY(type) {EasingType::type, ease##type},
    s_tweens.easings = {ENGINE_FOR_EACH(EASE_ENTRY, Custom, CustomAnimationCurve, EASING_POLYNOMIALS)};
#undef EASE_ENTRY
}

EasingFunction EasingManager::getFunction(EasingType type) {
    const auto found = s_tweens.easings.find(type);
    if (found == s_tweens.easings.end())
        throw std::out_of_range("There is no ease function " + engine::MemberName(type));
    return found->second;
}

std::vector<std::string> EasingManager::easingLabels() {
    std::vector<std::string> labels;
    for (const EasingType type : engine::AllMembers<EasingType>())
        labels.push_back(type == EasingType::OutInQuartic ? "OutInQuatic" : engine::MemberName(type));
    return labels;
}

void EasingManager::startEasing(EasingPtr easing) {
    s_tweens.toAdd.push_back(std::move(easing));
}

void EasingManager::removeEasing(EasingPtr easing) {
    easing->toBeRemoved = true;
    s_tweens.toRemove.push_back(std::move(easing));
}

void EasingManager::_startEasing(const EasingPtr& easing) {
    easing->starting();
    EasingGroup* group = s_tweens.Find(easing->easingGroup);
    if (!group) group = &s_tweens.activeEasings.emplace_back(EasingGroup{easing->easingGroup});
    if (std::ranges::count(group->easings, easing) == 0) group->easings.push_back(easing);
}

void EasingManager::_removeEasing(const EasingPtr& easing) {
    EasingGroup* group = s_tweens.Find(easing->easingGroup);
    if (group && std::erase(group->easings, easing) > 0) easing->removeMe();
}

void EasingManager::removeEasingGroup(const std::string& group) {
    for (const EasingPtr& easing : s_tweens.MembersOf(group)) {
        easing->toBeRemoved = true;  // for a step that is under way
        _removeEasing(easing);
    }
}

void EasingManager::removeAllEasings() {
    for (const EasingGroup& group : s_tweens.activeEasings)
        for (const EasingPtr& easing : s_tweens.MembersOf(group.name)) easing->clear();
    s_tweens.toAdd.clear();
}

void EasingManager::pauseGroup(const std::string& group) {
    for (const EasingPtr& easing : s_tweens.MembersOf(group)) easing->pause();
}

void EasingManager::playGroup(const std::string& group) {
    for (const EasingPtr& easing : s_tweens.MembersOf(group)) easing->play();
}

bool EasingManager::isPaused() {
    return s_tweens.paused;
}

void EasingManager::SetPaused(bool isPaused) {
    s_tweens.paused = isPaused;
}

void EasingManager::OnFrame() {
    if (isPaused()) return;
    for (const EasingPtr& easing : std::exchange(s_tweens.toAdd, {}))
        if (!easing->chained) _startEasing(easing);

    const float seconds = GetWorld().GetClock().Delta() * speedFactorEasing;
    for (size_t group = 0; group < s_tweens.activeEasings.size(); ++group)
        for (const EasingPtr& easing : s_tweens.MembersOf(s_tweens.activeEasings[group].name)) {
            if (easing->toBeRemoved || easing->paused || isPaused()) continue;
            bool isFinished = true;  // also when a callback fails
            GetWorld().Protect([&] { isFinished = easing->ease(seconds); });
            if (isFinished) easing->clear();
        }

    while (!s_tweens.toRemove.empty())
        for (const EasingPtr& easing : std::exchange(s_tweens.toRemove, {})) _removeEasing(easing);
    if (m_isDebugControlsEnabled) ReadDebugKeys();
}

void EasingManager::ReadDebugKeys() {
    const engine::Input& input = engine::Interface::Of(GetWorld()).GetInput();
    if (input.WasPressed(dbgSpeedUp)) dbgCurrentSpeed = dbgCurrentSpeed < 1 ? dbgCurrentSpeed * 2 : dbgCurrentSpeed + 1;
    if (input.WasPressed(dbgSpeedDown))
        dbgCurrentSpeed = dbgCurrentSpeed > 1 ? dbgCurrentSpeed - 1 : dbgCurrentSpeed / 2;
    if (input.WasPressed(dbgSpeedReset)) dbgCurrentSpeed = 1;
    if (speedUp == SpeedUpType::Timescale) GetWorld().GetClock().SetTimeScale(dbgCurrentSpeed);
    if (speedUp == SpeedUpType::Easings) speedFactorEasing = dbgCurrentSpeed;
    if (input.WasPressed(dbgEasPauseKey)) togglePause();
}

}  // namespace ostrel
