#pragma once
#include <memory>

#include "engine/platform/application.h"
#include "engine/platform/folder_lock.h"
#include "engine/ui/interface.h"
#include "program/options.h"

namespace ostrel {

// The running application, whatever shows it: a window, or nothing but the driver.
class Program {
public:
    // Registers more scenes, and may replace the application's.
    using OwnScenes = void (*)(engine::Interface&);
    // The desktop's services are taken from `application`, which outlives the program.
    Program(engine::Application& application, const Options& options, OwnScenes ownScenes = nullptr);
    ~Program();

    engine::World& GetWorld() { return m_world; }
    engine::Interface& GetInterface() { return m_interface; }
    bool IsBusy() const;     // with work that takes real time
    bool IsLoading() const;  // the application, or what a loading panel stands for
    // A panel alone, with sample texts.
    bool Show(const std::string& panel);

private:
    void TellWhatDidNotOpen();
    void GiveBackMemoryInPauses();

    engine::Application& m_application;
    engine::World m_world;
    engine::Interface m_interface{m_world};
    engine::Subscription m_poll;
    int m_framesWithoutInput = 0;
};

// False, after a line on the terminal, when what the program ships is not beside it.
bool IsShippedDataThere();
// Where the user's data lie when no folder is named.
std::string UserDataFolder(const std::string& name);
// Null, after saying so on the terminal, when another program works there.
std::unique_ptr<engine::FolderLock> LockDataFolder(const std::string& folder);

}  // namespace ostrel
