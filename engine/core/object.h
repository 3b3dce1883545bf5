#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/rect.h"
#include "engine/core/ref.h"
#include "engine/core/transform.h"

namespace engine {

class Component;
class Template;
class World;

// A node of the scene: name, children in order, components. An object with a rectangle belongs to the interface,
// one without to a 3D scene.
class Object final : public Referable {
public:
    ~Object() override;

    World& GetWorld() const { return m_world; }
    const std::string& Name() const { return m_name; }
    void SetName(std::string name) { m_name = std::move(name); }

    // Children. Positions past the end mean the end.
    Object* AddChild(std::string name, bool active = true);
    Object* Parent() const { return m_parent; }
    void SetParent(Object& parent, bool keepWorldPose = false);
    int ChildCount() const { return static_cast<int>(m_children.size()); }
    Object* Child(int index) const { return m_children[static_cast<size_t>(index)].get(); }
    int ChildIndex() const;
    void SetChildIndex(int index);
    Object* Find(std::string_view path) const;      // "name" or "name/child", below this object
    Object* FindDeep(std::string_view name) const;  // the first of that name anywhere below
    bool IsBelow(const Object& ancestor) const;

    bool IsActive() const { return m_active; }
    bool IsActiveInHierarchy() const;
    void SetActive(bool active);

    // Takes effect in the call: references read empty, it leaves its parent, routines and tweens end without
    // callbacks, OnDestroy runs. The memory goes at the end of the frame.
    void Destroy();
    void DestroyChildren();
    void DestroyComponent(Component& component);

    template <class T, class... Args>
    T* Add(Args&&... args);  // in component.h
    template <class T>
    T* Get() const {
        for (const auto& component : m_components)
            if (auto* found = dynamic_cast<T*>(component.get())) return found;
        return nullptr;
    }
    template <class T>
    T* GetOrAdd() {
        T* found = Get<T>();
        return found ? found : Add<T>();
    }
    template <class T>
    T* GetInParents() const {  // this object included
        for (const Object* object = this; object; object = object->m_parent)
            if (T* found = object->Get<T>()) return found;
        return nullptr;
    }
    template <class T>
    T* GetInChildren() const {  // this object included
        if (T* found = Get<T>()) return found;
        for (const auto& child : m_children)
            if (T* found = child->GetInChildren<T>()) return found;
        return nullptr;
    }
    const std::vector<std::unique_ptr<Component>>& Components() const { return m_components; }

    bool HasRect() const { return m_rect != nullptr; }
    Rect& GetRect() const { return *m_rect; }
    Rect& AddRect();
    Transform& GetTransform() { return m_transform; }
    const Transform& GetTransform() const { return m_transform; }

    int layer = 0;  // 0 to 31: which cameras see it

    // What the interface has to do again for this object or something below it.
    enum Change : uint8_t { kDrawing = 1, kLayout = 2 };
    void Touch(uint8_t changes);
    uint8_t Changes() const { return m_changes; }
    void ClearChanges(uint8_t changes) { m_changes &= static_cast<uint8_t>(~changes); }

private:
    friend class World;
    friend class Component;
    Object(World& world, std::string name);
    void Attach(std::unique_ptr<Component> component, bool hasFrame, bool hasLateFrame);
    void Activate();
    void Deactivate();
    void EndLifeDeep(std::vector<Component*>& components);
    void CollectActive(std::vector<Ref<Component>>& components) const;

    World& m_world;
    std::string m_name;
    bool m_active = true;
    uint8_t m_changes = 0;
    Object* m_parent = nullptr;
    std::vector<std::unique_ptr<Object>> m_children;
    std::vector<std::unique_ptr<Component>> m_components;
    std::unique_ptr<Rect> m_rect;
    Transform m_transform;
};

// Something that can be built again and again: a cell of a list, a panel, a model.
class Template {
public:
    virtual ~Template() = default;
    // Adds the tree below `parent`; its root is inactive until Instantiate lets it wake.
    virtual Object* Build(Object& parent) const = 0;
};

// Wake and enable hooks of the whole tree have run when this returns.
Object* Instantiate(const Template& from, Object& parent);

}  // namespace engine
