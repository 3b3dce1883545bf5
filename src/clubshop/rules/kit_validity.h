#pragma once
#include <string>
#include <vector>

#include "central/manager/kit_rules.h"
#include "refdata/products2d/full_variant.h"

namespace ostrel {

class SavedataKit;

// What keeps a kit from going on in its workflow.
struct KitValidity {
    RuleResult differentSubkits{true}, sameSubkit{true}, categories{true};
    bool hasProductsInDefaultSubkit = false;
    bool hasLastYearProducts = false;
    std::vector<Ostrel2D::Model::FullVariant> notYetAvailable;

    bool Passes() const;
    bool FitsCatalogue() const { return !hasLastYearProducts && notYetAvailable.empty(); }
    std::string Describe() const;  // with tags
};

// A kit that is on sale or ordered passes whatever it holds. The date is the server's: "2025-01-09".
KitValidity CheckKitValidity(const SavedataKit& kit, const std::string& serverDate);

std::vector<Ostrel2D::Model::FullVariant> FindVariantsNotYetAvailable(const SavedataKit& kit,
                                                                      const std::string& serverDate);

// Somebody still has to say yes to it.
bool CanBeRefused(const SavedataKit& kit);

// Not what is ordered already, whatever becomes of the catalogue.
bool MustBeUpdated(const SavedataKit& kit);

// The date service's "2025-1-9" as the catalogue writes dates; nothing for anything else.
std::optional<std::string> ReadServerDate(std::string_view reply);

}  // namespace ostrel
