#pragma once
#include <filesystem>
#include <map>
#include <span>
#include <string>
#include <vector>

#include "foundation/enums.h"
#include "savedata/base/workflow_status.h"

namespace ostrel::content {

struct SeedTeam {
    const char *letter, *id, *name, *shop;
    int logo = 0;
    WorkflowStatus status = WorkflowStatus::DEFAULT;
};
std::span<const SeedTeam> SeedTeams();
const SeedTeam& FindTeam(const std::string& letter);

// A line of saves.csv. Its last column holds SKUs or product IDs, and words like "logo=42": see README.md beside it.
struct SeedRow {
    int code = 0;
    bool isKit = false;
    std::string name, team;
    Enums::CSPatchWorkflow workflow = Enums::CSPatchWorkflow::NONE;
    WorkflowStatus status = WorkflowStatus::DEFAULT;
    std::vector<std::string> products;
    std::map<std::string, std::string> with;

    bool Has(const std::string& word) const { return with.contains(word); }
    int Number(const std::string& word) const { return Has(word) ? std::stoi(with.at(word)) : 0; }
    bool IsSubmitted() const { return status != WorkflowStatus::DEFAULT && team != "X"; }
};
std::vector<SeedRow> ReadRows(const std::filesystem::path& file);

}  // namespace ostrel::content
