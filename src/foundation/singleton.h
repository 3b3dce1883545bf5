#pragma once
#include "engine/core/component.h"
#include "engine/core/scenes.h"

namespace ostrel {

// Base of the managers: one live instance of each, found through Self().
template <class T>
class Singleton : public engine::Component {
public:
    // The stored instance, else the first live one, else null; it never makes one.
    static T* Self() {
        if (!s_self)
            if (auto* world = engine::World::CurrentOrNull()) s_self = world->FindFirst<T>();
        return s_self.Get();
    }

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
    static inline engine::Ref<T> s_self;
};

}  // namespace ostrel
