// ostrel-store-list: makes the store locator's file out of the host API's list of shops.
#include <termios.h>
#include <unistd.h>

#include <filesystem>
#include <iostream>

#include "accounts/users/ostrel_user_manager.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/net/curl_http_client.h"
#include "engine/platform/application.h"
#include "engine/platform/secrets.h"
#include "store/list/store_tree.h"

namespace {

// Unseen on a terminal.
std::string AskForPassword() {
    termios before{};
    const bool isTerminal = tcgetattr(STDIN_FILENO, &before) == 0;
    termios silent = before;
    silent.c_lflag &= ~static_cast<tcflag_t>(ECHO);
    if (isTerminal) tcsetattr(STDIN_FILENO, TCSAFLUSH, &silent);
    std::cerr << "Password: ";
    std::string password;
    std::getline(std::cin, password);
    std::cerr << '\n';
    if (isTerminal) tcsetattr(STDIN_FILENO, TCSAFLUSH, &before);
    return password;
}

}  // namespace

int main(int count, char** words) {
    if (count != 6) {
        std::cerr << "ostrel-store-list ENDPOINT LOGIN_PATH STORES_PATH USER FOLDER\n"
                     "Asks for the password, and writes FOLDER/files/OstrelStoreList.json.\n";
        return 2;
    }
    engine::Application application(words[5]);
    std::error_code ignored;  // writing the file tells
    std::filesystem::create_directories(application.FilesFolder(), ignored);
    application.http = std::make_unique<engine::CurlHttpClient>();
    application.secrets = std::make_unique<engine::MemorySecrets>();
    engine::World world;
    world.Root().AddChild("Accounts")->Add<ostrel::OstrelUserManager>();

    std::optional<std::string> written;
    ostrel::OstrelStoreListUtilities::GetAndCreateStoreList({words[1], words[2], words[3]}, words[4], AskForPassword(),
                                                            [&](const std::string& path) { written = path; });
    constexpr double kStep = 0.05;
    while (!written) {
        application.Http().Wait(kStep);
        application.Http().Poll();
        world.Step(kStep);
    }
    for (const engine::LogLine& line : engine::LogBook::Shared().Lines()) std::cerr << line.text << '\n';
    if (written->empty()) return std::cerr << "No list was written.\n", 1;
    std::cout << *written << '\n';
}
