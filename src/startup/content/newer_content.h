#pragma once
#include "engine/core/service.h"

namespace ostrel {

// Who tells the user of newer content.
class INewerContent : public engine::Service<INewerContent> {
public:
    virtual ~INewerContent() = default;
    virtual void LookForNewerContent() = 0;  // the program has come back online
};

}  // namespace ostrel
