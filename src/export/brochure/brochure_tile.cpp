#include "export/brochure/brochure_tile.h"

#include "foundation/utilities/ostrel_utilities.h"
#include "savedata/custom/savedata_custom_bundle.h"
#include "savedata/kit/savedata_kit.h"

namespace ostrel {

template <class Save>
void BrochureTile::ShowNameOf(const Save& save) {
    saveName->SetText(save.GetName(true));
    revisionIcon->GetObject().SetActive(save.IsRevision());
    if (save.IsRevision()) revisionIcon->SetText(std::to_string(save.RevisionData->RevisionNumber));
}

void BrochureTile::Compile(const SavedataKit& kit) {
    ShowNameOf(kit);
    const auto products = kit.GetAllUniforms();
    const std::string fileName = products.empty() ? "" : products.front()->ScreenshotFrontFileName;
    ShowPicture(fileName.empty() ? nullptr : ISavePictures::Find()->LoadImage(kit, fileName), "mode_kits");
}

void BrochureTile::Compile(const SavedataCustomBundle& bundle) {
    ShowNameOf(bundle);
    ShowPictureOf(bundle.Customs.empty() ? nullptr : bundle.Customs.front().get());
}

void BrochureTile::Compile(const SavedataCustom& custom) {
    saveName->SetText(custom.GetCustomCategoryCatalogKey());
    ShowPictureOf(&custom);
}

void BrochureTile::ShowPictureOf(const SavedataCustom* custom) {
    const std::string fileName = custom ? custom->GetFirstFrontScreenshotName() : "";
    ShowPicture(fileName.empty() ? nullptr : ISavePictures::Find()->LoadImage(*custom, fileName), "filler_shirt_front");
}

void BrochureTile::ShowPicture(const engine::Shared<engine::Texture>& texture, const char* otherwise) {
    if (!texture) return picture->Show(otherwise);
    int width = texture->Width(), height = texture->Height();
    engine::FitInto(width, height, picture->greatestSize, picture->greatestSize);
    picture->Show(engine::MakeShared<engine::Texture>(engine::Resized(texture->Pixels(), width, height)));
}

}  // namespace ostrel
