#pragma once
#include "program/program.h"

namespace ostrel {

// All of main() for a program in a window. `folderName` is that of its data, unless the command line names another.
int RunOnDesktop(int count, char** words, const std::string& folderName, Program::OwnScenes ownScenes = nullptr);

}  // namespace ostrel
