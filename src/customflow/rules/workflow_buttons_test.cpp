#include "customflow/rules/workflow_buttons.h"

#include <gtest/gtest.h>

#include "engine/core/text/text.h"

namespace ostrel {
namespace {

// A button that cannot be pressed stands in brackets; after a change of status, what comes with it.
std::string Describe(const WorkflowButtons& buttons) {
    std::vector<std::string> texts;
    for (const auto& button : buttons) {
        if (!button) continue;
        std::string text = button->labelKey;
        if (button->action == WorkflowButton::Action::ChangeStatus)
            text += ">" + engine::MemberName(button->change.target);
        if (button->change.forceCloseAndSync) text += "+close";
        if (button->change.overrideOwnerID) text += "+own";
        if (button->change.archiveParentSave) text += "+archive";
        if (button->change.asksParent) text += "+ask";
        texts.push_back(button->isPressable ? text : "(" + text + ")");
    }
    return engine::Join(texts, " ");
}

TEST(WorkflowButtons, FollowUserStatusAndWhatTheBundleLacks) {
    using enum OstrelUserData::UserType;
    using enum WorkflowStatus;
    struct Case {
        OstrelUserData::UserType user;
        WorkflowStatus status;
        std::string facts, buttons;
    };
    const std::string send = "WF_TO_REVIEW>WAITING_REVIEW+close", draft = "RETURNS_TO_DRAFT>DEFAULT";
    const std::string back = "NEW_REVISION_BACK_LATEST", approve = "WF_APPROVE>CUSTOM_APPROVED+close";
    const std::string reject = "WF_REJECT>REJECTED+close", others = " " + reject + " WF_REQUEST_INFO>NEED_INFO+close";
    const Case cases[] = {
        {Store, DEFAULT, "", send + "+own"},
        {Store, DEFAULT, "incomplete", "(" + send + "+own)"},
        {Store, DEFAULT, "outdated", "(" + send + "+own)"},
        {Store, DEFAULT, "unnamed", "(" + send + "+own)"},
        {Store, DEFAULT, "uncategorised", "(" + send + "+own)"},
        {Store, DEFAULT, "revision",
         "CUSTOM_BUNDLE_SEND_REVISION>WAITING_REVIEW+close+own CUSTOM_BUNDLE_DELETE_REVISION"},
        {Store, NEED_INFO, "", send + " " + draft},
        {Store, NEED_INFO, "following", send},
        {Store, NEED_INFO, "outdated following", draft},
        {Store, NEED_INFO, "unnamed", draft},
        {Store, NEED_INFO, "unnamed following", "(" + draft + ")"},
        {Store, NEED_INFO, "older", back},
        {Store, WAITING_REVIEW, "", draft},
        {Store, REVIEW, "", ""},
        {Store, CUSTOM_APPROVED, "", "NEW_REVISION FCC_DOWNLOAD_XLSX_BUTTON"},
        {Store, CUSTOM_APPROVED, "older", back + " FCC_DOWNLOAD_XLSX_BUTTON"},
        {Store, IN_PRODUCTION, "", ""},
        {Store, ARCHIVED, "older", back},
        {Custom, REVIEW, "", approve + others},
        {Custom, REVIEW, "incomplete", "(" + approve + ")" + others},
        {Custom, REVIEW, "revision, parent produced", approve + "+archive" + others},
        {Custom, REVIEW, "revision, parent reviewed", approve + others},
        {Custom, REVIEW, "revision", approve + "+ask" + others},
        {Custom, REVIEW, "outdated", reject},
        {Custom, REVIEW, "unnamed", reject},
        {Custom, NEED_INFO, "", ""},
        {Custom, CUSTOM_APPROVED, "older", back + " WFSTATUS_IN_PRODUCTION>IN_PRODUCTION"},
        {Custom, IN_PRODUCTION, "", "REOPEN_CF>CUSTOM_APPROVED"},
        {Commercial, CUSTOM_APPROVED, "", ""},
        {Admin, REVIEW, "", ""},
    };
    for (const Case& c : cases) {
        const auto is = [&](const char* fact) { return engine::Contains(c.facts, fact); };
        BundleStanding bundle{{c.user, c.status, is("following")},
                              is("revision"),
                              is("older"),
                              !is("unnamed"),
                              !is("uncategorised"),
                              !is("incomplete"),
                              is("outdated"),
                              {}};
        if (is("parent")) bundle.parentStatus = is("produced") ? IN_PRODUCTION : REVIEW;
        EXPECT_EQ(Describe(GetWorkflowButtons(bundle)), c.buttons)
            << engine::MemberName(c.user) << " " << engine::MemberName(c.status) << " " << c.facts;
    }
}

}  // namespace
}  // namespace ostrel
