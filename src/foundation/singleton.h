#pragma once
#include "engine/core/findable.h"
#include "engine/core/scenes.h"

namespace ostrel {

// Base of the managers: one live instance of each, found through Self().
template <class T>
class Singleton : public engine::Component, public engine::Findable<T> {
public:
    void OnWake() override {
        if (s_self && s_self != static_cast<T*>(this)) {
            if (!_overrideInstance) return GetObject().Destroy();
            s_self->GetObject().Destroy();
            s_self = static_cast<T*>(this);
        } else {
            s_self = static_cast<T*>(this);
            if (_dontDestryOnLoad) GetWorld().GetScenes().Keep(GetObject());
        }
        Init();
    }

    bool _dontDestryOnLoad = true;   // stays when another scene is loaded
    bool _overrideInstance = false;  // takes the place of the present instance instead of giving way to it

protected:
    virtual void Init() {}
    bool _initDone = false;

private:
    using engine::Findable<T>::s_self;
};

}  // namespace ostrel
