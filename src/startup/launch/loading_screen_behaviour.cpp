#include "startup/launch/loading_screen_behaviour.h"

#include "engine/core/files/files.h"
#include "engine/gfx/codecs.h"
#include "engine/ui/theme.h"
#include "foundation/text_catalog.h"

namespace ostrel {

void LoadingScreenBehaviour::OnStart() {
    Start(CountDots());
    // The first frame does not wait for it.
    productGroup->SetOpacity(0);
    const auto read = [] {
        return engine::DecodePicture(engine::ReadFileOrEmpty("data/builtin/pictures/mode_custom.png"));
    };
    m_background.Run(read, [this](std::optional<engine::Picture> picture) {
        if (picture) ShowProduct(std::move(*picture));
    });
}

void LoadingScreenBehaviour::OnFrame() {
    if (m_background.HasFinished()) m_background.DeliverNext();
}

void LoadingScreenBehaviour::ShowProduct(engine::Picture picture) {
    const engine::TextureOptions options{.mipmaps = true, .keepPixels = false};
    product->SetTexture(engine::MakeShared<engine::Texture>(std::move(picture), options));
    const float seconds = engine::Theme::Self().GetNumber("seconds.grand");
    const auto fade = [this](float amount) { productGroup->SetOpacity(amount); };
    GetWorld().GetTweens().Play(engine::Tween(seconds, fade).Of(this));
}

engine::Routine LoadingScreenBehaviour::CountDots() {
    while (true) {
        for (const char* dots : {".", "..", "..."}) {
            loadingText->SetText(TextOf("LOADING") + dots);
            co_await engine::Seconds(0.4);
        }
    }
}

}  // namespace ostrel
