#include "engine/platform/pickers.h"

#include <filesystem>

namespace engine {

void ScriptedPickers::PickFile(std::vector<std::string> endings, Answer answer) {
    m_requests.push_back({false, std::move(endings)});
    Reply(answer);
}

void ScriptedPickers::PickFolder(Answer answer) {
    m_requests.push_back({true, {}});
    Reply(answer);
}

void ScriptedPickers::Reply(const Answer& answer) {
    std::optional<std::string> path;
    if (!m_answers.empty()) {
        path = std::move(m_answers.front());
        m_answers.pop_front();
        // A person picks the file, not the link that leads to it.
        std::error_code failure;
        if (std::filesystem::is_symlink(*path, failure)) path = std::filesystem::canonical(*path, failure).string();
    }
    answer(std::move(path));
}

}  // namespace engine
