// ostrel-tools: the scenes that the application never opens, in a window.
#include "devtools/tools/tool_scenes.h"
#include "program/desktop.h"

int main(int count, char** words) {
    return ostrel::RunOnDesktop(count, words, "ostrel-tools", ostrel::RegisterToolScenes);
}
