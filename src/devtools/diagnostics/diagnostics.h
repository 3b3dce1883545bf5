#pragma once
#include "engine/scene/scene_fields.h"
#include "engine/ui/controls/image.h"
#include "engine/ui/controls/label.h"
#include "foundation/product_enums.h"

// Components for tuning texts and textures in test scenes.
namespace ostrel {

// Measures a font on a label, and draws the lines that it has found.
class TextRendererPro : public engine::Visual {
public:
    bool CREATE = false;  // makes the label anew, once
    float fontSize = 48;
    engine::TextAlign alignment = engine::TextAlign::Centre;
    std::string testo;
    std::string font = "Inter";
    SCENE_FIELDS(CREATE, fontSize, alignment, testo, font)
    engine::Ref<engine::Label> text;
    float ascender = 0, descender = 0, baselineOffset = 0;

    engine::Shared<engine::Texture> GenerateTextTexture(const std::string&, int, engine::Colour, engine::Colour) {
        return {};
    }
    void OnFrame() override;
    void Draw(engine::DrawList&, const engine::Box&) override {}
    void DrawAfter(engine::DrawList& list, const engine::Box& box) override;  // while the scene is edited
};

class ShaderGlobalMipMapBias : public engine::Component {
public:
    engine::Shared<engine::Texture> tex;
    float bias = 0;
    SCENE_FIELDS(tex, bias)
    void OnFrame() override;
};

// Shows a name and a number as they would go onto a product.
class TextTesterDeleteme : public engine::Component {
public:
    engine::Ref<engine::RawImage> rawTesto, rawNumero;
    float uiScale = 1;
    OstrelFontType ostrelFontType{};
    float testoHeight = 0, numeroHeight = 0;  // 0 to 1
    float testoOutlineMin = 0, testoOutlineMax = 0, numeroOutlineMin = 0, numeroOutlineMax = 0;
    SCENE_FIELDS(rawTesto, rawNumero, uiScale, ostrelFontType, testoHeight, numeroHeight, testoOutlineMin,
                 testoOutlineMax, numeroOutlineMin, numeroOutlineMax)
    engine::Shared<engine::Texture> texTesti, texNumeri;

    static float Magic(float outline, float height) { return (1 - height) * outline; }
    static float Magic2(float least, float most, float height) {
        return glm::mix(least, most, std::clamp(height, 0.0f, 1.0f));
    }
    void OnStart() override;
    void OnDestroy() override;
    void OnFrame() override;

private:
    std::optional<int> m_frameRateBefore;
};

// Shows `top` over noise.
class TextureMerge : public engine::Component {
public:
    engine::Shared<engine::Texture> top, background;
    engine::Ref<engine::RawImage> rawImage;
    SCENE_FIELDS(top, rawImage)

    // Changes and returns `under`.
    static engine::Shared<engine::Texture> MergeTextures(engine::Shared<engine::Texture> under,
                                                         const engine::Shared<engine::Texture>& over);
    void OnStart() override;
};

void RegisterDiagnosticPanels();

struct HistoryData {
    bool updated = false;
    std::string downloadDate, md5;
    JSON_FIELDS(updated, downloadDate, md5)
};

struct JsonImageData {
    HistoryData last;
    std::vector<HistoryData> history;
    JSON_FIELDS(last, history)
};

}  // namespace ostrel
