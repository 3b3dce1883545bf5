#include "clubshop/rules/publishing/publish_payload.h"

#include <ranges>

#include "clubshop/rules/rights.h"
#include "clubshop/rules/workflow_kinds.h"
#include "engine/core/files/digest.h"
#include "engine/core/log.h"
#include "foundation/text_catalog.h"
#include "foundation/utilities/ostrel_utilities.h"
#include "savedata/kit/forbidden_areas.h"
#include "savedata/kit/savedata_kit.h"
#include "savedata/optional_text.h"

namespace ostrel {

namespace {

PublishPatchPayload PatchToPublish(const UniformAreaSaveData& area, const PublicationSources& sources) {
    const PatchInfoSavedata& record = *area.patchProcessingData;
    const auto clean = [](const std::optional<std::string>& code) {
        return OstrelUtilities::RemoveWhitespaceAndTruncateBeforeLineSeparator(OrEmpty(code));
    };
    const std::optional<int> place = sources.findPatch(area);
    PublishPatchPayload patch{.patch_id = place ? std::to_string(*place) : OrEmpty(record.patchID),
                              .sku = OrEmpty(record.SKU),
                              .optional = record.patchOptional == Enums::PatchOptional::Yes};
    if (patch.patch_id.empty()) engine::LogError("ERROR IN SETTING PATCH ID. ABORT?");
    if (record.size == Enums::PatchSize::JuniorAndSenior) {
        patch.personalization_code_jr = clean(record.personalizationCodeJRTU);
        patch.personalization_code_tu_sr = clean(record.personalizationCodeSR);
    } else if (record.size == Enums::PatchSize::None || record.size == Enums::PatchSize::TagliaUnica) {
        patch.personalization_code_tu_sr = clean(record.personalizationCodeJRTU);
    }
    return patch;
}

PublishUniformPayload ProductToPublish(const SavedataKit& kit, const SavedataUniform& uniform,
                                       const PublicationSources& sources) {
    PublishUniformPayload product{
        uniform.ID,       uniform.SKU, uniform.UserDefinedName, uniform.FinalPublishPrice, uniform.FinalPublishPriceJR,
        uniform.HasJunior};
    const std::string folder = sources.syncEndpoint + "LabFlowGetImage/" + kit.ID + "/";
    if (!uniform.ScreenshotFrontFileName.empty())
        product.images.push_back({folder + uniform.ScreenshotFrontFileName, "front"});
    if (!uniform.ScreenshotBackFileName.empty())
        product.images.push_back({folder + uniform.ScreenshotBackFileName, "back"});
    for (const auto& area : StandingPatches(kit, uniform)) product.patches.push_back(PatchToPublish(*area, sources));
    return product;
}

PublishSubkitPayload SectionToPublish(const SavedataKit& kit, const SavedataSubKit& subkit,
                                      const PublicationSources& sources) {
    PublishSubkitPayload section{subkit.ID, subkit.GetCSSubkitCategoryID(), subkit.subkitName};
    if (subkit.GetCSSubkitCategory() == Enums::SubkitCategory::KIT) {
        section.kit_price = subkit.GetFinalPublishPrice();
        section.kit_price_jr = subkit.GetFinalPublishPriceJR();
        section.kit_has_jr = subkit.GetHasJunior();
    }
    for (const auto& uniform : subkit.uniforms) section.products.push_back(ProductToPublish(kit, *uniform, sources));
    for (const auto& reference : subkit.uniformReferences) {
        const auto uniform = kit.GetUniformByID(reference->ID);
        if (!uniform) continue;
        PublishUniformPayload& copy = section.products.emplace_back(ProductToPublish(kit, *uniform, sources));
        copy.price = reference->FinalPublishPrice;
        copy.price_jr = reference->FinalPublishPriceJR;
    }
    return section;
}

PublishSubkitPayload& LastTopUpSection(std::vector<PublishSubkitPayload>& sections) {
    const std::string topUp = SavedataSubKit::GetCSSubkitCategoryID(Enums::SubkitCategory::KIT_TOPUP);
    const auto found = std::ranges::find(sections.rbegin(), sections.rend(), topUp, &PublishSubkitPayload::category);
    if (found != sections.rend()) return *found;
    sections.push_back({engine::NewGuid(), topUp, TextOf("SUBKIT_CATEGORY_KIT_TOPUP")});
    return sections.back();
}

// It was taken back and published anew: an order of its own, which the revision does not replace.
bool StaysOnSale(const SavedataKit* original, const SavedataKit& revision) {
    return original && IsOnSale(original->WFStatus) && ClubShopRights::WasTakenBack(*original, revision);
}

// A revision that only waited for its patches was never sold: what it should have replaced still is.
std::string FindReplaced(const SavedataKit& revision) {
    const RevisionData& line = *revision.RevisionData;
    if (revision.CSTargetClubInfo)
        for (const auto& original : std::views::reverse(line.RevisionHistory))
            for (const ClubBrochureInfo& listed : revision.CSTargetClubInfo->brochure)
                if (listed.id == original->ID && listed.status == 1) return listed.id;
    return line.ParentID;
}

}  // namespace

std::set<std::string> GetProductsSoldAlone(const SavedataKit& kit) {
    using enum Enums::SubkitCategory;
    std::set<std::string> products;
    for (const auto& subkit : kit.GetAllSubkits()) {
        const auto category = subkit->GetCSSubkitCategory();
        if (category != KIT_TOPUP && category != MERCHANDISE && category != OTHER) continue;
        for (const std::string& id : subkit->GetAllUniqueUniformIDs()) products.insert(id);
    }
    return products;
}

PublishKitPayload KitToPublishKitPayload(const SavedataKit& kit, const std::string& clubID,
                                         const PublicationSources& sources) {
    PublishKitPayload payload{.brochure_id = kit.ID,
                              .club_id = clubID,
                              .brochure_code = kit.GetFormattedCode(),
                              .brochure_name = kit.kitName};
    if (kit.IsRevision()) {
        if (!StaysOnSale(sources.original, kit)) payload.parent_id = FindReplaced(kit);
        payload.version = kit.RevisionData->RevisionNumber;
    }
    for (const auto& subkit : kit.GetAllSubkits()) {
        if (subkit->GetTotalUniformCount() > 0)
            payload.data.push_back(SectionToPublish(kit, *subkit, sources));
        else
            engine::Log("Skip empty subkit " + subkit->subkitName + " - " + subkit->GetCSSubkitCategoryID());
    }

    std::set<std::string> soldAlone = GetProductsSoldAlone(kit);
    for (const auto& subkit : kit.GetAllSubkits()) {
        if (subkit->GetCSSubkitCategory() != Enums::SubkitCategory::KIT) continue;
        for (const std::string& id : subkit->GetAllUniqueUniformIDs())
            if (const auto uniform = kit.GetUniformByID(id); uniform && soldAlone.insert(id).second)
                LastTopUpSection(payload.data).products.push_back(ProductToPublish(kit, *uniform, sources));
    }
    return payload;
}

}  // namespace ostrel
