// What is changed in the header and in the forms. Every change is stored at once.
#include "central/manager/gameplay_manager.h"
#include "central/manager/store_edit.h"
#include "engine/core/text/text.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/dialogs/modal_manager.h"
#include "foundation/text_catalog.h"
#include "logos/browser/logo_browser_manager.h"
#include "navigation/side_menu/side_menu_parts.h"

namespace ostrel {

// --- the header: only in a team's content

void SideMenuManager::OnTeamNameInputEdit(const std::string& text) {
    if (!CurrentSelectedTeam || CurrentTab != Tab::TEAMCONTENT || text == CurrentSelectedTeam->Name) return;
    if (engine::IsBlank(text)) return m_parts->SetupTab_TeamNameInput->SetTextWithoutNotify(CurrentSelectedTeam->Name);
    CurrentSelectedTeam->SetName(text);
    StoreEdit(CurrentSelectedTeam);
    if (auto* button = m_parts->teamList->ButtonOf(CurrentSelectedTeam)) button->ShowName(text);
}

void SideMenuManager::OnTeamInfoInputEdit(const std::string& text) {
    if (!CurrentSelectedTeam || CurrentTab != Tab::TEAMCONTENT || text == CurrentSelectedTeam->Info) return;
    CurrentSelectedTeam->Info = text;
    StoreEdit(CurrentSelectedTeam);
}

// --- kits

void SideMenuManager::OnKitNameInputEdit(const std::string& text) {
    const Kit kit = Selected<SavedataKit>();
    if (!kit) return;
    std::string name = engine::Trim(text);
    if (name.empty()) name = kit->kitName;
    m_parts->SetupTab_KitNameInput->SetTextWithoutNotify(name);
    if (name == kit->kitName) return;
    kit->SetName(name);
    if (auto* button = dynamic_cast<KitTemplateButtonBehaviour*>(CurrentSelectedButton.Get())) button->ShowName(name);
    StoreEdit(kit);
}

void SideMenuManager::OnKitInfoInputEdit(const std::string& text) {
    const Kit kit = Selected<SavedataKit>();
    if (!kit || text == kit->kitInfo) return;
    kit->kitInfo = text;
    StoreEdit(kit);
}

void SideMenuManager::OnKitDetailsInputEdit(const std::string& text) {
    const Kit kit = Selected<SavedataKit>();
    if (!kit || text == kit->kitDetails) return;
    kit->kitDetails = text;
    StoreEdit(kit);
}

void SideMenuManager::OnEditBrochureName() {
    if (!m_parts->SetupTab_KitNameInput->Text().empty()) return;
    const auto rename = [this](const std::string& name) {
        if (name.empty()) return Tell("BROCHURE_NAME_EMPTY_TITLE", "BROCHURE_NAME_EMPTY_MESSAGE");
        m_parts->SetupTab_KitNameInput->SetTextWithoutNotify(name);
        OnKitNameInputEdit(name);
    };
    AskForName("BROCHURE_NAME_TITLE", "BROCHURE_NAME_MESSAGE", "BROCHURE_NAME_TITLE", 20, rename);
}

// --- custom bundles and designs

void SideMenuManager::OnEditBundleName(const std::string& name) {
    if (!currentSelectedBundle || name == currentSelectedBundle->Name) return;
    if (engine::IsBlank(name)) return m_parts->BundleNameInputField->SetTextWithoutNotify(currentSelectedBundle->Name);
    currentSelectedBundle->SetName(name);
    StoreEdit(currentSelectedBundle);
}

void SideMenuManager::OnEditBundleDetails(const std::string& details) {
    if (!currentSelectedBundle || details == currentSelectedBundle->Details) return;
    currentSelectedBundle->SetDetail(details);
    StoreEdit(currentSelectedBundle);
}

void SideMenuManager::OnSetupDetailsInputEdit(const std::string& text) {
    const Custom custom = Selected<SavedataCustom>();
    if (!custom || !currentSelectedBundle || currentSelectedBundle->WFStatus != WorkflowStatus::DEFAULT) return;
    if (text == custom->Details) return;
    custom->SetDetails(text);
    StoreEdit(custom->GetBundle());
}

std::shared_ptr<void> SideMenuManager::BeginQuestion() {
    const auto question = std::make_shared<bool>();
    m_question = question;
    return question;
}

void SideMenuManager::AskForName(const char* titleKey, const char* messageKey, const char* placeholderKey, int limit,
                                 std::function<void(const std::string&)> onNamed) {
    const auto answer = [onNamed = std::move(onNamed), question = BeginQuestion()](const std::string& name) {
        onNamed(name);
    };
    ModalManager::Self()->ShowModalInput(TextOf(titleKey), TextOf(messageKey), TextOf(placeholderKey),
                                         TextOf("CONTINUE"), Guard(m_answer.Begin(), answer), TextOf("CANCEL"), {}, {},
                                         limit, true);
}

void SideMenuManager::AskForCategory(std::function<void(Category)> onChosen, Action onCancel) {
    const auto choose = [onChosen = std::move(onChosen), question = BeginQuestion()](
                            const std::string& text, int number) { onChosen({text, number}); };
    const engine::Owner request = m_answer.Begin();
    ModalManager::Self()->ShowModalDropDownCustom(
        TextOf("CUSTOM_CATEGORY_TITLE"), TextOf("CUSTOM_CATEGORY_MESSAGE"), TextOf("CONTINUE"), Guard(request, choose),
        TextOf("CANCEL"), Guard(request, std::move(onCancel)), CustomCategoryToText(), SelectedCustomCategoryToText());
}

void SideMenuManager::OnEditCustomCategory() {
    const Custom custom = Selected<SavedataCustom>();
    if (!custom) return;
    AskForCategory([this, custom](const Category& category) {
        custom->SetCategory(static_cast<CustomCategory>(category.second));
        custom->SetNumberByCategory(custom->GetNumberByCategoryFromName(category.first));
        StartPlusButtonCooldown();
        StoreEdit(custom->GetBundle());
        CompileCustomBundleContentPanel(currentSelectedBundle, true);
    });
}

SideMenuManager::Category SideMenuManager::SelectedCustomCategoryToText() const {
    const Custom custom = Selected<SavedataCustom>();
    if (!custom || custom->IsCategoryUndefined()) return {TextOf("CUSTOMCATEGORY_0"), 0};
    return {custom->GetCustomCategoryCatalogKey(), static_cast<int>(custom->category)};
}

std::vector<SideMenuManager::Category> SideMenuManager::CustomCategoryToText() const {
    using Slot = std::pair<CustomCategory, int>;
    std::vector<Slot> slots = {{CustomCategory::HOME, 0},       {CustomCategory::AWAY, 0},
                               {CustomCategory::THIRD, 0},      {CustomCategory::GOALKEEPER, 1},
                               {CustomCategory::GOALKEEPER, 2}, {CustomCategory::GOALKEEPER, 3},
                               {CustomCategory::LIBERO, 1},     {CustomCategory::LIBERO, 2}};
    if (currentSelectedBundle)
        for (const Custom& custom : currentSelectedBundle->Customs)
            std::erase(slots, Slot(custom->category, custom->numberByCategory));
    std::vector<Category> choices;
    if (const Category own = SelectedCustomCategoryToText(); own.second != 0) choices.push_back(own);
    choices.emplace_back(TextOf("CUSTOMCATEGORY_0"), 0);
    for (const auto& [category, number] : slots) {
        std::string text = TextOf("CUSTOMCATEGORY_" + std::to_string(static_cast<int>(category)));
        if (number > 0) text += " " + std::to_string(number);
        choices.emplace_back(std::move(text), static_cast<int>(category));
    }
    return choices;
}

void SideMenuManager::OnEditTeamLogoButtonPressed() {
    const auto take = [this, team = CurrentSelectedTeam](const ChosenLogo& logo) {
        GameplayManager::Self()->SaveTeamLogo(team, logo.texture, logo.Png());
        ShowTeamLogo();
    };
    LogoBrowserManager::Self()->ShowLogoBrowser(CurrentSelectedTeam, engine::Guard(this, take), {}, true, true);
}

}  // namespace ostrel
