#pragma once
#include "engine/core/findable.h"
#include "engine/scene/curve.h"
#include "engine/scene/scene_fields.h"

namespace ostrel {

// Works out a fade to a colour and back, on game time. A new fade goes on from the present cover.
class ZoltCameraFader : public engine::Component, public engine::Findable<ZoltCameraFader> {
public:
    enum class STATE { FadedIn, FadedOut, FadingIn, FadingOut };
    using Done = std::function<void()>;

    float defaultTime = 2;
    engine::Colour defaultColor = engine::kBlack;
    engine::Curve fadeCurve = engine::Curve::EaseInOut();
    SCENE_FIELDS(defaultTime, defaultColor)

    STATE state = STATE::FadedIn;
    float curAlpha = 0;
    engine::Colour curFadeColor;
    bool hasAlpha() const { return state != STATE::FadedIn; }

    // A negative time is the default one. Where it is so already, they call back at once.
    void FadeOut(float time, std::optional<engine::Colour> colour, Done done = {});
    void FadeIn(float time, std::optional<engine::Colour> colour, Done done = {});  // any colour keeps the present one
    void FadeOut(Done done = {}) { FadeOut(-1, {}, std::move(done)); }
    void FadeIn(Done done = {}) { FadeIn(-1, {}, std::move(done)); }
    void DBG_FADEOUT() { FadeOut(); }
    void DBG_FADEIN() { FadeIn(); }

    void OnWake() override { s_self = this; }
    void OnFrame() override;

private:
    void Begin(STATE way, float time, const engine::Colour& colour, Done done);
    float m_alphaStart = 0, m_elapsed = 0, m_time = 0;
    Done m_onDone;
};

// Also draws it, over the picture of the camera beside it.
class ZoltCameraFader_Matrix : public ZoltCameraFader {
public:
    void OnFrame() override;
};

}  // namespace ostrel
