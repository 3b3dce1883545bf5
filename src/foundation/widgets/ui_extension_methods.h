#pragma once
#include <functional>
#include <string>

#include "engine/core/records/named_enum.h"
#include "engine/ui/controls/drop_down.h"

namespace ostrel::UIExtensionMethods {

// One option for each member, ascending by value; the caption stays as it is.
template <class Enum>
void FillFromEnum(engine::DropDown& list, const std::function<std::string(Enum)>& label = {}) {
    auto members = engine::AllMembers<Enum>();
    std::stable_sort(members.begin(), members.end());
    std::vector<std::string> texts;
    for (const Enum member : members) texts.push_back(label ? label(member) : engine::MemberName(member));
    list.SetOptions(std::move(texts));
}

}  // namespace ostrel::UIExtensionMethods
