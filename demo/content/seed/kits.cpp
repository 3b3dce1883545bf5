#include "demo/content/seed/draft.h"
#include "engine/core/files/digest.h"
#include "engine/core/random.h"
#include "engine/core/records/json.h"

namespace ostrel::content {
namespace {

using Patch = Enums::PatchTypeEnum;
using Processing = Enums::PatchProcessingTypeEnum;

// The laboratory hands out codes when it approves.
bool HasCodes(WorkflowStatus status) {
    return int(status) >= int(WorkflowStatus::LAB_APPROVED) && status != WorkflowStatus::ARCHIVED;
}

// What the editor keeps for an area with a picture on it: the picture fills the area's view.
void Place(UniformAreaSaveData& area, Patch type, const std::string& picture) {
    area.logoType = type;
    area.logoFileName = picture;
    area.logoPosition = {0, 0, 10};
    area.logoScale = {6, 6, 6};
    area.logoRotation = {1, 0, 0, 0};
}

void Specify(UniformAreaSaveData& area, const std::string& patchID, const SeedRow& row) {
    PatchInfoSavedata& patch = *area.patchProcessingData;
    patch.patchID = patchID;
    patch.areaName = area.areaName;
    patch.logoFilename = area.logoFileName;
    patch.patchApplicationType = Enums::PatchApplicationTypeEnum::StampaACaldo;
    patch.size = Enums::PatchSize::TagliaUnica;
    if (area.logoType == Patch::logo) {
        patch.patchProcessingType = Processing::Transfer;
        patch.dimension = Enums::PatchDimension::Medium;
        patch.SKU = "PT-TR-M";
        patch.widthTagliaUnica = "8.0";
        patch.heightTagliaUnica = "8.0";
        patch.usedColors = {{"09", engine::Colour{0, 0, 0, 1}, "000000", "0,0,0"}};
        patch.vectorFileName = area.vectorFileName;
        patch.originalVectorFileName = area.originalVectorFileName;
        patch.generatedFromVectorFile = area.originFromVector;
        patch.generatedFromLogoLibrary = area.originFromLogoLibrary;
        patch.logoLibraryID = row.with.at("logo");
    } else {
        const bool isName = area.logoType == Patch::text;
        patch.patchProcessingType = isName ? Processing::Name : Processing::Number;
        patch.SKU = isName ? "PT-NAME" : "PT-NUM";
        patch.heightTagliaUnica = isName ? "7.0" : "25.0";
        patch.fontID = area.fontId;
        patch.fontColorID = area.fontColorId;
    }
    if (HasCodes(row.status))
        patch.personalizationCodeJRTU = "LG-" + std::to_string(1000 + (row.code == 8 ? 1 : 100 + row.code * 3));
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
    const std::string name = row.Has("name") ? files.Add(DrawText("ROSSI")) : "";
    const std::string number = row.Has("number") ? files.Add(DrawText("10")) : "";
    bool hasName = false, hasNumber = false;
    for (const std::string& sku : row.products) {
        const std::string known = sku == "AR-00" ? "AR-01" : sku;  // replaced since
        const auto variant = stock.getFullVariantWithSKU(known);
        if (!variant) throw std::runtime_error("there is no product " + sku);
        auto uniform = std::make_shared<SavedataUniform>(*variant);
        uniform->ID = engine::NewGuid(random);
        uniform->SKU = sku;
        uniform->orderInSubkit = int(target.uniforms.size());
        if (!row.Has("no-pictures")) {
            uniform->ScreenshotFrontFileName = files.Add(stock.ReadPicture(variant->variantImageFront));
            if (!variant->variantImageBack.empty())
                uniform->ScreenshotBackFileName = files.Add(stock.ReadPicture(variant->variantImageBack));
        }
        const auto kinds = stock.getAreasFromSKU(known);
        bool hasLogo = logo.empty();
        for (size_t i = 0; i < kinds.size(); ++i) {
            UniformAreaSaveData& area = *uniform->areas[i];
            const std::string& kind = kinds[i].AreaType;
            if (!hasLogo && kind == "L") {
                hasLogo = true;
                Place(area, Patch::logo, logo);
                area.originFromVector = area.originFromLogoLibrary = true;
                area.vectorFileName = drawing;
                const Stock::Logo& seed = stock.GetLogo(row.Number("logo"));
                area.originalVectorFileName = seed.name + "." + seed.extension;
            } else if (!name.empty() && !hasName && kind == "T") {
                hasName = true;
                Place(area, Patch::text, name);
            } else if (!number.empty() && !hasNumber && kind == "N" && area.areaName.starts_with("BACK")) {
                hasNumber = true;
                Place(area, Patch::numbers, number);
            } else {
                continue;
            }
            if (area.logoType != Patch::logo) {
                area.fontId = 4;
                area.fontColorId = "01";
            }
            if (row.Has("patches"))
                Specify(area, std::to_string(row.code) + "-" + engine::MemberName(area.logoType), row);
        }
        if (row.Has("removed-area") && sku == "AR-00") {
            auto removed = engine::json::CopyShared(*uniform->areas[0]);
            removed->areaName = "FRONT_OLD";
            uniform->areas.push_back(removed);
        }
        target.uniforms.push_back(uniform);
    }
    kit->PopulateInfoFromVariant();
    if (row.Has("submitted")) kit->SetPatchInfosOnSubmit(WhatWasSubmitted(*kit));
    if (row.Has("club")) {
        kit->CSTargetClubInfo = std::make_shared<InfoClubZaruvev>();
        kit->CSTargetClubInfo->club_id = row.with.at("club");
    }
    return kit;
}

}  // namespace ostrel::content
