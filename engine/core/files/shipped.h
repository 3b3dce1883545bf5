#pragma once
#include <string>
#include <string_view>

namespace engine {

// What the program ships (panels, texts, fonts, tables) lies in a folder "data" beside its own file or one level above,
// wherever it is started from.
const std::string& ShippedFolder();
std::string ShippedPath(std::string_view name);  // "tables/Workflow.json"

const std::string& ProgramPath();  // the file of the running program

}  // namespace engine
