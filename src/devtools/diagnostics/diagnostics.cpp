#include "devtools/diagnostics/diagnostics.h"

#include <epoxy/gl.h>

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/text/numbers.h"
#include "engine/gfx/render_target.h"
#include "engine/gfx/text/font.h"
#include "engine/platform/pace.h"
#include "engine/scene/scene_settings.h"
#include "engine/ui/panels/panels.h"
#include "refdata/lettering/text_texture_manager.h"

namespace ostrel {
namespace {

constexpr engine::Colour kGuideYellow{1, 0.92156863f, 0.015686275f, 1}, kGuideRed{1, 0, 0, 1}, kGuideGreen{0, 1, 0, 1};

}  // namespace

void RegisterDiagnosticPanels() {
    engine::Panels& panels = engine::Panels::Self();
    panels.AddComponent<ShaderGlobalMipMapBias>("ShaderGlobalMipMapBias");
    panels.AddComponent<TextRendererPro>("TextRendererPro");
    panels.AddComponent<TextTesterDeleteme>("TextTesterDeleteme");
    panels.AddComponent<TextureMerge>("TextureMerge");
}

void TextRendererPro::OnFrame() {
    if (!std::exchange(CREATE, false)) return;
    while (auto* old = Get<engine::Label>()) GetObject().DestroyComponent(*old);
    engine::Rect& rect = GetObject().AddRect();
    text = GetObject().Add<engine::Label>();
    text->SetStyle({.font = font, .size = fontSize, .align = alignment, .wrap = false});
    text->SetVerticalAlign(engine::VerticalAlign::Bottom);
    text->SetText(testo);

    constexpr float kPointSize = 1;  // a face's metrics are parts of its size, from the baseline
    const engine::FontMetrics& metrics = engine::FontLibrary::Self().Find(font).normal->Metrics();
    const float scale = fontSize / kPointSize;
    ascender = metrics.capHeight * scale;
    descender = metrics.descent * scale;
    for (const auto& [name, value] : {std::pair{"Fontsize: ", fontSize},
                                      {"Pointsize: ", kPointSize},
                                      {"Scale: ", scale},
                                      {"Ascender: ", ascender},
                                      {"Descender: ", descender},
                                      {"BaselineOffset: ", baselineOffset}})
        engine::Log(name + engine::ToText(value));
    rect.SetSize({text->PreferredSize().x, ascender - descender});
    rect.SetPosition({0, -descender});
}

void TextRendererPro::DrawAfter(engine::DrawList& list, const engine::Box& box) {
    if (!text || !engine::SceneSettings::IsEdited()) return;
    for (const auto& [y, colour] :
         {std::pair{box.Top(), kGuideYellow}, {box.y, kGuideYellow}, {box.y - descender, kGuideRed}})
        list.Line({box.x, y}, {box.Right(), y}, 1, colour);
    for (const float x : {box.x, box.Right()}) list.Line({x, box.y}, {x, box.Top()}, 1, kGuideGreen);
}

void ShaderGlobalMipMapBias::OnFrame() {
    if (!tex || !tex->Handle() || !epoxy_is_desktop_gl()) return;  // OpenGL ES has no bias of a texture
    tex->Bind(0);
    glTexParameterf(GL_TEXTURE_2D, GL_TEXTURE_LOD_BIAS, bias);
}

void TextTesterDeleteme::OnStart() {
    constexpr int kFrameRate = 10;  // making them takes long
    m_frameRateBefore = std::exchange(engine::targetFrameRate, kFrameRate);
}

void TextTesterDeleteme::OnDestroy() {
    if (m_frameRateBefore) engine::targetFrameRate = *m_frameRateBefore;
}

void TextTesterDeleteme::OnFrame() {
    auto* texts = TextTextureManager::Self();
    if (!texts || !rawTesto || !rawNumero) return;
    const auto show = [&](engine::RawImage& image, const char* words, float outline, float height, float aspect) {
        image.SetTexture(
            texts->GenerateTextTexture(words, ostrelFontType, kGuideYellow, kGuideRed, Magic(outline, height), height)
                .texture);
        image.GetRect().SetSize(glm::vec2(aspect, 1) * height * uiScale);
        return image.GetTexture();
    };
    texTesti = show(*rawTesto, "PLAYER", testoOutlineMin, testoHeight, 2.5f);
    texNumeri = show(*rawNumero, "10", numeroOutlineMin, numeroHeight, 1);
}

engine::Shared<engine::Texture> TextureMerge::MergeTextures(engine::Shared<engine::Texture> under,
                                                            const engine::Shared<engine::Texture>& over) {
    const engine::Box whole{0, 0, static_cast<float>(under->Width()), static_cast<float>(under->Height())};
    engine::DrawList list;
    list.DrawPicture(under, whole);
    list.DrawPicture(over, whole);
    engine::RenderTarget target(under->Width(), under->Height());
    target.Clear();
    engine::Render(list, target);
    under->SetPixels(target.ReadBack());
    return under;
}

void TextureMerge::OnStart() {
    engine::Picture noise(1024, 1024);
    const auto channel = [] { return static_cast<uint8_t>(engine::Random::Shared().Bits()); };
    for (engine::Pixel& pixel : noise.Pixels()) pixel = {channel(), channel(), channel(), 255};
    background = MergeTextures(engine::MakeShared<engine::Texture>(std::move(noise)), top);
    if (rawImage) rawImage->SetTexture(background);
}

}  // namespace ostrel
