#pragma once
// Saves on a disk of their own, for tests.
#include <algorithm>

#include "central/storage/save_data_adapter_club_shop.h"
#include "central/storage/services.h"
#include "engine/core/files/digest.h"
#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/platform/headless.h"

namespace ostrel {

struct WriteTroubles : ISaveTroubles {
    int count = 0;
    bool wasFull = false;
    std::vector<int> restored;  // for each team: how many of its saves were lost
    void OnWriteFailed(const std::string&, bool isDiskFull) override {
        ++count;
        wasFull = isDiskFull;
    }
    void OnTeamRestored(int unreadableSaves) override { restored.push_back(unreadableSaves); }
};

// Does not wait for the disk itself, which only a power cut would show.
struct QuickDisk : engine::FileSystem {
    QuickDisk() { Use(this); }
    ~QuickDisk() override { Use(nullptr); }
    engine::FileResult Flush(const std::string&) override { return {}; }
};

// Team "T" with a logo, kit "K" with two pictures, bundle "B" with one custom "C".
struct TestSaves {
    using Layout = SaveDataAdapter_ClubShop;

    engine::Headless machine;
    WriteTroubles troubles;
    Layout layout{BaseFolder()};
    Layout::Team team = std::make_shared<SavedataTeam>("T");
    Layout::Kit kit = std::make_shared<SavedataKit>();
    Layout::CustomBundle bundle = std::make_shared<SavedataCustomBundle>();
    Layout::Custom custom = std::make_shared<SavedataCustom>();

    TestSaves() {
        engine::LogBook::Shared().Clear();
        team->Name = "Lupi";
        team->Logo = "LOGO.png";
        kit->ID = "K";
        kit->kitName = "Home";
        kit->defaultSubkit->uniforms = {std::make_shared<SavedataUniform>()};
        kit->defaultSubkit->uniforms[0]->ID = "U";
        kit->defaultSubkit->uniforms[0]->ScreenshotFrontFileName = "FRONT.png";
        kit->defaultSubkit->uniforms[0]->ScreenshotBackFileName = "BACK.png";
        bundle->ID = "B";
        bundle->Name = "Away";
        custom->customID = "C";
        bundle->AddCustom(custom);
        bundle->ModificationDate.clear();
        team->AddKit(kit);
        team->AddCustomBundle(bundle);
        for (ICloudSave* save : std::initializer_list<ICloudSave*>{team.get(), kit.get(), bundle.get()})
            save->UpdateRelatedFileInfos(false);
    }

    std::string BaseFolder() const { return engine::JoinPath(machine.application.FilesFolder(), "1001"); }
    std::string Path(const std::string& below) const { return engine::JoinPath(BaseFolder(), below); }

    void WriteAll() {
        const QuickDisk disk;
        EXPECT_TRUE(layout.WriteTeamData(team, {}, false, false));
        EXPECT_TRUE(layout.SaveTeamLogo(team, "LOGO.png", "logo", {}));
        EXPECT_TRUE(layout.SaveKitProductScreenshot(kit, team, "FRONT.png", "front", {}));
        EXPECT_TRUE(layout.SaveKitProductScreenshot(kit, team, "BACK.png", "back", {}));
        EXPECT_TRUE(layout.WriteKitData(kit, team, {}, false, false));
        EXPECT_TRUE(layout.WriteCustomBundleData(bundle, team, {}, false, false));
    }

    std::shared_ptr<OstrelSavedata> Load() {
        std::shared_ptr<OstrelSavedata> loaded;
        Layout(BaseFolder()).LoadSaveData([&](auto store) { loaded = store; });
        return loaded;
    }

    // Every record that a load finds, with its files.
    std::string Loaded() {
        std::string text;
        const auto describe = [&](const ICloudSave& save, const std::string& teamID, const std::string& record) {
            text += record + (layout.AllRelatedFilesExist(save, teamID) ? "" : " WITHOUT ITS FILES") + "\n";
        };
        const auto store = Load();
        for (const auto& each : store->GetAllTeams()) {
            describe(*each, each->ID, engine::json::Write(*each->CloneTeamDataWithoutContents()));
            for (const auto& one : each->Kits) describe(*one, each->ID, engine::json::Write(*one));
            for (const auto& one : each->GetCustomBundles()) describe(*one, each->ID, engine::json::Write(*one));
        }
        return text;
    }

    static bool HasError(std::string_view part) { return engine::LogBook::Shared().Has(engine::LogLevel::Error, part); }
};

}  // namespace ostrel
