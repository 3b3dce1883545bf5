#pragma once
#include <functional>

#include "engine/core/service.h"

// What the synchronisation asks of screens.
namespace ostrel {

struct CloudSyncConflict;

// Asks which of two copies of a save stays. An absent one leaves the question open.
class IConflictDialog : public engine::Service<IConflictDialog> {
public:
    virtual ~IConflictDialog() = default;
    virtual void ShowModalConflict(const CloudSyncConflict& conflict, std::function<void()> keepLocal,
                                   std::function<void(bool doBackup)> keepRemote) = 0;
    virtual void Close() = 0;  // unanswered
};

// The panel in which a shop sees what it was sent.
class ISubmissionsList : public engine::Service<ISubmissionsList> {
public:
    virtual ~ISubmissionsList() = default;
    virtual void CompileSubmissionsList() = 0;  // when it is open
};

}  // namespace ostrel
