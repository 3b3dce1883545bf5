#pragma once
#include "engine/core/service.h"

namespace ostrel {

class IPatchEditor : public engine::Service<IPatchEditor> {
public:
    virtual ~IPatchEditor() = default;
    virtual void ForceQuit() = 0;  // what was not confirmed is dropped
};

}  // namespace ostrel
