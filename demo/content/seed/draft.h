#pragma once
#include <map>
#include <set>

#include "demo/content/seed/stock.h"
#include "savedata/ostrel_savedata.h"

namespace ostrel::content {

// A line of saves.csv. Its last column holds SKUs or product IDs, and words like "logo=42" or "submitted".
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
};

// The files of a save until it has a folder.
class SeedFiles {
public:
    // Names are digests of the bytes, as everywhere.
    std::string Add(const std::string& bytes, const std::string& extension = "png");
    const std::map<std::string, std::string>& All() const { return m_files; }

private:
    std::map<std::string, std::string> m_files;
};

std::shared_ptr<SavedataKit> MakeKit(const SeedRow& row, Stock& stock, SeedFiles& files);
std::shared_ptr<SavedataCustomBundle> MakeBundle(const SeedRow& row, Stock& stock, SeedFiles& files);

}  // namespace ostrel::content
