#pragma once
// The logo services of shop 1001 on the central manager of a test, with a library that the test fills.
#include "accounts/users/ostrel_user_manager.h"
#include "central/manager/manager_test.h"
#include "engine/core/records/json.h"
#include "engine/core/text/text.h"
#include "engine/gfx/codecs.h"
#include "foundation/dialogs/modal_manager.h"
#include "foundation/foundation_panels.h"
#include "foundation/test_texts.h"
#include "logos/library/image_picker_manager.h"
#include "logos/library/logo_library_manager.h"
#include "logos/library/logo_services.h"
#include "refdata/colors/color_manager.h"
#include "startup/content/downloader_manager.h"

namespace ostrel {

struct LogosTest : ManagerTest {
    std::vector<LogoLibraryResponse::LogoData> served;
    std::map<std::string, int> failing;  // part of an address, and its status
    std::string preview = Png();
    std::string clubs = R"([{"club_id":"77","club_name":"Wolves"}])";
    AskedTexts texts;
    OstrelUserManager* users = nullptr;
    ModalManager* dialogs = nullptr;
    LogoLibraryManager* library = nullptr;
    ImagePickerManager* import = nullptr;

    LogosTest() {
        Connection::Reset();
        Connection::Self().SetNetworkMode(Enums::NetworkModeEnum::ONLINE);
        RegisterFoundationPanels();
        dialogs = ModalManager::Create(machine.scene);
        machine.scene.AddChild("Colors")->Add<ColorManager>();
        machine.scene.AddChild("Downloader")->Add<DownloaderManager>();
        users = machine.scene.AddChild("Accounts")->Add<OstrelUserManager>();
        users->SetAPIConfig(Services());
        users->GetCurrentUserData()->Type = OstrelUserData::UserType::Store;
        users->GetCurrentUserData()->StoreID = "1001";
        users->GetCurrentUserData()->SetToken("token-of-anna");
        AddLogoManagers(machine.scene);
        library = LogoLibraryManager::Self();
        import = ImagePickerManager::Self();
        machine.http.SetService([this](const engine::HttpRequest& request) { return Answer(request); });
    }

    static std::string VectorOf(int code) { return "vector " + std::to_string(code); }
    static std::string Png(int width = 4, int height = 2) {
        return engine::EncodePng({width, height, {200, 16, 46, 255}});
    }

    LogoLibraryResponse::LogoData& Serve(int code, const std::string& name = "Logo") {
        auto& logo = served.emplace_back();
        logo.Code = code;
        logo.LogoName = name;
        logo.Hash = engine::Sha256Lower(VectorOf(code));
        logo.LogoExtension = "pdf";
        return logo;
    }

    std::string Put(const std::string& below, const std::string& bytes) {
        const QuickDisk disk;
        EXPECT_TRUE(engine::WriteFileAtomically(Path(below), bytes));
        return Path(below);
    }
    std::string PutInto(ICloudSave& save, const std::string& name, const std::string& bytes) {
        const std::string path = layout.GetImagePath(save.GetID(), "T", save.GetCloudSaveType(), name);
        return Put(path.substr(BaseFolder().size() + 1), bytes);
    }

    std::shared_ptr<UniformAreaSaveData> AddToKit(const std::string& logo, const std::string& vector = {}) {
        const auto area = kit->defaultSubkit->uniforms[0]->areas.emplace_back(std::make_shared<UniformAreaSaveData>());
        area->logoFileName = logo;
        area->patchProcessingData->vectorFileName = area->vectorFileName = vector;
        area->originFromVector = !vector.empty();
        kit->UpdateRelatedFileInfos(false);
        return area;
    }
    std::shared_ptr<CustomPatchInfo> AddToBundle(const std::string& logo, const std::string& vector = {}) {
        auto& products = custom->GetCustomFlowInfo()->GetAllProductInfos();
        if (products.empty())
            products.push_back(std::make_shared<CustomProductInfo>(CustomProductType::SHIRT, glm::vec2(1000)));
        const auto patch = products[0]->LogoInfos.emplace_back(std::make_shared<CustomPatchInfo>());
        patch->LogoFileName = logo;
        patch->VectorFileName = vector;
        patch->GeneratedFromVectorFile = !vector.empty();
        bundle->UpdateRelatedFileInfos(false);
        return patch;
    }

    void Settle() {
        for (int quiet = 0; quiet < 4;) {
            machine.Step();
            const bool isWorking = library->IsBusy() || engine::Background::IsAnyAtWork();
            const bool isBusy = isWorking || machine.http.ActiveCalls() > std::ssize(machine.http.HeldRequests());
            quiet = isBusy ? 0 : quiet + 1;
            if (isWorking) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }
    void Reply(bool yes) {
        machine.Run(1);
        ModalManager* asking = ModalManager::Asking();
        ASSERT_TRUE(asking);
        yes ? asking->OnConfirmPressed() : asking->OnCancelPressed();
        machine.Run(0.5);
    }
    // Whether a dialog is up; it is then taken down.
    bool WasTold() {
        machine.Run(1);
        const bool isUp = dialogs->IsAsking();
        dialogs->HideLoadingPanel();
        return isUp;
    }
    int Requests(const std::string& part) const {
        return static_cast<int>(std::ranges::count_if(
            machine.http.Requests(), [&](const auto& request) { return engine::Contains(request.address, part); }));
    }

private:
    static PlatformEnvironmentData Services() {
        PlatformEnvironmentData services;
        services.HOST_API_ENDPOINT = "http://host";
        services.REGISTERED_CLUB_SERVICE_PATH = "/clubs/";
        services.VECTOR_TO_PNG_SERVICE_PATH_ABS_REL = "/convert/pdf";
        services.LOGO_LIBRARY_LOGO_LIST_SERVICE_PATH = "/list/";
        services.LOGO_LIBRARY_LOGO_BY_ID_SERVICE_PATH = "/id/";
        services.LOGO_LIBRARY_LOGO_BY_HASH_SERVICE_PATH = "/hash/";
        services.LOGO_LIBRARY_LOGO_PREVIEW_SERVICE_PATH = "/preview/";
        services.LOGO_LIBRARY_LOGO_PREVIEW_ENCODED_SERVICE_PATH = "/encoded/";
        services.LOGO_LIBRARY_LOGO_VECTOR_SERVICE_PATH = "/vector/";
        services.LOGO_LIBRARY_LOGO_CHECK = "/check/";
        services.LOGO_LIBRARY_PREVIEW_QUALITY = "150";
        services.LOGO_LIBRARY_CACHE_SIZE_IN_MB = 50;
        return services;
    }

    engine::HttpReply Answer(const engine::HttpRequest& request) const {
        for (const auto& [part, status] : failing)
            if (engine::Contains(request.address, part)) return engine::HttpReply::Answer(status, "{}");
        const std::vector<std::string> parts = engine::Split(request.address, "/");
        const std::optional<std::string> body = parts.size() > 4 ? BodyOf(parts[3], parts[4], request) : std::nullopt;
        return engine::HttpReply::Answer(body ? 200 : 404, body.value_or(""));
    }

    std::optional<std::string> BodyOf(const std::string& service, const std::string& key,
                                      const engine::HttpRequest& request) const {
        if (service == "clubs") return clubs;
        if (service == "preview") return preview;
        if (service == "encoded" || service == "convert")
            return R"({"png":")" + engine::ToBase64(Png()) + R"(","colorsOstrel":[{"color":"02"}]})";
        std::vector<std::string> records;
        LogoCheck known;
        for (const auto& logo : served) {
            const bool isMeant = key == std::to_string(logo.Code) || key == logo.Hash;
            if (isMeant) return service == "vector" ? VectorOf(logo.Code) : engine::json::Write(logo);
            records.push_back(engine::json::Write(logo));
            const auto* asked = std::get_if<engine::HttpBytes>(&request.body);
            if (asked && engine::ContainsIgnoringCase(asked->bytes, logo.Hash))
                known.data.push_back({logo.Code, logo.Hash});
        }
        if (service == "check") return engine::json::Write(known);
        if (service == "list") return "\n[" + engine::Join(records, ",") + "] ";
        return std::nullopt;
    }
};

}  // namespace ostrel
