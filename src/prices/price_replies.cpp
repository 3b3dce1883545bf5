#include "prices/price_replies.h"

#include <unordered_set>

#include "engine/core/records/json.h"
#include "engine/core/text/text.h"
#include "engine/net/address.h"

namespace ostrel {
namespace {

std::string SearchFilter(size_t index, const std::string& field, const std::string& value) {
    const std::string filter = engine::Format("searchCriteria[filter_groups][0][filters][{0}]", index);
    return filter + "[field]=" + field + "&" + filter + "[condition_type]=eq&" + filter + "[value]=" + value;
}

}  // namespace

std::vector<std::vector<std::string>> SplitIntoPriceBatches(const std::vector<std::string>& skus, int limit) {
    std::vector<std::vector<std::string>> batches;
    std::unordered_set<std::string_view> known;
    for (const std::string& sku : skus) {
        if (!known.insert(sku).second) continue;
        if (batches.empty() || std::ssize(batches.back()) >= limit) batches.emplace_back();
        batches.back().push_back(sku);
    }
    return batches;
}

// The service expects the index 0 three times, and the whole query escaped as one text.
std::string ProductPriceQuery(const std::vector<std::string>& skus) {
    std::vector<std::string> filters{SearchFilter(0, "basicproduct", "1"), SearchFilter(0, "type_id", "configurable")};
    // SKUs also come out of other people's kits: none may add parameters of its own.
    for (size_t i = 0; i < skus.size(); ++i)
        filters.push_back(SearchFilter(i, "sku", engine::Replace(skus[i], "&", "%26")));
    return engine::PercentEncoded(engine::Join(filters, "&"));
}

std::optional<ProductPriceResponseData> ReadProductPrices(std::string_view body) {
    return engine::json::Read<ProductPriceResponseData>(body);
}

// The body is a list around the list of items.
std::optional<PatchPriceResponseData> ReadPatchPrices(std::string_view body) {
    const std::string outer = engine::Trim(body);
    const std::string items = outer.size() < 2 ? std::string() : engine::Trim(outer.substr(1, outer.size() - 2));
    if (!items.starts_with('[')) return std::nullopt;
    return engine::json::Read<PatchPriceResponseData>("{ \"items\" : " + items + "}");
}

}  // namespace ostrel
