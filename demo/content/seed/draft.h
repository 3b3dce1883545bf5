#pragma once
#include <map>

#include "demo/content/seed/rows.h"
#include "demo/content/seed/stock.h"
#include "savedata/ostrel_savedata.h"

namespace ostrel::content {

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

// What the club shop has written into a decorated kit by the time that it reaches the row's status.
void TakeThroughClubShop(const std::shared_ptr<SavedataKit>& kit, const SeedRow& row, Stock& stock);
// The moves that led to the row's status, a day apart up to the save's last change, and what was written on the way.
void AddHistory(SavedataBase& save, const SeedRow& row);

}  // namespace ostrel::content
