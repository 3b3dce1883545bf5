#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "savedata/kit/savedata_kit.h"

namespace ostrel {

std::shared_ptr<UniformAreaSaveData> CopyLogoSaveData(const UniformAreaSaveData& area);

// The same product with the same decoration and name, under that ID; without pictures, final prices or a place.
std::shared_ptr<SavedataUniform> DuplicateUniform(const SavedataUniform& source, std::string id);

// Gives `kit` the content of a temporary one. Products keep their IDs, by which copies name them.
void FillFromTemporaryKit(SavedataKit& kit, const SavedataKit& temporary);

// A number for each product that has copies, by which all its tiles get a badge of one colour.
class DuplicateNumberIdentifiers {
public:
    // Products that got their first copy take the smallest free numbers; those that lost their last one free theirs.
    void Update(const SavedataKit& kit);
    std::optional<int> NumberOf(const std::string& uniformID) const;

private:
    std::map<std::string, int> m_numbers;
};

}  // namespace ostrel
