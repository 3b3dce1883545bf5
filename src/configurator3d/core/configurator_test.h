#pragma once
// The 3D configurator with small products of its own, on the central manager of a test.
#include <gmock/gmock.h>

#include <thread>

#include "central/manager/manager_test.h"
#include "configurator3d/core/configurator_stage.h"
#include "configurator3d/core/custom_configurator_manager.h"
#include "configurator3d/core/custom_product_behaviour.h"
#include "configurator3d/core/logo_manager.h"
#include "engine/core/files/bundle.h"
#include "engine/core/text/text.h"
#include "engine/gfx/codecs.h"
#include "foundation/configuration/build_settings.h"
#include "foundation/dialogs/modal_manager.h"
#include "foundation/foundation_panels.h"
#include "foundation/test_texts.h"
#include "refdata/colors/color_manager.h"
#include "refdata/lettering/font_manager.h"
#include "refdata/lettering/text_texture_manager.h"
#include "refdata/products3d/custom_metadata_manager.h"
#include "startup/content/bundle_names.h"
#include "startup/content/connection.h"

namespace ostrel {

struct ConfiguratorTest : ManagerTest {
    using Type = CustomProductType;
    using Product = std::shared_ptr<CustomMetadata>;

    AskedTexts texts;
    std::map<std::string, std::string> pages;  // bundles by name
    std::shared_ptr<CustomProductsCatalog> range = std::make_shared<CustomProductsCatalog>();
    AssetBundleManager* bundles = nullptr;
    ModalManager* dialogs = nullptr;
    CustomConfiguratorManager* configurator = nullptr;
    LogoManager* logos = nullptr;

    ConfiguratorTest() {
        BuildSettings::Self().ContentServer = "http://content";
        Connection::Reset();
        machine.http.SetService([this](const engine::HttpRequest& request) {
            for (const auto& [name, bytes] : pages)
                if (request.address.find("/" + name + ".bundle") != std::string::npos)
                    return engine::HttpReply::Answer(200, bytes);
            return engine::HttpReply::Answer(404, "");
        });
        RegisterFoundationPanels();
        engine::Object& scene = machine.scene;
        dialogs = ModalManager::Create(scene);
        bundles = scene.AddChild("Bundles")->Add<AssetBundleManager>();
        scene.AddChild("Colors")->Add<ColorManager>();
        scene.AddChild("Fonts")->Add<FontManager>();
        scene.AddChild("Lettering")->Add<TextTextureManager>();
        auto* catalog = scene.AddChild("Range")->Add<CustomMetadataManager>();
        configurator = AddConfigurator(scene);
        logos = LogoManager::Self();

        Add("S1", "Alfa", Type::SHIRT);
        Add("S2", "Beta", Type::SHIRT);
        Add("H1", "Gamma", Type::SHORTS);
        Add("K1", "Delta", Type::SOCKS)->productGender = OstrelGender::ANY;
        catalog->CompileDictionaries(range);
        AssetBundleManifestManager::OstrelAssetBundleManifest manifest{"", "m1", {}};
        for (const auto& product : range->customProducts)
            manifest.Entries.push_back({BundleNames::GetCustomProductBundleNameAndExtension(*product->metadata), "h1"});
        bundles->ABManifestManager().CompareLocalABManifestWithRemote(manifest);
        for (const auto& entry : manifest.Entries) bundles->ABManifestManager().SetABDownloaded(entry.Name, true);
    }

    // Two colour areas, a front and a back for patches, a plain template and one of two colours.
    Product Add(const std::string& id, const std::string& name, Type type) {
        const auto product = std::make_shared<CustomMetadata>();
        product->productID = id;
        product->productName = product->productDisplayName = name;
        product->productType = type;
        product->sportID = OstrelSport::FOOTBALL;
        product->maxLogos = 4;
        product->cartamodelloSizeMM = {1000, 1000};
        product->productDisplayOrder = static_cast<int>(range->customProducts.size());
        for (const char* area : {"Body", "Collar"}) {
            const auto meta = std::make_shared<CustomMetadata_AreaColore>();
            meta->Name = area;
            meta->IsConfigurable = true;
            meta->DefaultColorID = "01";
            meta->ColorPaletteID = "05";
            product->AreeColore.push_back(meta);
        }
        for (const char* area : {"Front", "Back"}) {
            const auto meta = std::make_shared<CustomMetadata_AreaPatch>();
            meta->Name = area;
            meta->Position = {0.25f, 0.5f};
            meta->Size = {0.1f, 0.1f};
            meta->SizeMM = {100, 100};
            meta->NumberOfSupportedPatches = 2;
            product->AreePatch.push_back(meta);
        }
        product->Templates.push_back(std::make_shared<CustomMetadata_Template>("SOLID"));
        AddTemplate(*product, "STRIPE", Enums::TemplateCategory::FOOTBALL);
        product->defaultTemplateID = "SOLID";
        const auto entry = std::make_shared<CustomProductCatalogEntry>();
        entry->metadata = product;
        range->customProducts.push_back(entry);
        Serve(*product);
        return product;
    }
    static void AddTemplate(CustomMetadata& product, const std::string& id, Enums::TemplateCategory category) {
        const auto meta = std::make_shared<CustomMetadata_Template>(id);
        meta->NumberOfColors = 2;
        meta->DefaultColors = {"02", "09"};
        meta->Category = category;
        meta->TemplateCenterPositionInIllustrator = {0.5f, 0.5f};
        meta->TemplateSizeInIllustrator = {1, 1};
        product.Templates.push_back(meta);
    }
    void Serve(const CustomMetadata& product) {
        engine::Model model;
        for (const char* area : {"BODY", "COLLAR"}) {
            engine::ModelNode node;
            node.name = engine::ToUpper(product.productName) + "_" + area;
            node.mesh =
                engine::MakeShared<engine::Mesh>(std::vector<engine::MeshVertex>{{{0, 0, 0}}, {{1, 0, 0}}, {{0, 1, 0}}},
                                                 engine::MeshTriangles{{0, 1, 2}, {{0, 3}}});
            model.nodes.push_back(node);
        }
        std::vector<engine::BundlePart> parts{
            {{product.productID + "_PREFAB.prefab", "model", "", "model.glb"}, engine::WriteGlb(model)}};
        for (const char* name : {"_SEAMS.png", "_STRIPE_RGBA.png", "_CHEVRON_RGBA.png"})
            parts.push_back({{product.productID + name, "texture", "", name}, engine::EncodePng({2, 2})});
        const std::string name = engine::ToLower(product.productName);
        pages[name] = engine::WriteBundle("products3d/football/" + name + ".bundle", parts);
    }

    CustomMetadataPtr Find(const std::string& id) { return CustomMetadataManager::Self()->GetCustomLiveMetadata(id); }
    std::string UrlOf(const std::string& id) { return bundles->Get3DProductAssetBundleURL(*Find(id)); }

    void Wait() {
        do {
            machine.Step();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        } while (bundles->IsBusy());
        machine.Step();
    }
    bool Open(const std::string& id) {
        std::optional<bool> answer;
        configurator->CreateNewCustomFromProduct(Find(id), [&](bool isOpen) { answer = isOpen; });
        Wait();
        return answer.value_or(false);
    }
    bool AddProduct(const std::string& id) {
        std::optional<bool> answer;
        configurator->AddNewProductToCurrentEditingCustom(Find(id), [&] { answer = true; }, [&] { answer = false; });
        Wait();
        return answer.value_or(false);
    }
    bool SaveIntoTeam() {
        const QuickDisk disk;
        configurator->SaveTempCustomToBundle(bundle);
        return !configurator->IsTempCustom();
    }
    void Answer(bool yes) {
        machine.Run(1);
        ModalManager* asking = ModalManager::Asking();
        ASSERT_TRUE(asking);
        yes ? asking->OnConfirmPressed() : asking->OnCancelPressed();
        machine.Run(0.5);
        Wait();
    }

    const SavedataCustom& Record() const { return *configurator->CurrentEditingCustom(); }
    std::string ColorOf(const std::string& area) const {
        return Record().GetAreaColore(Type::SHIRT, area)->GetColorID();
    }
    engine::Colour Shown(const std::string& area) const {
        const auto& areas = configurator->GetCurrentCustomProductBehaviour(Type::SHIRT)->areeColoreData;
        return std::ranges::find(areas, area, &CustomProductBehaviour::AreaColoreData::areaColoreName)->areaColor;
    }
    static engine::Colour Colour(const std::string& id) { return ColorManager::Self()->GetCustomColorByID(id).color; }
    std::shared_ptr<CustomPatchInfo> AddLogo(const std::string& area, const std::string& fileName,
                                             glm::vec2 sizeCM = {4, 2}) {
        const auto patch = std::make_shared<CustomPatchInfo>();
        patch->AreaName = area;
        patch->ProductType = configurator->GetCurrentVisualizedProductType();
        patch->LogoFileName = fileName;
        patch->SetLogoWidthCM(sizeCM.x);
        patch->SetLogoHeightCM(sizeCM.y);
        configurator->AddNewPatch(patch, fileName);
        return patch;
    }
};

}  // namespace ostrel
