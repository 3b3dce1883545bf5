#include "logos/browser/logo_groups.h"

#include <unordered_set>

#include "engine/core/text/text.h"

namespace ostrel {
namespace {

const std::vector<std::string>& IDsOf(const LogoData& logo, LogoFilterType type) {
    return type == LogoFilterType::Team ? logo.TeamIDs : logo.ClubIDs;
}

// A line for each value: no word reaches from one into the next.
std::string SearchedText(const LogoData& logo, bool withPatchCodes) {
    std::string text = logo.id + '\n' + logo.LogoName;
    for (const auto* values : {&logo.ClubIDs, &logo.ClubNames, &logo.TeamIDs, &logo.TeamNames, &logo.BrochureCodes})
        for (const std::string& value : *values) (text += '\n') += value;
    std::erase(text, ' ');
    if (withPatchCodes)
        for (const auto& profile : logo.Patches) (text += '\n') += profile.code;
    return engine::ToUpper(text);
}

std::vector<LogoDataPtr> Matching(std::vector<LogoDataPtr> logos, const std::string& search, bool withPatchCodes) {
    if (search.empty()) return logos;
    const std::vector<std::string> words = engine::Split(engine::ToUpper(search), " ");
    std::erase_if(logos, [&](const LogoDataPtr& logo) {
        const std::string text = SearchedText(*logo, withPatchCodes);
        return !std::ranges::all_of(words, [&](const std::string& word) { return engine::Contains(text, word); });
    });
    return logos;
}

// Teams and clubs keep together: the kind that was chosen first comes first.
std::vector<LogoFilter> KindByKind(std::vector<LogoFilter> filters) {
    const LogoFilterType first = filters.front().type;
    std::ranges::stable_partition(filters, [&](const LogoFilter& filter) { return filter.type == first; });
    return filters;
}

std::vector<LogoFilter> AllOfKind(LogoFilterType type, const std::vector<LogoDataPtr>& logos,
                                  const std::vector<LogoFilter>& offered) {
    const char* unnamed = type == LogoFilterType::Team ? "Team Name not found" : "Club Name not found";
    std::vector<LogoFilter> all;
    std::unordered_set<std::string> seen;
    for (const LogoDataPtr& logo : logos)
        for (const std::string& id : IDsOf(*logo, type)) {
            if (!seen.insert(id).second) continue;
            const auto named =
                std::ranges::find_if(offered, [&](const LogoFilter& one) { return one.type == type && one.id == id; });
            all.push_back({type, named == offered.end() ? unnamed : named->name, id});
        }
    return all;
}

}  // namespace

std::vector<LogoFilter> OfferedFilters(const std::vector<LogoFilter>& candidates,
                                       const std::vector<LogoDataPtr>& logos) {
    std::unordered_set<std::string> teams, clubs;
    for (const LogoDataPtr& logo : logos) {
        teams.insert(logo->TeamIDs.begin(), logo->TeamIDs.end());
        clubs.insert(logo->ClubIDs.begin(), logo->ClubIDs.end());
    }
    std::vector<LogoFilter> offered;
    for (const LogoFilter& filter : candidates) {
        const bool hasLogo = (filter.type == LogoFilterType::Team ? teams : clubs).contains(filter.id);
        const auto isNamesake = [&](const LogoFilter& one) {
            return one.type == filter.type && one.name == filter.name;
        };
        if (hasLogo && std::ranges::none_of(offered, isNamesake)) offered.push_back(filter);
    }
    return offered;
}

std::vector<LogoGroup> GroupLogos(const std::vector<LogoDataPtr>& logos, const LogoQuery& query,
                                  const std::vector<LogoFilter>& offered, const LogoIDsOf& logoIDsOf) {
    const bool isFiltered = !query.filters.empty();
    if (!isFiltered && !query.groupBy) return {{{}, Matching(logos, query.search, true)}};

    const std::vector<LogoDataPtr> found = Matching(logos, query.search, false);
    std::vector<LogoGroup> groups;
    for (const LogoFilter& owner : isFiltered ? KindByKind(query.filters) : AllOfKind(*query.groupBy, logos, offered)) {
        if (std::ranges::count(groups, owner.name, &LogoGroup::title) > 0) continue;
        const std::vector<std::string>& ids = logoIDsOf(owner.type, owner.id);
        const std::unordered_set<std::string_view> own(ids.begin(), ids.end());
        LogoGroup group{owner.name, {}};
        for (const LogoDataPtr& logo : found)
            if (own.contains(logo->id)) group.logos.push_back(logo);
        if (!isFiltered || !group.logos.empty()) groups.push_back(std::move(group));
    }
    return groups;
}

std::vector<LogoRow> ToRows(const std::vector<LogoGroup>& groups, size_t logosARow) {
    std::vector<LogoRow> rows;
    for (const LogoGroup& group : groups)
        for (size_t i = 0; i < group.logos.size(); ++i) {
            if (i == 0 && !group.title.empty()) rows.push_back({group.title, {}});
            if (i % logosARow == 0) rows.emplace_back();
            rows.back().logos.push_back(group.logos[i]);
        }
    return rows;
}

}  // namespace ostrel
