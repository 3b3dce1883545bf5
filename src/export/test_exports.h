#pragma once
// A shop with a decorated kit and a design, and services that do what the test says. Texts are their keys.
#include <gmock/gmock.h>

#include <ranges>

#include "export/payload/ostrel_pdf.h"
#include "foundation/texts/catalog_manager.h"
#include "logos/library/test_logos.h"
#include "prices/price_manager.h"
#include "refdata/lettering/font_manager.h"
#include "refdata/lookups.h"
#include "refdata/products3d/custom_metadata_manager.h"
#include "refdata/tables/database_dictionaries_helper.h"
#include "savedata/custom/custom_descriptions.h"

namespace ostrel {

struct OneShirtCatalogue : IVariantDatabase {
    std::optional<Ostrel2D::Model::FullVariant> getFullVariantWithSKU(const std::string& sku) override {
        if (sku != "AR-01") return std::nullopt;
        return Ostrel2D::Model::FullVariant{.variantNameEN = "Aria shirt",
                                            .variantDescriptionEN = "For matches",
                                            .variantCategoryName = "T-SHIRT",
                                            .variantLegacyCategory = "GARA"};
    }
    std::vector<Ostrel2D::Model::VariantArea> getAreasFromSKU(const std::string&) override { return {}; }
};

// Has today's descriptions where a test gives no former one, and takes its time.
struct SlowArchive : IArchivedMetadata {
    bool fails = false;
    std::map<std::string, CustomMetadataPtr> former;
    void GetArchivedCustomMetadata(const std::shared_ptr<SavedataCustom>&, const std::string& productID,
                                   const std::string&, std::function<void(CustomMetadataPtr)> onSuccess,
                                   std::function<void()> onFail) override {
        engine::World::Current().GetTweens().Delay(1, [=, this] {
            if (fails) return onFail();
            const auto found = former.find(productID);
            onSuccess(found != former.end() ? found->second
                                            : CustomMetadataManager::Self()->GetCustomLiveMetadata(productID));
        });
    }
};

struct ExportsTest : LogosTest {
    using PatchType = Enums::PatchTypeEnum;

    QuickDisk disk;
    OneShirtCatalogue catalogue;
    SlowArchive archive;
    std::map<std::string, engine::HttpReply> replies = {
        {"/pdf", engine::HttpReply::Answer(200, "%PDF-1.6")},
        {"/zip", engine::HttpReply::Answer(200, "PK zip")},
        {"/themes", engine::HttpReply::Answer(200, R"({"Payload":{"Themes":[{"id":301,"name":"Dark"}]}})")},
        {"/prices", engine::HttpReply::Answer(200, "{}")},
        {"/date", engine::HttpReply::Answer(200, "2026-12-26")},
        {"ANDROID.json",
         engine::HttpReply::Answer(200, R"({"PROD":{"PACKAGE_VERSION":"1","UTILS_PATH":"http://host/date"}})")}};
    PlatformEnvironmentData services;
    std::shared_ptr<SavedataUniform> shirt = kit->defaultSubkit->uniforms[0];

    ExportsTest() {
        machine.http.SetService([this](const engine::HttpRequest& request) {
            for (const auto& [part, reply] : replies)
                if (engine::Contains(request.address, part)) return reply;
            return engine::HttpReply::Answer(404);
        });
        Connection::Self().PDFServiceURL = "http://host/pdf";
        Connection::Self().PDFThemesServiceURL = "http://host/themes";
        Connection::Self().exportLogoServiceURL = "http://host/zip";
        services.PRODUCT_PRICE_SERVICE_PATH_ABS_REL = "http://host/prices";
        services.MAX_PRODUCTS_SKU_IN_PRICE_REQUEST = 1;
        users->SetAPIConfig(services);
        users->GetCurrentUserData()->StoreName = "Demo/Sport";
        users->GetCurrentUserData()->CurrencyString = "EUR";
        machine.scene.AddChild("Fonts")->Add<FontManager>();
        machine.scene.AddChild("Prices")->Add<PriceManager>()->PopulateCurrencySimbolsDict();
        machine.scene.AddChild("Products")->Add<CustomMetadataManager>()->LoadMetaCatalogFromAssetInProject();
        DownloaderManager::Self()->DownloadDatabases = DatabaseDictionariesHelper::ReferenceTables();
        for (const CSVDatabase& table : DownloaderManager::Self()->DownloadDatabases) (void)table.FillFromShippedRows();
        CatalogManager::LoadCatalogLanguage(CatalogManager::LANGUAGE::en);
        DatabaseDictionariesHelper::Init();
        DecorateKit();
        DressDesign();
    }

    std::shared_ptr<SavedataUniform> AddProduct(SavedataSubKit& subkit, const std::string& sku, int order) {
        const auto product = subkit.uniforms.emplace_back(std::make_shared<SavedataUniform>());
        product->ID = product->SKU = sku;
        product->orderInSubkit = order;
        return product;
    }
    // Of the last request to that service.
    std::string Sent(const std::string& service) const {
        for (const auto& request : machine.http.Requests() | std::views::reverse)
            if (request.address.ends_with(service))
                return std::get<engine::HttpMultipart>(request.body).fields.at(0).second;
        return {};
    }

private:
    // A shirt with a crest and a number; a section with a bag that is no longer listed, and the shirt again.
    void DecorateKit() {
        kit->Code = 8;
        kit->CodeFormatted = "CL0000008";
        kit->kitInfo = "Seniors";
        kit->PDFNotes = "By May";
        kit->CSPatchWorkflow = Enums::CSPatchWorkflow::CSLAB;
        shirt->SKU = "AR-01";
        shirt->UserDefinedName = "Match shirt";
        shirt->Price = 24.9f;
        for (const char* file : {"FRONT.png", "crest.png"})
            PutInto(*kit, file, engine::EncodePng({8, 8, {200, 16, 46, 128}}));
        const auto crest = AddToKit("crest.png", "crest.pdf"), number = AddToKit("");
        crest->areaName = "FRONT_HEART";
        crest->areaPositionInScreenshot = {0.5f, 0.75f};
        PatchInfoSavedata& patch = *crest->patchProcessingData;
        patch.patchApplicationType = Enums::PatchApplicationTypeEnum(1);
        patch.patchProcessingType = Enums::PatchProcessingTypeEnum(1);
        patch.SKU = "PT-TR-S";
        patch.widthTagliaUnica = "6.0";
        patch.heightTagliaUnica = "6.5";
        patch.price = 2.5f;
        patch.usedColors = {{"09", engine::kBlack, "000000", "0,0,0"}};
        patch.patchOptional = Enums::PatchOptional::Yes;
        patch.personalizationCodeJRTU = "LG-1001";
        number->areaName = "BACK_NUM";
        number->logoType = PatchType::numbers;
        number->fontId = 3;  // its record has not heard of it yet
        number->fontColorId = "02";
        number->fontOutlineId = "77";  // not in the table
        number->patchProcessingData->SKU = "PT-NUM";
        number->patchProcessingData->price = 1.5f;

        kit->SubKits = {std::make_shared<SavedataSubKit>(), std::make_shared<SavedataSubKit>()};
        SavedataSubKit& match = *kit->SubKits[1];
        match.ID = "S";
        match.subkitName = "Match";
        match.CSInfo->SubkitCategory = Enums::SubkitCategory::KIT;
        AddProduct(match, "BAG", 1)->LegacyCategory = "BORSE";
        match.uniformReferences.emplace_back(std::make_shared<SavedataUniformRef>("U"))->orderInSubkit = 0;
    }

    // A shirt with a crest and an outlined number, and socks.
    void DressDesign() {
        bundle->Details = "First team";
        custom->savedataVersion = 2;
        custom->category = CustomCategory::GOALKEEPER;
        custom->numberByCategory = 2;
        custom->ShirtProductID = "SH101";
        custom->SocksProductID = "SK301";
        custom->ShirtAreaNames = {"FrontHeart", "BackNumber"};
        custom->ShirtAreaColoreNames = {"Body", "Gone"};
        custom->ShirtBodyColors = {"02", "01"};
        custom->ShirtHeroAreaNames = {"HERO_Bar"};
        custom->ShirtHeroColors = {"186 C"};
        custom->ShirtTemplateID = custom->SocksTemplateID = "STRIPE";
        custom->ShirtTemplateColors = {"12*", "186 C"};
        custom->SetupScreenshotFRONTSHIRT = "shirt.png";
        custom->SetupScreenshotBACKSHIRT = "lost.png";
        custom->SetupScreenshotFRONTCOMPLETE = "all.png";
        for (const char* file : {"shirt.png", "all.png", "logo_20240101101010.png"}) PutInto(*bundle, file, Png());
        const auto product = CustomMetadataManager::Self()->GetCustomLiveMetadata("SH101");
        custom->SetProductVersioningData(std::make_shared<CustomProductVersioningDataEntry>(*product, "", ""));

        const auto crest = AddToBundle("logo_20240101101010.png", "logo.pdf"), number = AddToBundle("");
        crest->AreaName = "FrontHeart";
        crest->LogoWidth = 8.04f;
        crest->LogoHeight = 6;
        crest->Colors = {{"12", {}, "E6FF00", "", true, false}, {"X", {}, "", "", false, false}};
        number->AreaName = "BackNumber";
        number->LogoType = PatchType::text;
        number->TextPatchType = Enums::PatchTextTypeEnum::Numbers;
        number->FontID = OstrelFontType::LIBEL;
        number->FontColorID = "09";
        number->HasOutline = true;
        number->OutlineColor = "01";
        crest->ProductType = number->ProductType = CustomProductType::SHIRT;
        CustomProductInfo& order = *custom->CustomFlowInfo->ProductInfos[0];
        order.ProductQuantity = CustomProductOrderQuantity::TIER2;
        order.AddExtraInfo(std::make_shared<CustomProductExtraInfo>(CustomProductExtraInfo{"AM-0757", true}));
    }
};

}  // namespace ostrel
