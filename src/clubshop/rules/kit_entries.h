#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "patches/rules/product_advice.h"
#include "savedata/kit/savedata_kit.h"

namespace ostrel {

// A product where it stands in a subkit: itself, or a copy, which has prices and switches of its own.
struct KitEntry {
    std::shared_ptr<SavedataSubKit> subkit;
    std::shared_ptr<SavedataUniform> uniform;
    std::shared_ptr<SavedataUniformRef> reference;  // of a copy

    const std::string& ID() const { return uniform->ID; }
    bool IsRef() const { return reference != nullptr; }
    int Position() const { return IsRef() ? reference->orderInSubkit : uniform->orderInSubkit; }
    float& FinalPublishPrice() const { return IsRef() ? reference->FinalPublishPrice : uniform->FinalPublishPrice; }
    float& FinalPublishPriceJR() const {
        return IsRef() ? reference->FinalPublishPriceJR : uniform->FinalPublishPriceJR;
    }
    bool& HasJunior() const { return IsRef() ? reference->HasJunior : uniform->HasJunior; }
    bool& VisibleInCS() const { return IsRef() ? reference->VisibleInCS : uniform->VisibleInCS; }
};

// The products, then the copies; a copy of what the kit no longer holds is left out.
std::vector<KitEntry> GetEntries(const SavedataKit& kit, const std::shared_ptr<SavedataSubKit>& subkit);

// A number from 0 for each product that has copies, by its ID.
std::map<std::string, int> NumberCopiedProducts(const SavedataKit& kit);

}  // namespace ostrel
