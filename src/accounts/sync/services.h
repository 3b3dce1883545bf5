#pragma once
#include "engine/core/service.h"

namespace ostrel {

// The panel in which a shop sees what it was sent.
class ISubmissionsList : public engine::Service<ISubmissionsList> {
public:
    virtual ~ISubmissionsList() = default;
    virtual void CompileSubmissionsList() = 0;  // when it is open
};

}  // namespace ostrel
