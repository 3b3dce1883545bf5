#include "savedata/base/save_message_history.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "foundation/log_manager.h"

namespace ostrel {
namespace {

void LogRead(std::string_view pattern, const std::string& username, int readMessages) {
    if (LogManager::Self().LogSetMessagesAsRead) engine::Log(engine::Format(pattern, username, readMessages));
}

}  // namespace

std::shared_ptr<MessageReaderEntry> SaveMessageHistory::FindReader(const std::string& username) const {
    for (const auto& reader : MessageReaders)
        if (reader->ReaderUsername == username) return reader;
    return nullptr;
}

bool SaveMessageHistory::ContainsReader(const std::string& username,
                                        std::shared_ptr<MessageReaderEntry>& outEntry) const {
    outEntry = FindReader(username);
    return outEntry != nullptr;
}

bool SaveMessageHistory::SetReadMessages(const std::string& username, int readMessages) {
    auto reader = FindReader(username);
    if (!reader) {
        reader = MessageReaders.emplace_back(std::make_shared<MessageReaderEntry>());
        reader->ReaderUsername = username;
    }
    if (reader->NumberOfReadMessages >= readMessages) {
        LogRead("ERROR SET READ: <color=orange>{0} - {1}</color>", username, readMessages);
        return false;
    }
    reader->NumberOfReadMessages = readMessages;
    LogRead("Set Read Messages: <color=orange>{0} - {1}</color>", username, readMessages);
    return true;
}

void SaveMessageHistory::SetReadAllMessages(const std::string& username) {
    if (auto reader = FindReader(username)) reader->NumberOfReadMessages = int(MessageList.size());
}

int SaveMessageHistory::GetUnreadMessages(const std::string& username) const {
    const auto reader = FindReader(username);
    return reader ? std::max(0, int(MessageList.size()) - reader->NumberOfReadMessages - 1) : 0;
}

int SaveMessageHistory::GetReadMessages(const std::string& username) const {
    const auto reader = FindReader(username);
    return reader ? reader->NumberOfReadMessages : 0;
}

engine::Instant GetLatestWorkflowChange(const std::string& creationDate, const SaveMessageHistory* history) {
    engine::Instant latest = engine::ParseDate(creationDate).value_or(engine::Instant{});
    if (!history) return latest;
    for (const auto& message : history->MessageList)
        if (message->IsWFStatusChange)
            latest = std::max(latest, engine::ParseDate(message->SendDate).value_or(engine::Instant{}));
    return latest;
}

}  // namespace ostrel
