#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/platform/headless.h"
#include "engine/ui/panels/panels.h"
#include "foundation/configuration/configuration_manager.h"
#include "foundation/dialogs/modal_manager.h"
#include "foundation/foundation_panels.h"
#include "foundation/settings/settings_manager.h"
#include "foundation/text_catalog.h"

namespace ostrel {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct Host : ISettingsHost {
    bool isGuest = false;
    std::vector<LocalSave> saves;
    std::vector<std::string> deleted;
    int unread = 0;
    void OpenSettings() override {}
    void CloseSettings() override {}
    std::string DatabaseVersion() override { return "118"; }
    bool IsGuest() override { return isGuest; }
    std::vector<LocalSave> LocalSaves() override { return saves; }
    void DeleteLocalSave(const LocalSave& save) override { deleted.push_back(save.name); }
    void LeaveDeletedSaves() override { deleted.push_back("left"); }
    int UnreadMessages() override { return unread; }
    void MarkMessagesRead() override { unread = 0; }
};

class SettingsTest : public testing::Test {
protected:
    SettingsTest() {
        RegisterFoundationPanels();
        AddFoundationOverlays(machine.world);
        settings = engine::Panels::Self().Load<SettingsManager>("Settings",
                                                                machine.interface.AddCanvas(machine.scene, "Canvas"));
    }
    int Rows() {
        int count = 0;
        const engine::Object& rows = *settings->GetObject().FindDeep("container");
        for (int i = 0; i < rows.ChildCount(); ++i) count += rows.Child(i)->IsActive();
        return count;
    }
    void Answer(bool yes) {
        machine.Run(1);
        yes ? ModalManager::Self()->OnConfirmPressed() : ModalManager::Self()->OnCancelPressed();
        machine.Run(1);
    }
    engine::Headless machine;
    Host host;
    SettingsManager* settings = nullptr;
};

TEST_F(SettingsTest, AGuestSeesNothingToClearUp) {
    EXPECT_EQ(Rows(), 5);
    host.isGuest = true;
    settings->Compile();
    EXPECT_EQ(Rows(), 3);
    host.isGuest = false;
    settings->Compile();
    EXPECT_EQ(settings->GetObject().FindDeep("container")->ChildCount(), 5) << "rows are used again";
}

TEST_F(SettingsTest, OnlyOldSavesThatAreSafeElsewhereAreDeleted) {
    using Sync = Enums::CloudSyncStatus;
    using Type = Enums::CloudSaveType;
    host.saves = {{Type::KIT, "1", "old"},
                  {Type::KIT, "2", "edited here", Sync::EditedLocally},
                  {Type::KIT, "3", "from the inbox", Sync::Synced, 0, true},
                  {Type::KIT, "4", "waits in the inbox", Sync::Synced, 9},
                  {Type::KIT, "5", "archived", Sync::Synced, 200},
                  {Type::KIT, "6", "recent", Sync::Synced, 0, false, true},
                  {Type::CUSTOMBUNDLE, "7", "old bundle", Sync::Disabled, 21}};
    settings->OnDeleteOldSavesClicked();
    Answer(false);
    EXPECT_THAT(host.deleted, IsEmpty());
    settings->OnDeleteOldSavesClicked();
    Answer(true);
    EXPECT_THAT(host.deleted, ElementsAre("old", "old bundle", "left"));

    host.deleted.clear();
    settings->OnDeleteAllSavesClicked();
    Answer(true);
    EXPECT_THAT(host.deleted,
                ElementsAre("old", "from the inbox", "waits in the inbox", "archived", "recent", "old bundle", "left"));

    host.saves.clear();
    settings->OnDeleteOldSavesClicked();
    Answer(true);
    EXPECT_EQ(host.deleted.size(), 7u);
}

TEST_F(SettingsTest, MessagesAreMarkedReadOnceConfirmed) {
    host.unread = 7;
    settings->OnCleanNotificationsClicked();
    Answer(false);
    EXPECT_EQ(host.unread, 7);
    settings->OnCleanNotificationsClicked();
    Answer(true);
    EXPECT_EQ(host.unread, 0);
}

TEST_F(SettingsTest, DaysAreReadOutOfWhatIsTyped) {
    const struct {
        const char* text;
        int days;
    } cases[] = {{" 30 ", 30}, {"about 14 days, or 15", 14}, {"-2", -2}, {"  ", 0}, {"soon", 0}, {"99999999999", 0}};
    for (const auto& [text, days] : cases) {
        settings->OnDaysDeleteUpdate("7");
        settings->OnDaysDeleteUpdate(text);
        EXPECT_EQ(settings->CurrentSelectedDays(), days) << text;
    }
}

TEST_F(SettingsTest, TheApplicationClosesForItsLauncherOnly) {
    int quits = 0;
    machine.application.quit = [&] { ++quits; };
    const auto check = [&](std::string launcher) {
        settings->launcher = std::move(launcher);
        settings->OnCheckForUpdatesButtonPressed();
        Answer(true);
        return quits;
    };
    EXPECT_EQ(check("/no/launcher"), 0);
    EXPECT_EQ(check("data/ui/README.md"), 0) << "it cannot be started";
    EXPECT_EQ(check("/bin/true"), 1);
}

TEST_F(SettingsTest, AnotherLanguageShowsAtOnceAndIsKept) {
    using Language = CatalogManager::LANGUAGE;
    settings->SetLanguage(CatalogManager::currentLanguage());
    EXPECT_FALSE(ModalManager::Self()->IsAsking());
    settings->SetLanguage(Language::it);
    EXPECT_EQ(TextOf("CANCEL"), "Annulla");
    EXPECT_EQ(machine.application.GetPreferences().GetInt("QVD_LANG"), static_cast<int>(Language::it));
    machine.Run(1);
    EXPECT_TRUE(ModalManager::Self()->IsAsking());
}

}  // namespace
}  // namespace ostrel
