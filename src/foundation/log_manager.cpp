#include "foundation/log_manager.h"

#include "engine/core/files/files.h"
#include "engine/platform/application.h"

namespace ostrel {

LogManager& LogManager::Self() {
    static LogManager allOff;
    static engine::Ref<LogManager> found;
    if (!found)
        if (auto* world = engine::World::CurrentOrNull()) found = world->FindFirst<LogManager>();
    return found ? *found : allOff;
}

void DumpForDebugging(const std::string& fileName, std::string_view content) {
    const auto path = engine::SafeJoin(engine::Application::Current().FilesFolder(), fileName);
    if (path) (void)engine::WriteFileAtomically(*path, content);
}

}  // namespace ostrel
