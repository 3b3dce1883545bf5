#include "savedata/custom/custom_descriptions.h"

#include "refdata/tables/database_dictionaries_helper.h"
#include "savedata/custom/savedata_custom.h"

namespace ostrel {

namespace {

constexpr int kNotFound = 400;

CustomProductType PlaceOf(const SavedataCustom& custom, const std::string& productID) {
    for (const auto type : {CustomProductType::SOCKS, CustomProductType::SHORTS, CustomProductType::SHIRT})
        if (custom.GetProductID(type) == productID) return type;
    return CustomProductType::NONE;
}

}  // namespace

PromisePtr CustomDescriptions::GetCustomMetadata(const Custom& custom, const std::string& productID,
                                                 std::function<void(CustomMetadataPtr)> onComplete) {
    return Promise::Create([custom, productID, onComplete](const PromisePtr& step) {
        const auto version = custom->GetProductVersioningData(PlaceOf(*custom, productID));
        auto* archive = IArchivedMetadata::Find();
        if (!version || !archive) return step->Reject(kNotFound);
        const auto onFound = [step, onComplete](const CustomMetadataPtr& metadata) {
            if (onComplete) onComplete(metadata);
            step->Fulfill();
        };
        const auto onFail = [step] { step->Reject(kNotFound); };
        archive->GetArchivedCustomMetadata(custom, productID, version->CustomCatalogBundleHash(), onFound, onFail);
    });
}

PromisePtr CustomDescriptions::GetAllProductsMetadataInBundle(const std::vector<Custom>& customs,
                                                              std::function<void(const ByProductID&)> onComplete,
                                                              std::function<void(const PromiseError&)> onError) {
    const auto found = std::make_shared<ByProductID>();
    PromisePtr last = Promise::AlwaysFulfill();
    for (const Custom& custom : customs)
        for (const auto type : kCustomProducts) {
            if (!custom->HasProduct(type)) continue;
            const std::string id = custom->GetProductID(type);
            const auto add = [found, id](const CustomMetadataPtr& metadata) { found->emplace(id, metadata); };
            last = last->Next(GetCustomMetadata(custom, id, add));
        }
    last->CatchAll(std::move(onError))->Execute([found, onComplete] { onComplete(*found); });
    return last;
}

CustomProductTechnicalInfoMetadata CustomDescriptions::GetProductTechnicalInfoTextData(const ICustom& custom,
                                                                                       CustomProductType productType) {
    const std::string id = custom.GetProductID(productType);
    if (custom.GetSaveDataVersion() > 1) {
        auto* products = CustomMetadataManager::Self();
        const CustomMetadataPtr product = products ? products->GetCustomLiveMetadata(id) : nullptr;
        return product ? product->GetProductTechnicalInfoData() : CustomProductTechnicalInfoMetadata();
    }
    const OstrelProductDescriptor* row = DatabaseDictionariesHelper::GetProductDescriptorFromID(id);
    if (!row) return {};
    return {row->FittingText, row->MaterialText, row->FabricText, row->NeckText, row->SizeText, row->NameText};
}

}  // namespace ostrel
