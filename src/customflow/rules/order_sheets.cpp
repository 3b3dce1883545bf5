#include "customflow/rules/order_sheets.h"

#include <map>
#include <set>

#include "refdata/tables/database_dictionaries_helper.h"
#include "savedata/custom/savedata_custom_bundle.h"

namespace ostrel {
namespace {

std::string NameOfSheet(const SavedataCustom& custom, CustomProductType type) {
    const std::string productID = custom.GetProductID(type);
    const auto* row = DatabaseDictionariesHelper::GetProductDescriptorFromID(productID);
    const std::string name = row ? row->NameText : productID;
    return name.empty() ? engine::MemberName(CustomProductType::NONE) : name;
}

}  // namespace

std::vector<ProductSheetInfo> ListOrderSheets(const SavedataCustomBundle& bundle) {
    std::map<std::string, std::set<const SavedataCustom*>> designsByName;
    for (const auto& custom : bundle.Customs)
        for (const auto& product : custom->GetCustomFlowInfo()->GetAllProductInfos())
            designsByName[NameOfSheet(*custom, product->ProductType)].insert(custom.get());

    std::vector<ProductSheetInfo> sheets;
    for (const auto& custom : bundle.Customs)
        for (const auto& product : custom->GetCustomFlowInfo()->GetAllProductInfos()) {
            std::string name = NameOfSheet(*custom, product->ProductType);
            // The design comes first: a workbook cuts long names.
            if (designsByName[name].size() > 1) name = custom->GetCustomCategoryCatalogKey() + " - " + name;
            sheets.push_back({name, product->ProductType});
        }
    return sheets;
}

}  // namespace ostrel
