#include "logos/browser/logo_tiles.h"

#include "engine/core/files/files.h"
#include "engine/gfx/codecs.h"
#include "engine/platform/pdf_page.h"
#include "engine/ui/focus_links.h"
#include "logos/library/logo_files.h"

namespace ostrel {
namespace {

constexpr int kMaxPreviewTextureSize = 512;

engine::Shared<engine::Texture> ReadPreview(const std::string& path) {
    auto picture = engine::DecodePictureWithin(engine::ReadFileOrEmpty(path), kMaxPreviewTextureSize);
    return ToLogoTexture(std::move(picture).value_or(engine::Picture()));
}

// It would not show on a light tile. Smooth edges may be mixed with black in the file.
bool IsWhite(const engine::Picture& logo) {
    return std::ranges::all_of(logo.Pixels(), [](engine::Pixel pixel) {
        return pixel.a < 128 || std::min({pixel.r, pixel.g, pixel.b}) > pixel.a - 25;
    });
}

}  // namespace

void LogoTile::OnWake() {
    choose->onClick.Add(this, [this] { onSelected(); });
}

void LogoTile::SetSelected(bool isSelected) {
    choose->SetStyle(isSelected ? "tile chosen" : "tile");
    engine::EnterGoesOn::Link(choose->GetObject(), isSelected ? confirmButton.Get() : nullptr);
}

void LogoTile::ShowWaiting() {
    logoimage->SetTexture({});
    loadingLogo->SetActive(true);
    noPicture->SetActive(false);
    behindWhite->SetActive(false);
}

void LogoTile::ShowPicture(engine::Shared<engine::Texture> picture) {
    loadingLogo->SetActive(false);
    noPicture->SetActive(!picture);
    behindWhite->SetActive(picture && IsWhite(picture->Pixels()));
    logoimage->SetTexture(std::move(picture));
}

// --- of the team

void LogoBrowserLogoTemplateBehaviour::Compile(LogoInfo logo, engine::Background& reader) {
    logoInfo = std::move(logo);
    const std::string& name = logoInfo.TryGetOriginalVectorFileName();
    logoName->SetText(name == logoInfo.RFI.FileName ? std::string() : name);
    vecInfo->SetActive(logoInfo.VectorOrigin);
    attachmentInfo->SetActive(logoInfo.AttachmentOrigin);

    ShowWaiting();
    if (logoInfo.AttachmentOrigin && logoInfo.VectorOrigin) {
        Start(DrawFirstPage());
    } else {
        const auto show = [this](engine::Shared<engine::Texture> picture) { ShowPicture(std::move(picture)); };
        reader.Run([path = logoInfo.FilePath] { return ReadPreview(path); }, Guard(this, show));
    }
}

engine::Routine LogoBrowserLogoTemplateBehaviour::DrawFirstPage() {
    engine::PdfPage page(engine::ReadFileOrEmpty(logoInfo.FilePath), kMaxPreviewTextureSize, kMaxPreviewTextureSize);
    while (!page.IsDone()) co_await engine::NextFrame();
    ShowPicture(ToLogoTexture(page.TakePicture()));
}

// --- of the library

void LogoLibraryLogoTemplateBehaviour::Compile(LogoDataPtr logo) {
    logoData = std::move(logo);
    content->SetActive(logoData != nullptr);
    logoName->SetText(logoData ? logoData->LogoName : std::string());
    choose->SetInteractable(false);
    ShowWaiting();
}

void LogoLibraryLogoTemplateBehaviour::ShowPreview(const engine::Shared<engine::Texture>& preview) {
    const bool isBlank = preview->Width() == 1 && preview->Height() == 1;
    ShowPicture(isBlank ? nullptr : preview);
    choose->SetInteractable(true);
}

}  // namespace ostrel
