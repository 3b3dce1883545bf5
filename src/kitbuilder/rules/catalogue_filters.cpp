#include "kitbuilder/rules/catalogue_filters.h"

#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "foundation/text_catalog.h"
#include "foundation/texts/catalog_manager.h"
#include "refdata/tables/database_dictionaries_helper.h"

namespace ostrel {
namespace {

// Each value once; those of one rank in the order in which they came.
class RankedOptions {
public:
    void Add(int rank, std::string text, const std::string& value) {
        if (m_known.insert(value).second) m_options.emplace(rank, FilterOption{std::move(text), value});
    }

    template <class Row>
    void AddFromTable(const LookupTable<Row>& table, const std::string& value, const std::string& complaint) {
        constexpr int kLast = 999;
        const Row* row = table.Find(value);
        if (!row) return engine::LogError(complaint + value);
        Add(row->FilterOrder < 0 ? kLast : row->FilterOrder, row->TranslatedName(), value);
    }

    std::vector<FilterOption> InOrder() const {
        std::vector<FilterOption> options;
        for (const auto& [rank, option] : m_options) options.push_back(option);
        return options;
    }

private:
    std::multimap<int, FilterOption> m_options;
    std::set<std::string> m_known;
};

std::optional<int> FindSportPosition(const std::string& sport) {
    static constexpr std::string_view kSports[] = {
        "SOCCER",   "RUGBY",   "BASKETBALL", "VOLLEYBALL",   "RUNNING", "BASEBALL", "FOOTBALL",
        "HANDBALL", "NETBALL", "PADLE",      "FIELD_HOCKEY", "CRICKET", "TENNIS",   "AUSTRALIAN_FOOTBALL"};
    const auto found = std::ranges::find(kSports, sport);
    return found == std::end(kSports) ? std::nullopt : std::optional(int(found - kSports));
}

}  // namespace

DatabaseController::Variants GetFiltersFromDB(DatabaseController& catalogue, FilterType type) {
    switch (type) {
        case FilterType::SPORT:
            return catalogue.getDistinctSport();
        case FilterType::GENDER:
            return catalogue.getDistinctGenre();
        case FilterType::CATEGORY:
            return catalogue.getDistinctCategory();
        case FilterType::COLOR:
            return catalogue.getDistinctColors();
        case FilterType::TOTALLOOK:
            return catalogue.getDistinctTotalLook();
    }
    return {};
}

std::vector<FilterOption> GetFilterOptions(FilterType type, const DatabaseController::Variants& rows) {
    using Tables = DatabaseDictionariesHelper;
    RankedOptions options;
    int sportPosition = -1;  // a sport without a place of its own follows the one before it
    for (const auto& row : rows) {
        switch (type) {
            case FilterType::SPORT:
                if (row.variantSportName.empty()) break;
                sportPosition = FindSportPosition(row.variantSportName).value_or(sportPosition);
                options.Add(sportPosition, TextOf("KITBUILDER_SPORT_FILTER_" + row.variantSportName),
                            row.variantSportName);
                break;
            case FilterType::GENDER:
                // "MAN,WOMAN" is found through either of the two.
                if (row.variantGenreName.empty() || engine::Contains(row.variantGenreName, ",")) break;
                options.Add(0, CatalogManager::GetValueByKeyONLINE(row.variantGenreName), row.variantGenreName);
                break;
            case FilterType::CATEGORY:
                options.AddFromTable(Tables::CategoriesDictionary(), row.variantCategoryName,
                                     "Category not found in DatabaseDictionariesHelper.CategoriesDatabase: ");
                break;
            case FilterType::COLOR:
                if (Tables::ColorsDictionary().Contains(row.variantColor1Code))
                    options.Add(0, row.variantColor1Code, row.variantColor1Code);
                break;
            case FilterType::TOTALLOOK:
                for (const std::string& code : engine::Split(engine::ToUpper(row.variantTotalLook), "|"))
                    if (!code.empty())
                        options.AddFromTable(Tables::TotalLooksDictionary(), code, "Total Look Descriptor is null: ");
                break;
        }
    }
    return options.InOrder();
}

void RankByColor(DatabaseController::Variants& variants, const std::string& colorCode) {
    using Variant = DatabaseController::FullVariant;
    auto unranked = variants.begin();
    for (const auto color : {&Variant::variantColor1Code, &Variant::variantColor2Code, &Variant::variantColor3Code})
        unranked = std::stable_partition(unranked, variants.end(),
                                         [&](const Variant& variant) { return variant.*color == colorCode; });
}

}  // namespace ostrel
