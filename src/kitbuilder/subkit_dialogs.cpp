#include "kitbuilder/subkit_dialogs.h"

#include "accounts/users/ostrel_user_manager.h"
#include "engine/core/text/text.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/dialogs/modal_manager.h"
#include "savedata/kit/savedata_subkit.h"

namespace ostrel {
namespace {

constexpr int kLongestSubkitName = 100;

void AskGuestForName(const SavedataSubKit* edited, std::function<void(const SubkitName&)> onAnswer,
                     std::function<void()> onCancel) {
    const auto category = edited ? edited->GetCSSubkitCategory() : Enums::SubkitCategory::NONE;
    ModalManager::Self()->ShowModalInput(
        TextOf("KITBUILDER"), edited ? TextOf("INPUT_SUBKIT_NAME") : TextOf("CREATE_SUBKIT_REQUEST"),
        edited ? TextOf("INPUT_KIT_NAME_PLACEHOLDER") : TextOf("SUBKIT_NAME"), TextOf("CONFIRM"),
        [onAnswer, category](const std::string& name) { onAnswer({engine::Trim(name), category}); }, TextOf("CANCEL"),
        std::move(onCancel), edited ? edited->subkitName : std::string(), kLongestSubkitName);
}

void AskForNameAndCategory(const SavedataSubKit* edited, std::function<void(const SubkitName&)> onAnswer,
                           std::function<void()> onCancel) {
    using enum Enums::SubkitCategory;
    static constexpr std::array kCategories{KIT, KIT_TOPUP, MERCHANDISE, OTHER};
    std::vector<std::string> options;
    for (const auto category : kCategories) options.push_back(GetSubkitCategoryText(category));
    std::optional<ModalManager::Subkit> shown;
    if (edited) shown = {GetSubkitName(*edited), edited->GetCSSubkitCategory()};

    const auto typed = std::make_shared<std::string>();
    const auto onCategory = [typed, onAnswer](int index) {
        SubkitName answer{*typed, kCategories.at(size_t(index))};
        // Its text and not its key: the brochure and the online shop show the name as it stands.
        if (answer.name.empty() && answer.category != KIT_TOPUP) answer.name = GetSubkitCategoryText(answer.category);
        onAnswer(answer);
    };
    ModalManager::Self()->ShowModal_SubkitCategorySelectionAndNameEdit_InputDropdown(
        TextOf("KITBUILDER"), edited ? TextOf("EDIT_SUBKIT_REQUEST") : TextOf("CREATE_SUBKIT_REQUEST"),
        TextOf("SUBKIT_NAME"), TextOf("CONFIRM"), std::move(options),
        [typed](const std::string& name) { *typed = engine::Trim(name); }, onCategory, TextOf("CANCEL"),
        std::move(onCancel), shown, {}, kLongestSubkitName);
}

}  // namespace

void AskForSubkitName(engine::Owner owner, const SavedataSubKit* edited, std::function<void(const SubkitName&)> onNamed,
                      std::function<void()> onCancel) {
    const auto check = [onNamed, onCancel](const SubkitName& answer) {
        if (!answer.name.empty()) return onNamed(answer);
        if (onCancel) onCancel();
        Tell("KITBUILDER", "SUBKIT_NAME_ERROR");
    };
    const auto ask = OstrelUserManager::Self()->IsGuest() ? AskGuestForName : AskForNameAndCategory;
    ask(edited, engine::Guard(owner, check), engine::Guard(owner, onCancel));
}

void TellBrokenRules(const RuleResult& result) {
    std::string message = TextOf("KB_RULE_CHECK_ERROR_MESSAGE") + "\n\n";
    for (const std::string& line : result.Info) message += line + "\n\n";
    Tell("KITBUILDER", message + TextOf("KB_CATEGORY_RULES"));
}

}  // namespace ostrel
