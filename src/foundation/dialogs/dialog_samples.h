#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace ostrel {

// Every kind of dialog with texts as the program has them, to look at: "delete", "name", "loading" …
std::vector<std::string> DialogSampleNames();
bool ShowDialogSample(std::string_view name);  // false when there is none of that name

}  // namespace ostrel
