#pragma once
#include "engine/ui/interface.h"

namespace engine {

// Children that are there only on a wide canvas, or only on a narrow one.
class ShownByWidth : public Component {
public:
    void Add(Object& child, bool whenNarrow) {
        m_children.push_back({&child, whenNarrow});
        child.SetActive(Interface::Of(GetWorld()).IsNarrow() == whenNarrow);
    }
    void OnWake() override {
        Interface::Of(GetWorld()).onScreenChanged.Add(this, [this] { Update(); });
        Update();
    }

private:
    struct Entry {
        Ref<Object> child;
        bool whenNarrow;
    };
    void Update() {
        const bool isNarrow = Interface::Of(GetWorld()).IsNarrow();
        for (const Entry& entry : m_children)
            if (entry.child) entry.child->SetActive(isNarrow == entry.whenNarrow);
    }
    std::vector<Entry> m_children;
};

}  // namespace engine
