#include "clubshop/rules/recipient.h"

#include <gtest/gtest.h>

#include "accounts/users/store_info.h"
#include "savedata/base/concerns.h"
#include "savedata/kit/savedata_kit.h"

namespace ostrel {
namespace {

struct Fill {
    void operator()(std::string_view name, std::string& value) { value = name; }
    template <class Number>
    void operator()(std::string_view, Number& value) {
        value = Number(1);
    }
};

// The fields of a kit that concern its recipient, and whether they hold anything.
struct RecipientFields {
    std::map<std::string, bool> isFilled;

    template <class T>
    void operator()(std::string_view name, T& value) {
        const bool isHis = ConcernOf({}, name) == Concern::Recipient;
        EXPECT_TRUE(isHis || !name.starts_with("Recipient"))
            << name << " would go to others with a copy: concerns.cpp has to list it";
        if (isHis) isFilled[std::string(name)] = !engine::json::Comparer().Same(value, T());
    }
};

void ExpectAll(SavedataKit& kit, bool isFilled) {
    RecipientFields fields;
    engine::json::VisitFieldsOf(fields, kit);
    EXPECT_FALSE(fields.isFilled.empty());
    for (const auto& [name, isFieldFilled] : fields.isFilled)
        EXPECT_EQ(isFieldFilled, isFilled)
            << "SetRecipient forgets " << name << ", or StoreRecipientInfo does not list its source";
}

TEST(Recipient, IsSetAndTakenAwayWithAllThatConcernsHim) {
    StoreRecipientInfo recipient;
    Fill fill;
    engine::json::VisitFieldsOf(fill, recipient);
    SavedataKit kit;
    SetRecipient(kit, recipient);
    ExpectAll(kit, true);
    SetRecipient(kit, {});
    ExpectAll(kit, false);
}

}  // namespace
}  // namespace ostrel
