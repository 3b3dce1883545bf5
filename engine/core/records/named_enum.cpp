#include "engine/core/records/named_enum.h"

#include <charconv>

namespace engine {

EnumNames::EnumNames(std::string_view declaration) {
    int next = 0;
    while (!declaration.empty()) {
        const size_t comma = declaration.find(',');
        std::string_view member = declaration.substr(0, comma);
        declaration.remove_prefix(comma == std::string_view::npos ? declaration.size() : comma + 1);
        member.remove_prefix(std::min(member.find_first_not_of(' '), member.size()));
        if (member.empty()) continue;
        const size_t equals = member.find('=');
        if (equals != std::string_view::npos) {
            const size_t number = member.find_first_not_of(' ', equals + 1);
            std::from_chars(member.data() + number, member.data() + member.size(), next);
        }
        m_members.emplace_back(member.substr(0, member.find_first_of(" =")), next++);
    }
}

std::string EnumNames::NameOf(int value) const {
    for (const auto& [name, number] : m_members)
        if (number == value) return name;
    return std::to_string(value);
}

std::optional<int> EnumNames::Find(std::string_view name) const {
    for (const auto& [member, number] : m_members)
        if (member == name) return number;
    return std::nullopt;
}

}  // namespace engine
