#include "demo/server/sync/replies.h"

#include "demo/server/sync/raw_json.h"

namespace ostrel::server {

HttpReply SyncReply(int code, std::string_view members, int errorCode, std::string errorText) {
    std::string body = "{\"Results\":" + engine::json::Write(CallResults{code, errorCode, std::move(errorText)});
    if (!members.empty()) (body += ',') += members;
    HttpReply reply = Json(body + '}');
    if (code >= 400) reply.outcome = engine::HttpOutcome::ProtocolError;
    reply.status = code;
    return reply;
}

HttpReply SyncRefusal(int code, std::string errorText) {
    if (errorText.empty()) errorText = "Refused";
    return SyncReply(code, {}, 1, std::move(errorText));
}

std::string FullFileInfo(const StoredSave& save) {
    std::string text = engine::json::Write(save.info);
    text.pop_back();
    const auto add = [&](std::string_view name, std::string_view field) {
        const std::string_view value = RawField(save.payload, field);
        if (!value.empty()) ((((text += ",\"") += name) += "\":") += value);
    };
    add("RevisionData", "RevisionData");
    add("MessageHistory", "MessageHistory");
    add("DuplicationCode", "duplicationOriginalSaveCode");
    return text + '}';
}

std::string CommitAnswer(const SaveFileInfo& info) {
    return "\"Payload\":{},\"FileInfo\":" + engine::json::Write(info);
}

}  // namespace ostrel::server
