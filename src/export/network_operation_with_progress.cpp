#include "export/network_operation_with_progress.h"

#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/platform/application.h"
#include "foundation/dialogs/modal_manager.h"
#include "startup/content/probes.h"
#include "zoltlib/utilities/zolt_utils.h"

namespace ostrel {

std::string NetworkOperationWithProgress::SuggestFilename(const std::string& nameExtraInfo) {
    const std::string now = engine::Replace(ZoltUtils::GetIsoDate(false, true, false), "_", "");
    return nameExtraInfo.empty() ? now : now + "_" + nameExtraInfo;
}

void NetworkOperationWithProgress::SetLoading(bool loading) {
    if (std::exchange(m_isLoading, loading) == loading) return;
    ModalManager& dialogs = *ModalManager::Self();
    if (loading || dialogs.IsLoading()) dialogs.HideLoadingPanel();  // but not a question that has taken its place
    if (loading) dialogs.ShowLoadingPanel("GENERATING");
}

engine::Routine NetworkOperationWithProgress::CheckConnection(bool* isConnected) {
    const auto answer = ProbeConnection();
    *isConnected = co_await answer;
}

engine::Routine NetworkOperationWithProgress::Post(engine::HttpRequest request, std::string json,
                                                   engine::HttpReply* reply) {
    struct Running {
        std::shared_ptr<engine::HttpCall> call;
        ~Running() {
            if (call->IsRunning()) call->Abort();
        }
    };
    request.method = "POST";
    request.body.emplace<engine::HttpMultipart>().fields.emplace_back("body", std::move(json));
    request.stallLimit = request.timeout;  // the service is silent while it works
    request.sizeLimit = 1 << 30;           // it sends all pictures of the document
    ModalManager& dialogs = *ModalManager::Self();
    if (dialogs.IsLoading()) dialogs.ShowLoadingPanel("GENERATING_PDF");
    const engine::Awaited<engine::HttpReply> answer;
    const Running running{engine::Application::Current().Http().Send(std::move(request), answer.Receiver())};
    while (running.call->IsRunning()) {
        dialogs.UpdateLoadingPanelProgress(running.call);
        co_await engine::NextFrame();
    }
    *reply = co_await answer;
}

std::optional<std::string> NetworkOperationWithProgress::SaveReply(const engine::HttpReply& reply,
                                                                   std::string_view firstBytes,
                                                                   const std::string& fileName) {
    const auto fail = [&fileName](const std::string& reason) {
        engine::LogWarning(fileName + " was not made: " + reason);
        return std::nullopt;
    };
    if (!reply.Succeeded())
        return fail((reply.outcome == engine::HttpOutcome::ConnectionError ? "NetworkError " : "HttpError ") +
                    reply.error);
    if (!reply.body.starts_with(firstBytes)) return fail("the reply is no such file");
    const auto path = engine::SafeJoin(engine::Application::Current().FilesFolder(), fileName);
    if (!path) return fail("no file can have that name");
    if (const auto written = engine::WriteFileAtomically(*path, reply.body); !written) return fail(written.message);
    return path;
}

}  // namespace ostrel
