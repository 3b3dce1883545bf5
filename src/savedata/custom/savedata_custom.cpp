#include "savedata/custom/savedata_custom.h"

#include "engine/core/files/digest.h"
#include "engine/core/log.h"
#include "engine/core/records/json.h"
#include "foundation/configuration/app_config.h"
#include "foundation/text_catalog.h"
#include "savedata/custom/savedata_custom_fields.h"
#include "savedata/services.h"

JSON_INSTANTIATE_SHARED(ostrel::SavedataCustom)

namespace ostrel {

SavedataCustom::SavedataCustom()
    : customID(engine::NewGuid()), savedataVersion(AppConfig::Self().savedataVersion_custom) {}

// Other people's records may hold fewer colours than areas. Old ones rightly have colours without names.
void SavedataCustom::AfterRead() {
    if (IsOldVersion()) return;
    for (const CustomProductType type : kCustomProducts) {
        const ProductFields& fields = *FieldsOf(type);
        for (const NamesAndColors& lists : {fields.areas, fields.heroes})
            (this->*lists.colors).resize((this->*lists.names).size());
    }
}

const SavedataCustom::ProductFields* SavedataCustom::FieldsOf(CustomProductType productType) {
    using C = SavedataCustom;
    static const ProductFields shirt{CustomProductType::SHIRT,
                                     &C::ShirtProductID,
                                     &C::ShirtTemplateID,
                                     &C::ShirtTemplateColors,
                                     {&C::ShirtAreaColoreNames, &C::ShirtBodyColors},
                                     {&C::ShirtHeroAreaNames, &C::ShirtHeroColors},
                                     &C::ShirtAreaNames,
                                     true,
                                     {&C::SetupScreenshotFRONTSHIRT, &C::SetupScreenshotBACKSHIRT,
                                      &C::SetupScreenshotSIDESHIRT, &C::SetupScreenshotOTHERSIDESHIRT}};
    static const ProductFields shorts{CustomProductType::SHORTS,
                                      &C::ShortsProductID,
                                      &C::ShortsTemplateID,
                                      &C::ShortsTemplateColors,
                                      {&C::ShortsAreaColoreNames, &C::ShortsBodyColors},
                                      {&C::ShortsHeroAreaNames, &C::ShortsHeroColors},
                                      &C::ShortsAreaNames,
                                      true,
                                      {&C::SetupScreenshotFRONTSHORTS, &C::SetupScreenshotBACKSHORTS,
                                       &C::SetupScreenshotSIDESHORTS, &C::SetupScreenshotOTHERSIDESHORTS}};
    static const ProductFields socks{
        CustomProductType::SOCKS,
        &C::SocksProductID,
        &C::SocksTemplateID,
        &C::SocksTemplateColors,
        {&C::SocksAreaColoreNames, &C::SocksBodyColors},
        {&C::SocksHeroAreaNames, &C::SocksHeroColors},
        &C::SocksAreaNames,
        false,
        {&C::SetupScreenshotFRONTSOCKS, &C::SetupScreenshotBACKSOCKS, &C::SetupScreenshotSIDESOCKS}};
    switch (productType) {
        case CustomProductType::SHIRT:
            return &shirt;
        case CustomProductType::SHORTS:
            return &shorts;
        case CustomProductType::SOCKS:
            return &socks;
        default:
            return nullptr;
    }
}

int SavedataCustom::GetNumberByCategoryFromName(const std::string& name) const {
    const char last = name.empty() ? '0' : name.back();
    return last >= '0' && last <= '9' ? last - '0' : 0;
}

std::string SavedataCustom::GetCustomCategoryCatalogKey() const {
    const bool isKnown = category >= CustomCategory::NONE && category <= CustomCategory::LIBERO;
    const std::string text = TextOf("CUSTOMCATEGORY_" + std::to_string(isKnown ? static_cast<int>(category) : 0));
    return numberByCategory >= 1 ? text + " " + std::to_string(numberByCategory) : text;
}

std::shared_ptr<ICustomOutdatedHandler> SavedataCustom::GetOutdatedHandler() {
    auto* handlers = ICustomOutdatedHandlers::Find();
    if (!outdateHandler && handlers) outdateHandler = handlers->MakeHandler(shared_from_this());
    return outdateHandler;
}

void SavedataCustom::IsOutdated(std::function<void(bool)> onComplete) {
    const auto handler = GetOutdatedHandler();
    if (!handler) return onComplete ? onComplete(false) : void();
    const auto onAnswer = [self = shared_from_this(), asked = handler.get(), onComplete](bool isOutdated) {
        if (self->outdateHandler.get() != asked) return self->IsOutdated(onComplete);  // a newer state has come
        if (onComplete) onComplete(isOutdated);
    };
    handler->IsOutdated(onAnswer, false);
}

std::shared_ptr<ostrel::CustomFlowInfo> SavedataCustom::GetCustomFlowInfo() {
    if (!CustomFlowInfo) CustomFlowInfo = std::make_shared<ostrel::CustomFlowInfo>();
    return CustomFlowInfo;
}

std::shared_ptr<CustomProductInfo> SavedataCustom::GetProductInfo(CustomProductType productType) const {
    return CustomFlowInfo ? CustomFlowInfo->GetProductInfo(productType) : nullptr;
}

bool SavedataCustom::HasProduct(CustomProductType productType) const {
    if (const auto* fields = FieldsOf(productType)) return !(this->*fields->productID).empty();
    engine::LogError("HasProduct called on productType NONE or DEFAULT");
    return false;
}

std::string SavedataCustom::GetProductID(CustomProductType productType) const {
    const auto* fields = FieldsOf(productType);
    return fields ? this->*fields->productID : std::string();
}

void SavedataCustom::SetProductID(CustomProductType productType, const std::string& productID) {
    if (const auto* fields = FieldsOf(productType)) this->*fields->productID = productID;
}

void SavedataCustom::CleanProductData(CustomProductType productType) {
    const auto* fields = FieldsOf(productType);
    if (!fields) return;
    (this->*fields->templateID).clear();
    for (const ListField list : {fields->templateColors, fields->areas.names, fields->areas.colors,
                                 fields->heroes.names, fields->heroes.colors, fields->patchAreas})
        (this->*list).clear();
}

bool SavedataCustom::HasTemplate(CustomProductType productType) const {
    const std::string id = GetTemplateID(productType);
    return !id.empty() && id != "SOLID";
}

std::string SavedataCustom::GetTemplateID(CustomProductType productType) const {
    const auto* fields = FieldsOf(productType);
    return fields ? this->*fields->templateID : std::string();
}

void SavedataCustom::SetTemplateID(CustomProductType productType, const std::string& templateID) {
    if (const auto* fields = FieldsOf(productType)) this->*fields->templateID = templateID;
}

std::vector<std::string>& SavedataCustom::GetTemplateColorIDs(CustomProductType productType) {
    if (const auto* fields = FieldsOf(productType)) return this->*fields->templateColors;
    static std::vector<std::string> nobodys;
    nobodys.clear();
    return nobodys;
}

std::string SavedataCustom::GetTemplateColorID(CustomProductType productType, int index) const {
    const auto* fields = FieldsOf(productType);
    if (!fields) return {};
    const auto& colors = this->*fields->templateColors;
    return index >= 0 && index < int(colors.size()) ? colors[index] : std::string();
}

void SavedataCustom::SetTemplateColor(CustomProductType productType, int index, const std::string& templateColor) {
    const auto* fields = FieldsOf(productType);
    if (!fields || index < 0) return;
    auto& colors = this->*fields->templateColors;
    if (index >= int(colors.size())) colors.resize(index + 1);
    colors[index] = templateColor;
}

void SavedataCustom::SetTemplateColors(CustomProductType productType, const std::vector<std::string>& templateColors) {
    const auto* fields = FieldsOf(productType);
    if (!fields) return;
    auto& colors = this->*fields->templateColors;
    const size_t kept = std::min(colors.size(), templateColors.size());
    std::vector<std::string> taken = templateColors;  // which may be the product's own list
    std::copy_n(colors.begin(), kept, taken.begin());
    colors = std::move(taken);
}

void SavedataCustom::SetProductVersioningData(std::shared_ptr<CustomProductVersioningDataEntry> versioningDataEntry) {
    productsVersioningData.SetProductVersioningData(std::move(versioningDataEntry));
}

void SavedataCustom::RemoveProductVersioningData(CustomProductType productType) {
    productsVersioningData.RemoveProductVersioningData(productType);
}

std::shared_ptr<CustomProductVersioningDataEntry> SavedataCustom::GetProductVersioningData(
    CustomProductType productType) const {
    return productsVersioningData.GetProductVersioningData(productType);
}

}  // namespace ostrel
