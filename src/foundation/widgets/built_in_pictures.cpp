#include "foundation/widgets/built_in_pictures.h"

#include "engine/core/component.h"
#include "engine/core/files/files.h"
#include "engine/core/files/shipped.h"
#include "engine/core/guard.h"
#include "engine/gfx/codecs.h"
#include "engine/ui/theme.h"

namespace ostrel {

void BuiltInPictures::Load(const std::string& name, int greatestSize, Answer answer) {
    const std::string key = name + "@" + std::to_string(greatestSize);
    if (const auto texture = m_pictures[key].lock()) return answer(texture);
    const auto decode = [name, greatestSize] {
        const std::string path = engine::ShippedPath("builtin/pictures/" + name + ".png");
        return engine::DecodePictureWithin(engine::ReadFileOrEmpty(path), greatestSize);
    };
    m_background.Run(decode, [this, key, answer = std::move(answer)](std::optional<engine::Picture> picture) {
        auto texture = m_pictures[key].lock();
        if (!texture && picture) {
            const engine::TextureOptions options{.mipmaps = true, .keepPixels = false};
            texture = std::make_shared<engine::Texture>(std::move(*picture), options);
            m_pictures[key] = texture;
        }
        answer(texture);
    });
}

void FadingPicture::Show(const std::string& name, const std::string& otherwise) {
    auto* pictures = BuiltInPictures::Self();
    if (!pictures) return;
    pictures->Load(name, greatestSize, engine::Guard(m_request.Begin(), [this, otherwise](auto texture) {
                       if (!texture && !otherwise.empty()) return Show(otherwise);
                       Show(texture);
                   }));
}

void FadingPicture::ShowAtOnce(engine::Shared<engine::Texture> texture) {
    m_request.Drop();
    GetWorld().GetTweens().StopOf(this);
    auto* image = Get<engine::Image>();
    image->SetTexture(std::move(texture));
    image->SetColour(image->GetColour().WithAlpha(1));
}

void FadingPicture::Show(engine::Shared<engine::Texture> texture) {
    auto* image = Get<engine::Image>();
    if (!fades || image->GetTexture() || !texture) return ShowAtOnce(std::move(texture));
    m_request.Drop();
    image->SetTexture(std::move(texture));
    const auto fade = [image](float amount) { image->SetColour(image->GetColour().WithAlpha(amount)); };
    fade(0);
    const float seconds = engine::Theme::Self().GetNumber("seconds.normal");
    GetWorld().GetTweens().Play(engine::Tween(seconds, fade).Of(this).On(image));
}

void FadingPicture::OnStart() {
    if (!shows.empty()) Show(shows);
}

}  // namespace ostrel
