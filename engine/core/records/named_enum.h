#pragma once
// Enumerations whose members are also known by name: in logs, text keys, tables and payloads.
//
//     NAMED_ENUM(CloudSaveType, TEAM = 0, CUSTOMBUNDLE = 1, KIT = 2)
//     MemberName(CloudSaveType::KIT)          "KIT"
//     MemberNamed<CloudSaveType>("TEAM")      CloudSaveType::TEAM
//
// Inside a class: NAMED_MEMBER_ENUM.
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

class EnumNames {
public:
    explicit EnumNames(std::string_view declaration);  // "TEAM = 0, CUSTOMBUNDLE = 1, KIT"
    std::string NameOf(int value) const;               // the number itself when no member has it
    std::optional<int> Find(std::string_view name) const;
    const std::vector<std::pair<std::string, int>>& All() const { return m_members; }

private:
    std::vector<std::pair<std::string, int>> m_members;
};

template <class Enum>
std::string MemberName(Enum value) {
    return NamesOf(value).NameOf(static_cast<int>(value));
}

template <class Enum>
std::optional<Enum> MemberNamed(std::string_view name) {
    const auto value = NamesOf(Enum{}).Find(name);
    if (!value) return std::nullopt;
    return static_cast<Enum>(*value);
}

// In declared order.
template <class Enum>
std::vector<Enum> AllMembers() {
    std::vector<Enum> members;
    for (const auto& [name, value] : NamesOf(Enum{}).All()) members.push_back(static_cast<Enum>(value));
    return members;
}

}  // namespace engine

#define ENGINE_DECLARE_ENUM(qualifier, Name, ...)             \
    enum class Name : int { __VA_ARGS__ };                    \
    qualifier const ::engine::EnumNames& NamesOf(Name) {      \
        static const ::engine::EnumNames names(#__VA_ARGS__); \
        return names;                                         \
    }
#define NAMED_ENUM(Name, ...) ENGINE_DECLARE_ENUM(inline, Name, __VA_ARGS__)
#define NAMED_MEMBER_ENUM(Name, ...) ENGINE_DECLARE_ENUM(friend, Name, __VA_ARGS__)
