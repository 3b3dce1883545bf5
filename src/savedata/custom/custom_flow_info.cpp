#include "savedata/custom/custom_flow_info.h"

#include <algorithm>

namespace ostrel {
namespace {

template <class List, class Predicate>
typename List::value_type FindFirst(const List& list, const Predicate& predicate) {
    const auto found = std::ranges::find_if(list, predicate);
    return found == list.end() ? nullptr : *found;
}

template <class List, class Predicate>
bool RemoveFirst(List& list, const Predicate& predicate) {
    const auto found = std::ranges::find_if(list, predicate);
    if (found == list.end()) return false;
    list.erase(found);
    return true;
}

auto HasID(const std::string& id) {
    return [&id](const auto& patch) { return patch->ID == id; };
}
auto IsOnArea(const std::string& areaName) {
    return [&areaName](const auto& patch) { return patch->AreaName == areaName; };
}
auto IsText(Enums::PatchTextTypeEnum type) {
    return [type](const auto& patch) { return patch->TextPatchType == type; };
}
auto IsOfType(CustomProductType type) {
    return [type](const auto& entry) { return entry->ProductType == type; };
}

}  // namespace

CustomProductInfo::CustomProductInfo(CustomProductType productType, glm::vec2 cartamodelloSizeMM)
    : ProductType(productType), CartamodelloSizeMM(cartamodelloSizeMM) {}

void CustomProductInfo::RemoveLogoInfo(const std::shared_ptr<CustomPatchInfo>& patch) {
    RemoveFirst(LogoInfos, [&](const auto& own) { return own == patch; });
}

std::shared_ptr<CustomPatchInfo> CustomProductInfo::GetPatchInfoByID(const std::string& id) const {
    return FindFirst(LogoInfos, HasID(id));
}

bool CustomProductInfo::RemovePatchInfoByID(const std::string& id) {
    return RemoveFirst(LogoInfos, HasID(id));
}

std::shared_ptr<CustomPatchInfo> CustomProductInfo::GetLogoInfoByAreaName(const std::string& areaName) const {
    return FindFirst(LogoInfos, IsOnArea(areaName));
}

bool CustomProductInfo::RemoveLogoInfoByAreaName(const std::string& areaName) {
    return RemoveFirst(LogoInfos, IsOnArea(areaName));
}

bool CustomProductInfo::ContainsNameLogoInfo() const {
    return std::ranges::any_of(LogoInfos, IsText(Enums::PatchTextTypeEnum::Name));
}

bool CustomProductInfo::ContainsNumberLogoInfo() const {
    return std::ranges::any_of(LogoInfos, IsText(Enums::PatchTextTypeEnum::Numbers));
}

std::shared_ptr<CustomProductExtraInfo> CustomProductInfo::GetExtraInfoByCode(const std::string& code) const {
    return FindFirst(ExtraInfo, [&](const auto& extra) { return extra->Code == code; });
}

glm::vec2 CustomProductInfo::GetPatchSizeCM(glm::vec2 normalizedSize) const {
    return normalizedSize * CartamodelloSizeMM / 10.0f;
}

glm::vec2 CustomProductInfo::GetPatchSizeNormalized(const CustomPatchInfo& patch) const {
    return glm::vec2(patch.GetLogoWidthCM(), patch.GetLogoHeightCM()) / CartamodelloSizeMM * 10.0f;
}

void CustomProductInfo::SetPatchSizeNormalized(CustomPatchInfo& patch, glm::vec2 normalizedSize) const {
    const glm::vec2 cm = GetPatchSizeCM(normalizedSize);
    patch.SetLogoWidthCM(cm.x);
    patch.SetLogoHeightCM(cm.y);
}

void CustomProductInfo::SetPatchOffset(CustomPatchInfo& patch, glm::vec2 normalizedOffset) const {
    patch.SetPosition(normalizedOffset);
}

std::shared_ptr<CustomProductInfo> CustomProductInfo::Clone() const {
    auto clone = std::make_shared<CustomProductInfo>(*this);
    for (auto& extra : clone->ExtraInfo) extra = extra->Clone();
    for (auto& patch : clone->LogoInfos) patch = patch->Clone();
    return clone;
}

void CustomFlowInfo::RemoveProductInfo(CustomProductType productType) {
    RemoveFirst(ProductInfos, IsOfType(productType));
}

std::shared_ptr<CustomProductInfo> CustomFlowInfo::GetProductInfo(CustomProductType productType) const {
    return FindFirst(ProductInfos, IsOfType(productType));
}

std::shared_ptr<CustomFlowInfo> CustomFlowInfo::Clone() const {
    auto clone = std::make_shared<CustomFlowInfo>();
    for (const auto& entry : ProductInfos) clone->ProductInfos.push_back(entry->Clone());
    return clone;
}

}  // namespace ostrel
