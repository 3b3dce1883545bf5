#include "logos/library/vector_to_image_converter.h"

#include "accounts/users/ostrel_user_manager.h"
#include "engine/core/files/files.h"
#include "engine/core/guard.h"
#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "engine/net/http.h"
#include "engine/platform/application.h"
#include "foundation/configuration/app_config.h"
#include "foundation/text_catalog.h"
#include "refdata/colors/color_manager.h"

namespace ostrel {
namespace {

using FindColor = const ColorData* (ColorManager::*)(const std::string&) const;

void AddMatches(std::vector<ColorData>& colors, const std::vector<ConvertedServerColorData>& matches, FindColor find,
                Enums::PatchColorPalette palette) {
    for (const ConvertedServerColorData& match : matches)
        if (const ColorData* known = (ColorManager::Self()->*find)(match.color))
            colors.emplace_back(*known).colorPalette = palette;
}

void LogConversion(const ConvertedVectorInfoImage& image) {
    for (const std::string& line :
         {"Hash: " + image.hash, "PNG: " + image.png, engine::Format("Width: {0}", image.width),
          engine::Format("Height: {0}", image.height), engine::Format("imagesCount:{0}", image.imagesCount)})
        engine::Log(line);
    for (const auto& color : image.colors) engine::Log("colors:" + color.hex);
    for (const auto& match : image.colorsOstrel) engine::Log("colorsOstrel:" + match.color);
    for (const auto& match : image.colorsPantone) engine::Log("colorsPantone:" + match.color);
    for (const auto& match : image.colorsPantoneMadeira) engine::Log("colorsPantoneMadeira:" + match.color);
}

}  // namespace

std::string VectorToImageConverter::AddressFor(std::string service, const std::string& extension,
                                               const std::string& quality) const {
    if (engine::ToLower(service).ends_with("pdf")) service = engine::Replace(service, "pdf", extension);
    if (engine::ToLower(service).ends_with("logoelab")) service += "/" + extension;
    return service + "/" + quality + "/" + colorPercentage + "?trim=true&mask=true";
}

void VectorToImageConverter::GetVectorImageConverted(std::string bytes, const std::string& extension,
                                                     std::function<void(const ConvertedVectorInfoImage&)> onSuccess,
                                                     std::function<void(const std::string&)> onFailure,
                                                     const std::string& headerType) {
    const OstrelUserManager& users = *OstrelUserManager::Self();
    engine::HttpRequest request;
    request.method = "POST";
    request.stallLimit = 120;  // the service is silent while it converts
    request.address = AddressFor(users.URI_VectorToPNGServicePath(), extension, users.LogoLibraryPreviewQuality());
    request.body = engine::HttpBytes{std::move(bytes), "application/" + (headerType.empty() ? extension : headerType)};
    const auto take = [this, onSuccess, onFailure](const engine::HttpReply& reply) {
        std::optional<ConvertedVectorInfoImage> image;
        if (reply.Succeeded()) image = engine::json::Read<ConvertedVectorInfoImage>(reply.body);
        if (!image) return onFailure(TextOf("ERROR_PDF_CONVERSION"));
        if (debugMode) LogConversion(*image);
        onSuccess(*image);
    };
    engine::Application::Current().Http().Send(std::move(request), engine::Guard(this, take));
}

std::string VectorToImageConverter::ExtensionOf(const std::string& fileName) {
    return AppConfig::Self().GetBaseExtension(engine::TrimStart(engine::FileExtension(fileName), "."));
}

void VectorToImageConverter::GetVectorPreview(const std::string& fileName, const std::string& bytes, Answer answer) {
    GetVectorImageConverted(
        bytes, ExtensionOf(fileName), [answer](const ConvertedVectorInfoImage& image) { answer(image.PngBytes()); },
        [answer](const std::string&) { answer(std::nullopt); });
}

VectorToImageConverter::Colors VectorToImageConverter::GetOnlyOstrelColorsFromImageConverted(
    const ConvertedVectorInfoImage& image) {
    Colors colors;
    AddMatches(colors, image.colorsOstrel, &ColorManager::GetOstrelCFColorByID, Enums::PatchColorPalette::OstrelColor);
    AddMatches(colors, image.colorsPantone, &ColorManager::GetPantoneCFColorByID, Enums::PatchColorPalette::PantoneC);
    return colors;
}

VectorToImageConverter::Colors VectorToImageConverter::GetAllPaletteOstrelColorsFromImageConverted(
    const ConvertedVectorInfoImage& image) {
    Colors colors = GetOnlyOstrelColorsFromImageConverted(image);
    AddMatches(colors, image.colorsPantoneMadeira, &ColorManager::GetMadeiraColorByID,
               Enums::PatchColorPalette::Madeira);
    return colors;
}

void VectorToImageConverter::PopulateVectorInfoDict() {
    engine::Log("Vector cache management has been disabled because the feature is not yet complete.");
}

}  // namespace ostrel
