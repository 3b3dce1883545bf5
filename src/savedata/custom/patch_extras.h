#pragma once
#include <optional>
#include <string>

namespace ostrel {

struct CustomProductInfo;
struct OstrelCustomExtraInfoDescriptor;

// Two extras are about a name or a number that the product carries. Without such a patch there is nothing to choose;
// with one, the extra is on until somebody takes it off.

// Nothing for an extra that needs no patch.
std::optional<bool> HasPatchForExtra(const std::string& ruleID, const CustomProductInfo& product);

// Makes what is stored follow the patches. Without the product's table no extra is added.
void FollowPatchesInExtras(CustomProductInfo& product, const OstrelCustomExtraInfoDescriptor* table);

}  // namespace ostrel
