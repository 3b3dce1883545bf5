#pragma once

namespace ostrel {

template <class Save>
std::shared_ptr<Save> FindByID(const std::vector<std::shared_ptr<Save>>& saves, const std::string& id) {
    for (const auto& save : saves)
        if (save->ID == id) return save;
    return nullptr;
}

}  // namespace ostrel
