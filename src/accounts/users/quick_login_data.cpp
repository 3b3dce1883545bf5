#include "accounts/users/quick_login_data.h"

#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/core/records/json.h"
#include "engine/platform/application.h"

namespace ostrel {

std::vector<QuickLoginUser> QuickLoginData::Load() {
    const std::string& folder = engine::Application::Current().DataFolder();
    const std::string path = engine::JoinPath(folder, "quick-login.json");
    if (folder.empty() || !engine::FileExists(path)) return {};
    const auto data = engine::json::Read<QuickLoginData>(engine::ReadFileOrEmpty(path));
    if (!data) {
        engine::LogWarning("Cannot be read: " + path);
        return {};
    }
    std::vector<QuickLoginUser> users;
    for (const QuickLoginUser* user :
         {&data->directStore1LoginData, &data->directStore2LoginData, &data->UKIndirectStoreLoginData,
          &data->labLoginData, &data->salesLoginData, &data->customLoginData, &data->areaManagerData})
        if (!user->user.empty()) users.push_back(*user);
    return users;
}

}  // namespace ostrel
