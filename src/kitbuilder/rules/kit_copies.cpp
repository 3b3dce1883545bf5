#include "kitbuilder/rules/kit_copies.h"

#include "engine/core/files/digest.h"
#include "engine/core/log.h"
#include "engine/core/records/json.h"

namespace ostrel {
namespace {

std::shared_ptr<SavedataSubKit> DuplicateSubkit(const SavedataSubKit& source) {
    const auto subkit = std::make_shared<SavedataSubKit>();
    subkit->ID = engine::NewGuid();
    for (const auto& uniform : source.uniforms)
        subkit->uniforms.emplace_back(DuplicateUniform(*uniform, uniform->ID))->orderInSubkit = uniform->orderInSubkit;
    subkit->uniformReferences = source.uniformReferences;
    return subkit;
}

}  // namespace

std::shared_ptr<UniformAreaSaveData> CopyLogoSaveData(const UniformAreaSaveData& area) {
    const auto copy = engine::json::CopyShared(area);
    copy->originalVectorFileName = area.TryGetOriginalVectorFileName();
    return copy;
}

std::shared_ptr<SavedataUniform> DuplicateUniform(const SavedataUniform& source, std::string id) {
    const auto uniform = std::make_shared<SavedataUniform>();
    uniform->ID = std::move(id);
    uniform->SKU = source.SKU;
    uniform->UserDefinedName = source.UserDefinedName;
    uniform->Price = source.Price;  // the patches bring theirs
    for (const auto& area : source.areas) uniform->areas.push_back(CopyLogoSaveData(*area));
    return uniform;
}

void FillFromTemporaryKit(SavedataKit& kit, const SavedataKit& temporary) {
    kit.sport = temporary.sport;
    kit.kitInfo = temporary.kitInfo;
    kit.kitDetails = temporary.kitDetails;
    kit.isTempKit = false;
    kit.defaultSubkit = DuplicateSubkit(*temporary.defaultSubkit);
    for (const auto& source : temporary.SubKits) {
        SavedataSubKit& subkit = *kit.SubKits.emplace_back(DuplicateSubkit(*source));
        subkit.subkitName = source->subkitName;
        subkit.CSInfo = source->CSInfo;
    }
    engine::Log("Update New Kit Related File Infos");
    kit.UpdateRelatedFileInfos(false);
    for (const auto& file : temporary.RelatedFileInfos)
        if (kit.RelatedFileInfoContains(file->FileName))
            kit.SetRelatedFileFingerprintUpdated(file->FileName, file->FingerPrintUpdated(), file->FingerPrint);
}

void DuplicateNumberIdentifiers::Update(const SavedataKit& kit) {
    const auto copies = kit.GetAllUniformRefs();
    std::erase_if(m_numbers, [&](const auto& entry) {
        return std::ranges::count(copies, entry.first, &SavedataUniformRef::ID) == 0;
    });
    for (const auto& copy : copies) {
        if (m_numbers.contains(copy->ID)) continue;
        int number = 0;
        while (std::ranges::any_of(m_numbers, [&](const auto& entry) { return entry.second == number; })) ++number;
        m_numbers[copy->ID] = number;
    }
}

std::optional<int> DuplicateNumberIdentifiers::NumberOf(const std::string& uniformID) const {
    const auto found = m_numbers.find(uniformID);
    return found == m_numbers.end() ? std::nullopt : std::optional(found->second);
}

}  // namespace ostrel
