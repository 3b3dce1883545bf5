#include "customflow/rules/order_sheets.h"

#include <algorithm>

#include "foundation/text_catalog.h"
#include "refdata/tables/database_dictionaries_helper.h"
#include "savedata/custom/savedata_custom_bundle.h"

namespace ostrel {
namespace {

std::string NameOf(const SavedataCustom& custom, CustomProductType type) {
    const std::string productID = custom.GetProductID(type);
    const auto* row = DatabaseDictionariesHelper::GetProductDescriptorFromID(productID);
    const std::string name = row ? row->NameText : productID;
    return name.empty() ? engine::MemberName(CustomProductType::NONE) : name;
}

}  // namespace

std::vector<ProductSheetInfo> ListOrderSheets(const SavedataCustomBundle& bundle) {
    struct Form {
        const SavedataCustom& design;
        CustomProductType type;
        std::string name;
    };
    std::vector<Form> forms;
    for (const auto& custom : bundle.Customs)
        for (const auto& product : custom->GetCustomFlowInfo()->GetAllProductInfos())
            forms.push_back({*custom, product->ProductType, NameOf(*custom, product->ProductType)});

    std::vector<ProductSheetInfo> sheets;
    for (const Form& form : forms) {
        const auto hasTwin = [&](bool isInSameDesign) {
            return std::ranges::any_of(forms, [&](const Form& other) {
                return &other != &form && other.name == form.name && (&other.design == &form.design) == isInSameDesign;
            });
        };
        std::string name = form.name;
        // What tells them apart comes first: a workbook cuts long names.
        if (hasTwin(true)) name = TextOf(engine::MemberName(form.type)) + " " + name;
        if (hasTwin(false)) name = form.design.GetCustomCategoryCatalogKey() + " - " + name;
        sheets.push_back({name, form.type});
    }
    return sheets;
}

}  // namespace ostrel
