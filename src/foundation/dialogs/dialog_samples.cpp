#include "foundation/dialogs/dialog_samples.h"

#include <map>

#include "engine/core/files/files.h"
#include "engine/core/text/text.h"
#include "engine/gfx/codecs.h"
#include "engine/gfx/texture.h"
#include "engine/platform/application.h"
#include "foundation/dialogs/file_picker.h"
#include "foundation/dialogs/modal_manager.h"
#include "foundation/text_catalog.h"
#include "foundation/texts/catalog_manager.h"

namespace ostrel {

namespace {

void Nothing() {}
void NothingWithText(const std::string&) {}
void NothingWithIndex(int) {}
void NothingWithPath(std::optional<std::string>) {}
void NothingWithCategory(const std::string&, int) {}

std::vector<std::string> Texts(std::initializer_list<const char*> keys) {
    std::vector<std::string> texts;
    for (const char* key : keys) texts.push_back(TextOf(key));
    return texts;
}

std::string SamplePicture() {
    engine::Picture picture(400, 240);
    for (int y = 0; y < 240; ++y)
        for (int x = 0; x < 400; ++x)
            if (std::hypot(x - 200, (y - 120) * 1.6f) < 180) picture.At(x, y) = {194, 31, 48, 255};
    return engine::EncodePng(picture);
}

CatalogManager::OnlineDictionary SampleTexts() {
    return {{"EN",
             {{"FITTING", "Fitting"},
              {"MATERIAL", "Material"},
              {"FABRIC", "Fabric"},
              {"SIZES", "Sizes"},
              {"FIT_REG", "Regular"},
              {"MAT_PES", "100% polyester"},
              {"FAB_MESH", "Light mesh, 140 g/m²"},
              {"SIZE_ADULT", "XS to 4XL"},
              {"NECK_V", "V-neck"}}},
            {"IT",
             {{"FITTING", "Vestibilità"},
              {"MATERIAL", "Materiale"},
              {"FABRIC", "Tessuto"},
              {"SIZES", "Taglie"},
              {"FIT_REG", "Regolare"},
              {"MAT_PES", "100% poliestere"},
              {"FAB_MESH", "Rete leggera, 140 g/m²"},
              {"SIZE_ADULT", "Da XS a 4XL"},
              {"NECK_V", "Scollo a V"}}}};
}

using Sample = void (*)(ModalManager&);
const std::map<std::string, Sample, std::less<>>& Samples() {
    static const std::map<std::string, Sample, std::less<>> samples = {
        {"notice",
         [](ModalManager& dialogs) {
             dialogs.ShowModal(TextOf("WARNING"), TextOf("MODAL_STORELIST_MISSING"), TextOf("CONTINUE"));
         }},
        {"long",
         [](ModalManager& dialogs) {
             dialogs.ShowModal(TextOf("SAVEDATA_CONVERSION_FAILED_MODAL"),
                               TextOf("MODAL_SUGGESTION_INFO") + "\n\n" + TextOf("MODAL_WARINING_TEXT") + "\n\n" +
                                   TextOf("SAVEDATA_CONVERSION_FAILED_MESSAGE"),
                               TextOf("CONTINUE"));
         }},
        {"question",
         [](ModalManager& dialogs) {
             dialogs.ShowModal(TextOf("WARNING"), TextOf("EXIT_CONFIGURATOR_CONFIRM"), TextOf("YES"), Nothing,
                               TextOf("NO"), Nothing);
         }},
        {"delete",
         [](ModalManager& dialogs) {
             dialogs.ShowModal(TextOf("WARNING"), TextOf("DELETE_KIT_REQUEST"), TextOf("OPTION_DELETE"), Nothing,
                               TextOf("CANCEL"), Nothing, ModalManager::Tone::Danger);
         }},
        {"news",
         [](ModalManager& dialogs) {
             dialogs.ShowNotifications("Volley 2027", TextOf("MODAL_SUGGESTION_INFO"), TextOf("CONTINUE"), Nothing);
         }},
        {"three",
         [](ModalManager& dialogs) {
             dialogs.ShowDuplicationModal(TextOf("DUPLICATE_BROCHURE"), TextOf("DUPLICATE_BROCHURE_MESSAGE"),
                                          TextOf("DUPLICATION_DESTINATION_OTHER"), Nothing,
                                          TextOf("DUPLICATION_DESTINATION_HERE"), Nothing, TextOf("CANCEL"), Nothing);
         }},
        {"update",
         [](ModalManager& dialogs) {
             dialogs.ShowMinVersionModal(TextOf("WARNING"), TextOf("MODAL_CHANGE_LANG_RESTART_QVD"), Nothing, true);
         }},
        {"name",
         [](ModalManager& dialogs) {
             dialogs.ShowModalInput(TextOf("BROCHURE_NAME_TITLE"), TextOf("CREATE_SUBKIT_REQUEST"),
                                    TextOf("INPUT_KIT_NAME_PLACEHOLDER"), TextOf("CONTINUE"), NothingWithText,
                                    TextOf("CANCEL"), Nothing, "Away 24/25", 20, true);
         }},
        {"empty-name",
         [](ModalManager& dialogs) {
             dialogs.ShowModalInput(TextOf("BROCHURE_NAME_TITLE"), {}, TextOf("INPUT_KIT_NAME_PLACEHOLDER"),
                                    TextOf("CONTINUE"), NothingWithText, TextOf("CANCEL"), Nothing, {}, 0, true);
         }},
        {"note",
         [](ModalManager& dialogs) {
             dialogs.ShowModalInputExtended(TextOf("NOTE_PATCH_EDIT"), TextOf("INPUT_ADD_NOTES"),
                                            TextOf("NOTE_PATCH_EDIT"), TextOf("CONTINUE"), NothingWithText,
                                            TextOf("CANCEL"), Nothing, TextOf("MODAL_SUGGESTION_INFO"), 500);
         }},
        {"read-note",
         [](ModalManager& dialogs) {
             dialogs.ShowModalInputExtended(TextOf("NOTE_PATCH_EDIT"), {}, {}, {}, {}, {}, {},
                                            TextOf("MODAL_SUGGESTION_INFO"), 500);
         }},
        {"choice",
         [](ModalManager& dialogs) {
             dialogs.ShowModalDropdown(TextOf("OPTION_LANGUAGES"), {}, TextOf("CONTINUE"), TextOf("CANCEL"),
                                       {"Italiano", "English"}, NothingWithIndex, Nothing);
         }},
        {"category",
         [](ModalManager& dialogs) {
             dialogs.ShowModalDropDownCustom(TextOf("CUSTOM_CATEGORY_TITLE"), TextOf("CUSTOM_CATEGORY_MESSAGE"),
                                             TextOf("CONTINUE"), NothingWithCategory, TextOf("CANCEL"), Nothing,
                                             {{"Home", 1}, {"Goalkeeper", 1}, {"Goalkeeper 2", 2}},
                                             {{"Goalkeeper 2", 2}});
         }},
        {"switch",
         [](ModalManager& dialogs) {
             dialogs.ShowModalToggle(TextOf("WARNING"), TextOf("DELETE_KITITEM_REQUEST"), TextOf("YES"), TextOf("NO"),
                                     TextOf("DELETE_ALL_PRODUCT_COPIES_TOGGLE"), true, Nothing, Nothing);
         }},
        {"subkit",
         [](ModalManager& dialogs) {
             dialogs.ShowModal_SubkitCategorySelectionAndNameEdit_InputDropdown(
                 TextOf("EDIT_SUBKIT_REQUEST"), {}, TextOf("SUBKIT_NAME"), TextOf("CONTINUE"),
                 Texts({"SUBKIT_CATEGORY_KIT", "SUBKIT_CATEGORY_KIT_TOPUP", "SUBKIT_CATEGORY_MERCHANDISE",
                        "SUBKIT_CATEGORY_OTHER"}),
                 NothingWithText, NothingWithIndex, TextOf("CANCEL"), Nothing);
         }},
        {"changes",
         [](ModalManager& dialogs) {
             dialogs.ShowModalOutdated(TextOf("OSTREL_CUSTOM"), TextOf("EDIT_OBSOLETE_KIT_REQUEST"), TextOf("YES"),
                                       Nothing, TextOf("NO"), Nothing,
                                       {"Match shirt Riva|Match shirt Riva 2027", "Socks Lido"});
         }},
        {"sizes",
         [](ModalManager& dialogs) {
             dialogs.ShowModalIncompatibleSizes(
                 TextOf("CS_INCOMPATIBILITY_AREA_TITLE"), TextOf("CS_INCOMPATIBILITY_AREA_MESSAGE"), TextOf("CONTINUE"),
                 Nothing, TextOf("BACK"), Nothing, {"Backpack Tour: 9.0 cm", "Match shirt Riva: 12.0 cm"});
         }},
        {"custom-changes",
         [](ModalManager& dialogs) {
             const std::string reason = TextOf("MODAL_VECTOR_NOTSUPPORTED_FILE_EXTENSION");
             dialogs.ShowModalCustomOutdated({{"Marte", {reason, reason}}, {"Vega", {}}, {"Sirio", {reason}}}, Nothing,
                                             Nothing);
         }},
        {"sheet",
         [](ModalManager& dialogs) {
             if (!CatalogManager::IsOnlineCatalogInitialized()) CatalogManager::SetupOnlineDictionary(SampleTexts());
             dialogs.ShowModalTechnicalInfo(TextOf("CUSTOM_CONFIGURATOR_PRODUCT_INFO"),
                                            {"FIT_REG", "MAT_PES", "FAB_MESH", "SIZE_ADULT", "NECK_V"});
         }},
        {"preview",
         [](ModalManager& dialogs) {
             dialogs.ShowModalSelectedVectorPreview(TextOf("PDF_PREVIEW_TITLE"), TextOf("PDF_PREVIEW_MESSAGE"),
                                                    TextOf("CONTINUE"), SamplePicture(), Nothing, TextOf("CANCEL"),
                                                    Nothing, false);
         }},
        {"comparison",
         [](ModalManager& dialogs) {
             auto logo = engine::MakeShared<engine::Texture>(engine::DecodePicture(SamplePicture()).value());
             dialogs.ShowModalSelectedVectorPreviewComparison(
                 TextOf("LOGO_VECTOR_PREVIEW_TITLE"), TextOf("LOGO_VECTOR_PREVIEW_MESSAGE"), logo, SamplePicture(),
                 TextOf("CONTINUE"), Nothing, TextOf("CANCEL"), Nothing, false);
         }},
        {"no-preview",
         [](ModalManager& dialogs) {
             dialogs.ShowModalSelectedVectorPreview(TextOf("PDF_PREVIEW_TITLE"), {}, TextOf("CONTINUE"), {}, Nothing,
                                                    {});
         }},
        {"share",
         [](ModalManager&) {
             PanelShareSheet().Share(engine::Application::Current().FilesFolder() + "/VolleyRiva_Away2425.pdf", {}, {});
         }},
        {"file", [](ModalManager&) { PanelPickers().PickFile({".png", ".pdf"}, NothingWithPath); }},
        {"folder", [](ModalManager&) { PanelPickers().PickFolder(NothingWithPath); }},
        {"loading",
         [](ModalManager& dialogs) {
             dialogs.ShowLoadingPanel("SYNCING", {}, "Volley Riva, Away 24/25");
             dialogs.UpdateLoadingPanelTitle(TextOf("UPLOADING_DATA") + ": 64%");
         }},
    };
    return samples;
}

}  // namespace

std::vector<std::string> DialogSampleNames() {
    std::vector<std::string> names;
    for (const auto& [name, show] : Samples()) names.push_back(name);
    return names;
}

bool ShowDialogSample(std::string_view name) {
    const auto found = Samples().find(name);
    ModalManager* dialogs = ModalManager::Self();
    if (found == Samples().end() || !dialogs) return false;
    // These two lie over all others until they are answered.
    dialogs->OnConfirmPressed_MinVersion();
    if (auto* picker = FilePicker::Self()) picker->OnCancel();
    found->second(*dialogs);
    return true;
}

}  // namespace ostrel
