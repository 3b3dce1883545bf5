#pragma once
#include "demo/server/call.h"
#include "demo/server/sync/save_store.h"

namespace ostrel::server {

/// `{"Results":{…}` and the given members, with the same number as HTTP status and result code.
HttpReply SyncReply(int code, std::string_view members = {}, int errorCode = 0, std::string errorText = {});
HttpReply SyncRefusal(int code, std::string errorText = {});

/// The file-info with what the service reads from the payload.
std::string FullFileInfo(const StoredSave& save);
std::string CommitAnswer(const SaveFileInfo& info);

}  // namespace ostrel::server
