#include "patches/editor/patch_picture.h"

namespace ostrel {

const char* PatchPicture::SampleOfLettering(Enums::PatchTypeEnum type) {
    switch (type) {
        case Enums::PatchTypeEnum::text:
            return "PLAYER";
        case Enums::PatchTypeEnum::numbers:
            return "10";
        case Enums::PatchTypeEnum::initials:
            return "AB";
        default:
            return "";
    }
}

void PatchPicture::Show(const Content& content) {
    cloth->GetObject().SetActive(content.cloth.has_value());
    if (content.cloth) cloth->SetColour(*content.cloth);
    patchImage->SetTexture(content.texture);
    patchSample->SetText(content.texture ? "" : SampleOfLettering(content.type));
    missingImage->SetActive(!content.texture && patchSample->GetText().empty());
    logoLibraryTagInfo->SetActive(content.isFromLibrary);
    vectorTagInfo->SetActive(content.isFromVector && !content.isFromLibrary);
}

}  // namespace ostrel
