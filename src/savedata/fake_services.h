#pragma once
// Stand-ins for what stands above the saves, for tests.
#include <chrono>
#include <map>
#include <set>
#include <vector>

#include "engine/core/log.h"
#include "engine/core/world.h"
#include "foundation/text_catalog.h"
#include "refdata/lookups.h"
#include "savedata/base/cloud_save.h"
#include "savedata/ostrel_savedata.h"
#include "savedata/services.h"

namespace ostrel {

// Every save has the same folder: files by name.
class FakeSaveFolders : public ISaveFolders {
public:
    OstrelSavedata store;
    std::map<std::string, std::string> files;
    std::vector<std::string> deleted;

    OstrelSavedata& CurrentSavedata() override { return store; }
    File ReadFile(const ICloudSave&, const std::string& fileName) override {
        const auto found = files.find(fileName);
        return {"folder/" + fileName, found == files.end() ? std::string() : found->second};
    }
    bool FileExists(const ICloudSave&, const std::string& fileName) override { return files.contains(fileName); }
    void DeleteFile(const ICloudSave&, const std::string& fileName) override {
        files.erase(fileName);
        deleted.push_back(fileName);
    }
};

// Runs fingerprint jobs in the world's frames.
class FakeCloudSync : public ICloudSync, public engine::Referable {
public:
    std::set<std::string> running;
    std::function<void(const std::string& teamID)> onFillPreviews;

    void StartCalculateFingerprintCoroutine(std::shared_ptr<ICloudSave> save,
                                            std::function<void()> onComplete) override {
        running.insert(save->GetID());
        engine::World::Current().Routines().Start(this, save->UpdateFingerprint(save, std::move(onComplete)));
    }
    void RemoveFingerprintCoroutineFromRunningDictionary(const std::string& saveID) override { running.erase(saveID); }
    void FillTeamWithRelatedPreviewSaveData(const std::string& teamID) override {
        if (onFillPreviews) onFillPreviews(teamID);
    }
};

class FakeSignedInUser : public ISignedInUser {
public:
    std::string name = "anna";
    std::string GetOwnUsername() override { return name; }
    std::string GetOwnStoreName() override { return "Shop"; }
    std::string GetOwnSenderRole() override { return "Shop"; }
};

// Colour ids tell their palette: "O1" is the brand's, "P1" a Pantone colour, "M1" a thread.
class FakeColorPalettes : public IColorPalettes {
public:
    bool IsOstrelColorCF(const std::string& id) override { return id.starts_with('O'); }
    bool IsOstrelColorCS(const std::string& id) override { return id.starts_with('O'); }
    bool IsPantoneCFColor(const std::string& id) override { return id.starts_with('P'); }
    bool IsPantoneCSColor(const std::string& id) override { return id.starts_with('P'); }
    bool IsMadeiraColor(const std::string& id) override { return id.starts_with('M'); }
};

// The text of a key is the key between arrows.
class FakeTexts : public ITextCatalog {
public:
    std::string GetValueByKey(std::string_view key) override { return "<" + std::string(key) + ">"; }
};

class FakeSkuUpdates : public ISkuUpdates {
public:
    std::map<std::string, std::string> successors;
    std::string GetUpdatedUniformSKU(const std::string& sku) override {
        const auto found = successors.find(sku);
        return found == successors.end() ? sku : found->second;
    }
};

// All of them, in a world that starts on 1 March 2024 at 12:00 UTC.
struct FakeSaveWorld {
    engine::World world;
    FakeSaveFolders folders;
    FakeCloudSync cloud;
    FakeSignedInUser user;
    FakeColorPalettes palettes;
    FakeTexts texts;
    FakeSkuUpdates skuUpdates;
    std::chrono::system_clock::time_point now =
        std::chrono::sys_days(std::chrono::year(2024) / 3 / 1) + std::chrono::hours(12);

    FakeSaveWorld() {
        world.GetClock().utcNow = [this] { return now; };
        engine::LogBook::Shared().Clear();
    }
    void Frames(int count) {
        for (int i = 0; i < count; ++i) world.Step(1 / 30.0);
    }
    static bool HasLog(std::string_view part) { return engine::LogBook::Shared().Has(engine::LogLevel::Info, part); }
    static bool HasError(std::string_view part) { return engine::LogBook::Shared().Has(engine::LogLevel::Error, part); }
};

}  // namespace ostrel
