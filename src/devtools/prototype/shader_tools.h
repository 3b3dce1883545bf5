#pragma once
#include "engine/core/component.h"
#include "engine/gfx/stage/cloth_look.h"
#include "engine/gfx/stage/material.h"

// What drove the materials of the prototype stage.
namespace ostrel {

// Puts a template of PocConfig into the material that its renderer shares with others.
class PocTemplateApplicator : public engine::Component {
public:
    std::array<engine::Colour, 4> Colors;
    std::string templateName_sample;

    void SetSolid();
    void SetTemplate(const std::string& templateName);
    void ApplyTemplateFromPocConfig() { SetTemplate(templateName_sample); }
    void SetColor(size_t index, const engine::Colour& color);
    void SetColor_One(const engine::Colour& color) { SetColor(0, color); }
    void SetColor_Two(const engine::Colour& color) { SetColor(1, color); }
    void SetColor_Three(const engine::Colour& color) { SetColor(2, color); }
    void SetColor_Four(const engine::Colour& color) { SetColor(3, color); }
    void ApplyColors();
    void OnWake() override;

private:
    engine::Material* material = nullptr;  // its renderer keeps it
};

// Gives its renderer's own material the colours of all areas as bands of one texture.
class OstrelShaderColorizer : public engine::Component {
public:
    engine::Shared<engine::Texture> colorGradientTexture = engine::MakeShared<engine::Texture>(engine::Picture(100, 1));
    std::string fileNamePrefix, colorGradientTexturePath = "colGrad.png";
    float colorWidth = 0.02f;  // of the texture's
    std::vector<engine::Colour> colorList;

    void SetColor(const std::string& legacyParamName, const engine::Colour& color);
    void SetColor(size_t index, const engine::Colour& color);
    void Generate();  // also as a file in the persistent data folder
    void CreateGradientTexture();
    static void SaveTextureAsAsset(engine::Texture& texture, const std::string& assetPath);
    void OnWake() override;

private:
    engine::Material* material = nullptr;
};

// The look of all cloth, as long as it lives.
class EditShaderParams : public engine::Component {
public:
    float AlbedoLevels = kUsual.albedoLevels, Desaturation = kUsual.albedoDesaturation;
    float DetailClamp = kUsual.detailClamp, DetailMipMapBias = kUsual.detailMapBias;
    float Brightness = kUsual.brightness, Metallic = kUsual.metallic;
    float AmbientValue = kUsual.ambientValue, Smoothness = kUsual.smoothness;

    void OnFrame() override;
    void OnDestroy() override { kUsual.Apply(); }

private:
    static constexpr engine::ClothLook kUsual{};
};

// Our materials have no keywords: it is a value of 1 or 0.
class SetKeywordTest : public engine::Component {
public:
    static constexpr const char* kKeyword = "_BUSETEMPLATE_ON";
    engine::Shared<engine::Material> mat;
    bool ON = false;
    void OnStart() override { mat->SetFloat(kKeyword, 1); }
    void OnFrame() override { mat->SetFloat(kKeyword, ON ? 1 : 0); }
};

class SetterTemp : public engine::Component {
public:
    explicit SetterTemp(int framesPerSecond) : targetFramerate(framesPerSecond) {}
    void OnStart() override;

private:
    int targetFramerate;
};

}  // namespace ostrel
