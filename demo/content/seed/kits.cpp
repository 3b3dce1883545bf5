#include "configurator2d/artwork/composing.h"
#include "configurator2d/artwork/product_areas.h"
#include "demo/content/seed/draft.h"
#include "demo/server/prices.h"
#include "engine/core/files/digest.h"
#include "engine/core/random.h"
#include "engine/core/records/json.h"
#include "engine/gfx/codecs.h"

namespace ostrel::content {
namespace {

using Patch = Enums::PatchTypeEnum;
using Processing = Enums::PatchProcessingTypeEnum;

// The laboratory hands out codes when it approves.
bool HasCodes(WorkflowStatus status) {
    return int(status) >= int(WorkflowStatus::LAB_APPROVED) && status != WorkflowStatus::ARCHIVED;
}

// What the editor keeps for an area with something on it.
void Place(UniformAreaSaveData& area, Patch type, const LayerPose& pose) {
    area.logoType = type;
    area.logoPosition = pose.position;
    area.logoScale = pose.scale;
    area.logoRotation = {1, 0, 0, 0};
}

void AddPictures(SavedataUniform& uniform, const Ostrel2D::Model::FullVariant& variant, Stock& stock,
                 SeedFiles& files) {
    const LayerStock layers{[&](const std::string& name) { return files.All().at(name); },
                            [&](int id) { return stock.GetFont(id); },
                            [&](const std::string& number) { return stock.GetColour(number); }};
    SavedataUniform copy = engine::json::Copy(uniform);  // areas that the catalogue has dropped stay in the save
    const auto areas = BuildAreas(copy, stock.getAreasFromSKU(variant.variantSKU), {}, layers);
    const auto compose = [&](const std::string& name, FaceEnum face) {
        const std::string plain = stock.ReadPicture(name);
        if (LayersInOrder(areas, face).empty()) return files.Add(plain);
        const engine::Picture product = engine::DecodePicture(plain).value();
        return files.Add(engine::EncodePng(ComposeSide(product, areas, face, product.Width())));
    };
    uniform.ScreenshotFrontFileName = compose(variant.variantImageFront, FaceEnum::front);
    if (!variant.variantImageBack.empty())
        uniform.ScreenshotBackFileName = compose(variant.variantImageBack, FaceEnum::back);
}

// What the 2D editor writes when a logo of the library is placed.
void NoteOrigin(UniformAreaSaveData& area, const std::string& logoLibraryID) {
    PatchInfoSavedata& patch = *area.patchProcessingData;
    patch.logoFilename = area.logoFileName;
    patch.vectorFileName = area.vectorFileName;
    patch.originalVectorFileName = area.originalVectorFileName;
    patch.generatedFromVectorFile = area.originFromVector;
    patch.generatedFromLogoLibrary = area.originFromLogoLibrary;
    patch.logoLibraryID = logoLibraryID;
}

void Specify(UniformAreaSaveData& area, const std::string& patchID, const SeedRow& row) {
    PatchInfoSavedata& patch = *area.patchProcessingData;
    patch.patchID = patchID;
    patch.areaName = area.areaName;
    patch.logoFilename = area.logoFileName;
    patch.patchApplicationType = Enums::PatchApplicationTypeEnum::StampaACaldo;
    if (row.workflow == Enums::CSPatchWorkflow::CSLAB) patch.quantity = 50;
    if (area.logoType == Patch::logo) {
        patch.patchProcessingType = Processing::Transfer;
        patch.dimension = Enums::PatchDimension::Medium;
        patch.SKU = "PT-TR-M";
        patch.size = Enums::PatchSize::TagliaUnica;
        patch.widthTagliaUnica = patch.heightTagliaUnica = "6.0";  // the most that socks take
        patch.usedColors = {{"09", engine::Colour{0, 0, 0, 1}, "000000", "0,0,0"}};
    } else {
        const bool isName = area.logoType == Patch::text;
        patch.patchProcessingType = isName ? Processing::Name : Processing::Number;
        patch.SKU = isName ? "PT-NAME" : "PT-NUM";
        patch.heightTagliaUnica = isName ? "7.0" : "25.0";
        patch.patchOptional = Enums::PatchOptional::No;
        patch.fontID = area.fontId;
        patch.fontColorID = area.fontColorId;
    }
    if (HasCodes(row.status) || row.Has("codes"))
        patch.personalizationCodeJRTU = "LG-" + std::to_string(1000 + (row.code == 8 ? 1 : 100 + row.code * 3));
}

// What a kit is given on its way: prices and a recipient when it is submitted, final prices when it is published.
void AddPrices(SavedataKit& kit, const SeedRow& row) {
    const bool inPounds = row.team == "F" || row.team == "G";
    const bool isOnSale = row.status >= WorkflowStatus::PUBLISHED && row.status <= WorkflowStatus::VISIBLE_IN_CLUBSHOP;
    kit.CSCurrency = inPounds ? "GBP" : "EUR";
    for (const auto& subkit : kit.SubKits) {
        for (const auto& uniform : subkit->uniforms) {
            float total = uniform->Price = float(server::Prices::PriceOf(uniform->SKU, inPounds));
            for (const auto& area : uniform->areas) {
                PatchInfoSavedata& patch = *area->patchProcessingData;
                total += patch.price = float(server::Prices::PriceOf(patch.SKU.value_or(""), inPounds));
            }
            if (!isOnSale) continue;
            uniform->FinalPublishPrice = std::floor(total);
            subkit->SetFinalPublishPrice(subkit->GetFinalPublishPrice() + std::floor(total) - 1);
        }
    }
    if (row.workflow != Enums::CSPatchWorkflow::FORNITURA) return;
    kit.RecipientBPID = "BP11";
    kit.RecipientCompanyName = "AC Lupi";
}

// Its first product is also sold to the fans.
void AddMerchandise(SavedataKit& kit, engine::Random& random) {
    auto subkit = std::make_shared<SavedataSubKit>();
    subkit->ID = engine::NewGuid(random);
    subkit->subkitName = "Tifosi";
    subkit->SetCSSubkitCategory(Enums::SubkitCategory::MERCHANDISE);
    subkit->uniformReferences.push_back(std::make_shared<SavedataUniformRef>(kit.GetAllUniforms().at(0)->ID));
    subkit->uniformReferences[0]->orderInSubkit = 0;
    kit.SubKits.push_back(subkit);
}

std::shared_ptr<SerializedKitPatchData> WhatWasSubmitted(const SavedataKit& kit) {
    auto submitted = std::make_shared<SerializedKitPatchData>();
    std::map<std::string, std::shared_ptr<SerializedCSPatchData>> patches;
    for (const auto& uniform : kit.GetAllUniforms()) {
        for (const auto& area : uniform->areas) {
            const std::string id = area->patchProcessingData->patchID.value_or("");
            if (id.empty()) continue;
            auto& patch = patches[id];
            if (!patch) {
                patch = std::make_shared<SerializedCSPatchData>();
                patch->patchInfo = engine::json::CopyShared(*area->patchProcessingData);
                patch->areaLogoType = area->logoType;
                submitted->allSerializedCSPatchData.push_back(patch);
            }
            patch->uniformAreaPairings.push_back({uniform->ID, {area->areaName}});
        }
    }
    return submitted;
}

}  // namespace

std::shared_ptr<SavedataKit> MakeKit(const SeedRow& row, Stock& stock, SeedFiles& files) {
    engine::Random random(uint64_t(row.code) * 1000);
    auto kit = std::make_shared<SavedataKit>();
    kit->kitName = row.name;
    kit->sport = row.team == "C" ? OstrelSport::RUGBY_2D : OstrelSport::SOCCER_2D;
    kit->CSPatchWorkflow = row.workflow;
    kit->defaultSubkit->ID = engine::NewGuid(random);
    auto subkit = std::make_shared<SavedataSubKit>();
    subkit->ID = engine::NewGuid(random);
    subkit->subkitName = "Gara";
    subkit->SetCSSubkitCategory(Enums::SubkitCategory::KIT);
    auto& target = row.Has("loose") ? *kit->defaultSubkit : *subkit;
    if (!row.Has("loose")) kit->SubKits.push_back(subkit);

    std::string logo, drawing;
    if (row.Has("logo")) {
        const Stock::Logo& seed = stock.GetLogo(row.Number("logo"));
        logo = files.Add(seed.picture);
        // A later version of the drawing lies in the logo library.
        drawing = files.Add(seed.drawing + (row.Has("outdated-vector") ? "\n% first version\n" : ""), seed.extension);
    }
    bool needsName = row.Has("name"), needsNumber = row.Has("number");
    for (const std::string& sku : row.products) {
        const std::string known = sku == "AR-00" ? "AR-01" : sku;  // replaced since
        const auto variant = stock.getFullVariantWithSKU(known);
        if (!variant) throw std::runtime_error("there is no product " + sku);
        auto uniform = std::make_shared<SavedataUniform>(*variant);
        uniform->ID = engine::NewGuid(random);
        uniform->SKU = sku;
        uniform->orderInSubkit = int(target.uniforms.size());
        const auto kinds = stock.getAreasFromSKU(known);
        bool hasLogo = logo.empty();
        for (size_t i = 0; i < kinds.size(); ++i) {
            UniformAreaSaveData& area = *uniform->areas[i];
            const std::string& kind = kinds[i].AreaType;
            const float aspect = AspectOf(kinds[i].AreaSizeVector());
            if (!hasLogo && kind == "L") {
                hasLogo = true;
                const Stock::Logo& seed = stock.GetLogo(row.Number("logo"));
                Place(area, Patch::logo, Zoomed(FittedLogo(seed.widthByHeight, aspect), 0.6f));
                area.logoFileName = logo;
                area.originFromVector = area.originFromLogoLibrary = true;
                area.vectorFileName = drawing;
                area.originalVectorFileName = seed.name + "." + seed.extension;
                NoteOrigin(area, row.with.at("logo"));
            } else if (needsName && kind == "T") {
                needsName = false;
                Place(area, Patch::text, FittedText(aspect));
            } else if (needsNumber && kind == "N" && area.areaName.starts_with("BACK")) {
                needsNumber = false;
                Place(area, Patch::numbers, FittedText(aspect));
            } else {
                continue;
            }
            if (area.logoType != Patch::logo) {
                area.fontId = 4;
                area.fontColorId = variant->variantColor1Code == "01" ? "09" : "01";  // not white on white
            }
            if (row.Has("patches"))
                Specify(area, std::to_string(row.code) + "-" + engine::MemberName(area.logoType), row);
        }
        if (row.Has("removed-area") && sku == "BR-01") {
            auto removed = engine::json::CopyShared(*uniform->areas[0]);
            removed->areaName = "FRONT_OLD";
            uniform->areas.push_back(removed);
        }
        if (!row.Has("no-pictures")) AddPictures(*uniform, *variant, stock, files);
        target.uniforms.push_back(uniform);
    }
    kit->PopulateInfoFromVariant();
    if (row.Has("fans")) AddMerchandise(*kit, random);
    if (row.Has("submitted")) {
        AddPrices(*kit, row);
        kit->SetPatchInfosOnSubmit(WhatWasSubmitted(*kit));
    }
    if (row.Has("club")) {
        kit->CSTargetClubInfo = std::make_shared<InfoClubZaruvev>();
        kit->CSTargetClubInfo->club_id = row.with.at("club");
    }
    return kit;
}

}  // namespace ostrel::content
