#pragma once
// The 2D configurator on the products of the content pack, with a kit of two shirts and a stand-in for the kit builder.
#include <filesystem>
#include <thread>

#include "central/manager/fake_kit_builder.h"
#include "central/manager/manager_test.h"
#include "configurator2d/configurator_2d_panels.h"
#include "configurator2d/configurator_2d_parts.h"
#include "configurator2d/product_screenshots.h"
#include "configurator3d/ui/custom_configurator_ui_manager.h"
#include "engine/core/files/shipped.h"
#include "engine/driver/finder.h"
#include "foundation/dialogs/modal_manager.h"
#include "foundation/foundation_panels.h"
#include "logos/library/chosen_logo.h"
#include "refdata/lettering/font_manager.h"
#include "refdata/products2d/test_catalogue.h"
#include "refdata/reference_data.h"
#include "startup/content/test_content_folder.h"

namespace ostrel {

struct KitBuilderStandIn : FakeKitBuilder {
    Kit kit;
    int returns = 0;

    Kit currentKit() override { return kit; }
    void GenerateUniformsScreenshots(Kit of, Uniforms uniforms, bool, bool, Action done) override {
        IProductScreenshots::Find()->SaveProductScreenshots(uniforms[0], of, [=] {
            KitProduct{of, uniforms[0]}.Store();
            done();
        });
    }
    void ShowKitBuilder(bool, Action) override { ++returns; }
};

struct Configurator2DTest : ManagerTest {
    using Input = engine::InputEvent;
    using Uniform = std::shared_ptr<SavedataUniform>;

    KitBuilderStandIn builder;
    bool hasPictures = true;  // the server
    AssetBundleManager* bundles = nullptr;
    ModalManager* dialogs = nullptr;
    ConfiguratorBehaviour2D* panel = nullptr;
    Uniform shirt, other;

    Configurator2DTest() {
        BuildSettings::Self().ContentServer = "http://content";
        Connection::Reset();
        machine.http.SetService([this](const engine::HttpRequest& request) { return Serve(request.address); });
        CatalogManager::LoadCatalogLanguage(CatalogManager::LANGUAGE::en);
        RegisterFoundationPanels();
        RegisterReferencePanels();
        RegisterConfiguratorPanels();
        RegisterConfigurator2DPanels();
        engine::Object& scene = machine.scene;
        auto& tables = scene.AddChild("Tables")->Add<DownloaderManager>()->DownloadDatabases;
        tables = DatabaseDictionariesHelper::ReferenceTables();
        for (const CSVDatabase& table : tables) (void)table.FillFromShippedRows();
        DatabaseDictionariesHelper::Init();
        AddShippedCatalogue(scene);
        AddReferenceManagers(scene);
        dialogs = ModalManager::Create(scene);
        bundles = scene.AddChild("Bundles")->Add<AssetBundleManager>();
        AddConfigurator2D(scene);
        panel = ConfiguratorBehaviour2D::Self();

        shirt = kit->defaultSubkit->uniforms[0];
        shirt->SKU = "AR-01";
        other = kit->defaultSubkit->uniforms.emplace_back(std::make_shared<SavedataUniform>());
        other->ID = "V";
        other->SKU = "DA-09";
        kit->PopulateInfoFromVariant();
        kit->SetFreeCustomizationLabEnabled(true);
        builder.kit = kit;
        engine::LogBook::Shared().Clear();
    }

    engine::HttpReply Serve(const std::string& address) const {
        const size_t from = address.find("products2d/");
        const std::string name = from == address.npos ? "none" : address.substr(from, address.find('?') - from);
        for (const auto& version : std::filesystem::directory_iterator(engine::JoinPath(ContentFolder(), "pkgs"))) {
            const std::string bytes = engine::ReadFileOrEmpty(version.path() / "AB_ANDROID" / name);
            if (hasPictures && !bytes.empty()) return engine::HttpReply::Answer(200, bytes);
        }
        return engine::HttpReply::Answer(404, "");
    }

    void Settle() {
        for (int round = 0; round < 2; ++round) {
            while (bundles->IsBusy() || ProductScreenshots::Self()->IsBusy()) {
                machine.Step();
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
            }
            machine.Run(0.5);
        }
    }
    void Open(const Uniform& uniform, std::function<void()> onClose = {}) {
        panel->CompileNewProductFromSaveData(uniform, {}, std::move(onClose));
        panel->ShowHideConfigurator(true, true, {});
    }
    void Edit(const std::string& area) {
        Open(shirt);
        Settle();
        Tap("LogoButton");
        Tap(area);
    }
    static LogoManager2D& Editor() { return *LogoManager2D::Self(); }
    static ChosenLogo Logo(engine::Picture picture) {
        return {.texture = engine::MakeShared<engine::Texture>(std::move(picture))};
    }

    // In pixels; empty for what does not show.
    engine::Box Find(const std::string& target) {
        const auto visible = engine::FindVisible(machine.interface);
        std::string reason;
        const engine::Seen* seen = engine::FindTarget(visible, target, reason);
        if (!seen) return {};
        const glm::vec2 corner = machine.interface.ToPixels({seen->box.x, seen->box.y});
        const float scale = machine.interface.Scale();
        return {corner.x, corner.y, seen->box.width * scale, seen->box.height * scale};
    }
    bool Shows(const std::string& target) { return !Find(target).IsEmpty(); }
    void Send(Input::Kind kind, glm::vec2 position) {
        machine.interface.GetInput().Add({.kind = kind, .position = position});
        machine.Step();
    }
    void Drag(const std::string& target, glm::vec2 way) {
        ASSERT_TRUE(Shows(target)) << target;
        const glm::vec2 from = Find(target).Centre();
        Send(Input::Kind::PointerDown, from);
        Send(Input::Kind::PointerMove, from + way);
        Send(Input::Kind::PointerUp, from + way);
        Settle();
    }
    void Tap(const std::string& target) { Drag(target, {0, 0}); }
    void Answer(bool yes) {
        Settle();
        ModalManager* asking = ModalManager::Asking();
        ASSERT_TRUE(asking);
        yes ? asking->OnConfirmPressed() : asking->OnCancelPressed();
        Settle();
    }
};

}  // namespace ostrel
