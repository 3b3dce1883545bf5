#include "customflow/screen/bundle_pictures.h"

#include "engine/core/log.h"
#include "review/pictures_to_show.h"

namespace ostrel {
namespace {

constexpr int kScreenshotEdge = 320, kLogoEdge = 1024;

std::vector<std::string> ScreenshotNamesOf(const SavedataCustom& custom) {
    std::vector<std::string> names;
    for (const auto type : kCustomProducts)
        if (custom.HasProduct(type))
            for (const auto view : engine::AllMembers<ScreenshotPosition>())
                names.push_back(custom.GetScreenshotName(type, view));
    return names;
}

}  // namespace

engine::Routine BundlePictures::LoadAllScreenshotsAndLogos(std::shared_ptr<SavedataCustomBundle> bundle) {
    PictureReader reader;
    const auto load = [&](Textures& textures, const std::string& name, int edge) {
        if (!name.empty() && textures.try_emplace(name).second)
            reader.Read(*bundle, name, edge, [&textures, name](TexturePtr picture) { textures[name] = picture; });
    };
    for (const auto& custom : bundle->Customs) {
        for (const std::string& name : ScreenshotNamesOf(*custom)) load(productScreenshots, name, kScreenshotEdge);
        for (const auto& logo : custom->GetAllPatchLogos(CustomProductType::NONE, ""))
            if (!logoTextures.contains(SavedataCustom::RemoveDateFromFilename(logo->LogoFileName)))
                load(logoTextures, logo->LogoFileName, kLogoEdge);
    }
    co_await reader.Finish();
}

BundlePictures::TexturePtr BundlePictures::GetScreenshot(const std::string& fileName) const {
    const auto found = productScreenshots.find(fileName);
    return found == productScreenshots.end() ? nullptr : found->second;
}

BundlePictures::TexturePtr BundlePictures::GetLogoTextureByFilename(const std::string& fileName) const {
    for (const std::string& name : {fileName, SavedataCustom::RemoveDateFromFilename(fileName)})
        if (const auto found = logoTextures.find(name); found != logoTextures.end()) return found->second;
    engine::LogError("LogoTextures Dict doesn't contain entry: " + fileName);
    return nullptr;
}

}  // namespace ostrel
