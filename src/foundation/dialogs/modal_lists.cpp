// Dialogs that show something: what has changed in a save, a product's technical sheet, a picture about to be used.
#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "engine/gfx/codecs.h"
#include "engine/platform/pdf_page.h"
#include "foundation/dialogs/change_rows.h"
#include "foundation/dialogs/modal_parts.h"
#include "foundation/text_catalog.h"
#include "foundation/texts/catalog_manager.h"

namespace ostrel {

namespace {
constexpr int kPreview = 270;  // the longer side of a picture
constexpr int kVectorPixels = 400;

void ShowPicture(engine::Image& image, engine::Shared<engine::Texture> texture) {
    const float width = static_cast<float>(texture->Width()), height = static_cast<float>(texture->Height());
    const float longer = std::max({width, height, 1.0f});
    image.GetRect().SetSize({kPreview * width / longer, kPreview * height / longer});
    image.SetTexture(std::move(texture));
}

engine::Shared<engine::Texture> ToTexture(engine::Picture picture) {
    return engine::MakeShared<engine::Texture>(std::move(picture),
                                               engine::TextureOptions{.mipmaps = true, .keepPixels = false});
}

}  // namespace

// --- what has changed

void ModalManager::ShowChanges(const std::vector<std::string>& lines, bool areSizes) {
    Parts& parts = *m_parts;
    for (const std::string& line : lines) {
        Object* row = engine::Instantiate(*parts.changeRow, parts.content->Content());
        parts.rows.emplace_back(row);
        auto* change = row->Get<OutdatedInfoModal>();
        if (areSizes) {
            change->Compile(line, {});
            change->ShowAsPlainText();
            continue;
        }
        engine::Log(line);
        const auto pieces = engine::Split(line, "|");
        change->Compile(pieces[0], pieces.size() > 1 ? pieces[1] : std::string());
    }
    Present(Show::AtOnce);
}

void ModalManager::ShowModalOutdated(std::string title, std::string message, std::string confirm, Action onConfirm,
                                     std::string cancel, Action onCancel, const std::vector<std::string>& changes) {
    HideLoadingPanel();
    Prepare(std::move(title), std::move(message), {.confirm = std::move(confirm), .cancel = std::move(cancel)});
    m_answers.OnConfirm = std::move(onConfirm);
    m_answers.OnCancel = std::move(onCancel);
    ShowChanges(changes, false);
}

void ModalManager::ShowModalIncompatibleSizes(std::string title, std::string message, std::string confirm,
                                              Action onConfirm, std::string cancel, Action onCancel,
                                              const std::vector<std::string>& sizes) {
    HideLoadingPanel();
    Prepare(std::move(title), std::move(message), {.confirm = std::move(confirm), .cancel = std::move(cancel)});
    m_answers.OnConfirm = std::move(onConfirm);
    m_answers.OnCancel = std::move(onCancel);
    ShowChanges(sizes, true);
}

void ModalManager::ShowModalCustomOutdated(const std::vector<OutdatedProduct>& products, Action onConfirm,
                                           Action onCancel) {
    HideLoadingPanel();
    Prepare(TextOf("OSTREL_CUSTOM"), TextOf("EDIT_OBSOLETE_KIT_REQUEST"),
            {.confirm = TextOf("CONFIRM"), .cancel = TextOf("CANCEL")});
    m_answers.OnConfirm = std::move(onConfirm);
    m_answers.OnCancel = std::move(onCancel);
    Parts& parts = *m_parts;
    for (const OutdatedProduct& product : products) {
        if (product.reasons.empty()) continue;
        Object* block = engine::Instantiate(*parts.productBlock, parts.content->Content());
        parts.rows.emplace_back(block);
        block->Get<CustomOutdatedModalInfoContainer>()->Compile(product.name, product.reasons);
    }
    Present(Show::AtOnce);
}

// --- technical sheet

void ModalManager::ShowModalTechnicalInfo(std::string title, const TechnicalInfo& info) {
    Prepare(std::move(title), {}, {.next = TextOf("CONTINUE")});
    Parts& parts = *m_parts;
    parts.productInfo->SetActive(true);
    parts.fitting->SetText(CatalogManager::GetValueByKeyONLINE(info.fitting));
    parts.material->SetText(CatalogManager::GetValueByKeyONLINE(info.material));
    parts.fabric->SetText(CatalogManager::GetValueByKeyONLINE(info.fabric));
    parts.size->SetText(CatalogManager::GetValueByKeyONLINE(info.size));
    parts.neckRow->SetActive(info.neck.has_value());
    if (info.neck) parts.neck->SetText(CatalogManager::GetValueByKeyONLINE(*info.neck));
    Present(Show::AtOnce);
}

// --- previews

void ModalManager::ShowPreview(std::string file, bool isVector) {
    Parts& parts = *m_parts;
    parts.previews->SetActive(true);
    parts.fileWell->SetActive(!file.empty());
    const auto fail = [this] {
        m_parts->fileWell->SetActive(false);
        if (!m_parts->logoWell->IsActive()) m_parts->mainPanel->GetRect().SetSize({kPanelWidth, compressedheight});
        m_parts->message->GetObject().SetActive(true);
        m_parts->message->SetTextFromCatalog("VECTOR_ERROR_PREVIEW");
    };
    if (file.empty()) {
        if (isVector) fail();
        return;
    }
    m_drawing = Start([this, file = std::move(file), isVector, fail]() -> engine::Routine {
        engine::Picture picture;
        if (isVector) {
            engine::PdfPage page(file, kVectorPixels, kVectorPixels);
            while (!page.IsDone()) co_await engine::NextFrame();
            picture = page.TakePicture();
        } else {
            const engine::Awaited<engine::Picture> decoded;
            const auto decode = [file] {
                return engine::DecodePictureWithin(file, kPreview).value_or(engine::Picture());
            };
            m_parts->reader.Run(decode, decoded.Receiver());
            picture = co_await decoded;
        }
        if (picture.IsEmpty())
            fail();
        else
            ShowPicture(*m_parts->filePreview, ToTexture(std::move(picture)));
    });
}

void ModalManager::ShowModalSelectedVectorPreview(std::string title, std::string message, std::string confirm,
                                                  std::string file, Action onConfirm, std::string cancel,
                                                  Action onCancel, bool isVector) {
    ShowModalSelectedVectorPreviewComparison(std::move(title), std::move(message), nullptr, std::move(file),
                                             std::move(confirm), std::move(onConfirm), std::move(cancel),
                                             std::move(onCancel), isVector);
}

void ModalManager::ShowModalSelectedVectorPreviewComparison(std::string title, std::string message,
                                                            engine::Shared<engine::Texture> logo, std::string file,
                                                            std::string confirm, Action onConfirm, std::string cancel,
                                                            Action onCancel, bool isVector) {
    Labels labels;
    if (onCancel) {
        labels.confirm = std::move(confirm);
        labels.cancel = std::move(cancel);
    } else {
        labels.next = TextOf("CONTINUE");
    }
    Prepare(std::move(title), std::move(message), std::move(labels));
    if (logo || !file.empty()) m_parts->mainPanel->GetRect().SetSize({previewWidth, previewHeight});
    m_answers.OnConfirm = std::move(onConfirm);
    m_answers.OnCancel = std::move(onCancel);
    m_parts->logoWell->SetActive(static_cast<bool>(logo));
    if (logo) ShowPicture(*m_parts->logoPreview, std::move(logo));
    ShowPreview(std::move(file), isVector);
    Present();
}

}  // namespace ostrel
