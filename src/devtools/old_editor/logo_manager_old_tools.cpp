// Moving, erasing, deleting and uploading.
#include "configurator2d/artwork/picture_work.h"
#include "configurator3d/core/custom_configurator_manager.h"
#include "configurator3d/core/logo_manager.h"
#include "devtools/old_editor/logo_manager_old.h"
#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "engine/gfx/codecs.h"
#include "engine/platform/application.h"
#include "engine/platform/pickers.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/log_manager.h"
#include "savedata/custom/savedata_custom.h"
#include "savedata/custom/savedata_custom_bundle.h"

namespace ostrel {

void LogoManagerOLD::SetState(State next) {
    state = next;
    if (!std::exchange(m_eraser, nullptr)) return;
    SetLogosDirty();
    onLoading.Raise(false);
}

void LogoManagerOLD::MoveClicked() {
    if (state == State::move)
        SetState(State::none);
    else if (Selected() && Selected()->hasLogoGenerated)
        SetState(State::move);
    onChanged.Raise();
}

void LogoManagerOLD::DragAndZoomLogoUpdate(glm::vec2 movement, float deltaZoom) {
    if (movement != glm::vec2(0) || deltaZoom != 0) SetLogosDirty();
    logoPlane.pose = Zoomed(Moved(logoPlane.pose, movement, Selected()->Aspect()), 1 + mouseWheelSpeed * deltaZoom);
    StorePlane();
}

void LogoManagerOLD::ApplyZoomStep(float percentageStep) {
    if (!Selected() || !Selected()->hasLogoGenerated) return;
    logoPlane.pose = Moved(Zoomed(logoPlane.pose, 1 + percentageStep / 100), {0, 0}, Selected()->Aspect());
    StorePlane();
    SetLogosDirty();
}

// --- erasers

void LogoManagerOLD::ToggleEraser(State tool) {
    const bool opens = state != tool && HasSelection() && Selected()->EditedPicture();
    SetState(opens ? tool : State::none);
    if (opens) {
        m_eraser = std::make_unique<Eraser>(tool == State::magic_eraser ? Eraser::Kind::Magic : Eraser::Kind::Color,
                                            Selected()->EditedPicture()->Full());
        onLoading.Raise(true);
    }
    onChanged.Raise();
}

void LogoManagerOLD::ColorPickerOkClicked() {
    if (!m_eraser) return;
    ProjectedArea& area = *Selected();
    area.logoTexModified = std::make_shared<const LayerPicture>(m_eraser->Result());
    area.isLogoModified = true;
    SetState(State::none);
    UpdateLogoPlaneSizeToTexture(area, area.logoTexModified, currentLogoAreaType);
}

void LogoManagerOLD::ColorPickerResetClicked() {
    Ask(m_selection.Current(), {"OSTREL_CUSTOM", "COLORPICKER_RESET_TO_ORIGINAL"}, [this] {
        if (!m_eraser || !Selected()->logoTexOriginal) return;
        m_eraser->Reset(Selected()->logoTexOriginal->Full());
        onChanged.Raise();
    });
}

void LogoManagerOLD::ColorPickerForceQuit() {
    if (m_eraser) SetState(State::none);
    onChanged.Raise();
}

// --- deleting

void LogoManagerOLD::DeleteClicked() {
    SetState(State::none);
    if (!HasSelection()) return;
    ProjectedArea& area = *Selected();
    area.DropContent();
    area.origin = {};
    area.originalAttachmentFileName.clear();
    SetLogosDirty();
    UpdateLogoPlaneSizeToTexture(area, nullptr, currentLogoAreaType);
}

void LogoManagerOLD::ClearAllScene() {
    if (!Selected()) return;
    ProjectedArea& area = *Selected();
    SetState(State::reset);
    area.DropContent();
    area.currentFontId = -1;
    area.currentFontTextColorId = kDefaultTextColor;
    area.currentFontOutlineColorId = kDefaultOutlineColor;
    SetLogosDirty();
    UpdateLogoPlaneSizeToTexture(area, nullptr, currentLogoAreaType);
}

// --- uploads

void LogoManagerOLD::UploadClicked() {
    if (!HasSelection()) return;
    const auto take = [this](const std::optional<std::string>& path) {
        path ? TakeUpload(*path) : OnLogoPickerCanceled();
    };
    engine::Application::Current().GetPickers().PickFile({".png", ".jpg", ".jpeg"},
                                                         engine::Guard(m_selection.Current(), take));
}

void LogoManagerOLD::TakeUpload(const std::string& path) {
    const auto picture = engine::DecodePicture(engine::ReadFileOrEmpty(path));
    if (!picture) return OnLogoPickerError(engine::FileName(path) + " is no picture");
    ProjectedArea& area = *Selected();
    DeleteClicked();
    area.hasLogoGenerated = true;
    area.lastEditedLogoType = Kind::logo;
    SetState(State::move);
    forceOneMoveUpdate = true;  // which stores where it lies
    ProcessTextureAfterUpload(area, &*picture, true, false);
}

void LogoManagerOLD::ProcessTextureAfterUpload(ProjectedArea& area, const engine::Picture* picture,
                                               bool resetLogoPosition, bool reloadingFromSave) {
    area.logoTexOriginal =
        picture ? std::make_shared<const LayerPicture>(LimitedToWidth(*picture, maxRealtimeLogoSize)) : nullptr;
    if (!reloadingFromSave) area.logoTexModified = nullptr;
    area.isLogoPositioned = reloadingFromSave;
    area.isLogoModified = area.logoTexModified != nullptr;
    if (reloadingFromSave && area.EditedPicture()) {
        area.snapshot.texture =
            engine::MakeShared<engine::Texture>(area.EditedPicture()->Full(), engine::TextureOptions{.mipmaps = true});
        area.snapshot.box = BoxInWindow(area.pose, area.Aspect());
    }
    if (auto* patches = LogoManager::Self()) {
        if (const auto before = reloadingFromSave ? patches->GetLogoPatchByAreaNameAndIndex(area.tag, 0) : nullptr)
            engine::Log(engine::Format("Previous logo in {0} found -  position and scale: {1} {2}", area.tag,
                                       engine::Format("({0}, {1})", before->Position.x, before->Position.y),
                                       engine::Format("({0}, {1})", before->LogoWidth, before->LogoHeight)));
        patches->RenderAll();
    }
    // The plane is the selected area's, and would hand it this picture.
    if (Selected() && Selected() != &area) return;
    UpdateLogoPlaneSizeToTexture(area, area.logoTexOriginal, Kind::logo);
    ResetLogoPlanePositionAndScale(resetLogoPosition, false);
}

void LogoManagerOLD::CheckForCustomAttachmentLogoInfo(const std::string& fileName,
                                                      const std::string& chosenAttachment) {
    const auto* configurator = CustomConfiguratorManager::Self();
    if (!Selected() || !configurator || !configurator->CurrentEditingCustom()) return;
    if (const auto bundle = configurator->CurrentEditingCustom()->GetBundle())
        for (const auto& attachment : bundle->Attachments)
            if (attachment->IsLogoGeneratedInsideLogosAttachmentsGeneratedFileList(fileName))
                Selected()->originalAttachmentFileName = attachment->attachmentFileName;
    if (!chosenAttachment.empty()) Selected()->originalAttachmentFileName = chosenAttachment;
}

void LogoManagerOLD::OnLogoPickerError(const std::string& errorMsg) {
    engine::Log("Error : " + errorMsg);
    imageUploadLog += "\nError :" + errorMsg;
}

void LogoManagerOLD::OnLogoPickerCanceled() {
    if (LogManager::Self().LogLogoManager3D) engine::Log("Cancel by user");
    imageUploadLog += "\nCancel by user";
    SetState(State::none);
    onChanged.Raise();
}

}  // namespace ostrel
