#pragma once
#include <memory>
#include <string>

#include "engine/ui/theme.h"
#include "savedata/base/status_label.h"
#include "savedata/base/workflow_status.h"

namespace engine {
class Badge;
}

// How status, revision and sender of a save are shown, wherever it is listed or reviewed.
namespace ostrel {

struct MessageEntry;
struct RevisionData;
class SavedataBase;

const char* BadgeKindOf(WorkflowStatus status);
const engine::BoxStyle& LookOfStatus(WorkflowStatus status);

std::shared_ptr<RevisionData> RevisionDataOf(const SavedataBase& save);  // nothing for what is no revision
void ShowRevisionNumber(engine::Badge& badge, int revisionNumber);       // hidden below 1

enum class Sender { Own, Colleague, Other };  // a colleague has the same role as the user
Sender SenderOf(const MessageEntry& message);
const engine::BoxStyle& LookOfSender(Sender sender);
std::string SenderInfoOf(const MessageEntry& message);  // "Anna Rossi | Demo Sport"
std::string SendDateOf(const MessageEntry& message);    // in local time

// A text of `units` or more keeps that many, and gets `end`.
std::string CutName(const std::string& text, size_t units, const char* end);

}  // namespace ostrel
