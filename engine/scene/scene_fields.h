#pragma once
#include "engine/core/component.h"
#include "engine/core/fields.h"
#include "engine/core/records/named_enum.h"
#include "engine/gfx/texture.h"
#include "engine/ui/input.h"

namespace engine {

// Settings of a 3D component from the attributes of its element. Beyond what UI_FIELDS takes: vectors ("0 1.5 0"), keys
// ("F2"), pictures (a file below data/), and other objects by the name that they were given further up in the file, or
// below the element.
class SceneFieldBinder {
public:
    SceneFieldBinder(FieldBinder& binder, Component& owner) : m_binder(binder), m_owner(owner) {}

    template <class T>
    void Bind(std::string_view name, T& field) {
        m_binder.Bind(name, field);
    }
    template <int Count, class T>
    void Bind(std::string_view name, glm::vec<Count, T>& field) {
        const std::vector<float> numbers = Numbers(name, Count);
        for (size_t i = 0; i < numbers.size(); ++i) field[static_cast<int>(i)] = static_cast<T>(numbers[i]);
    }
    template <class T>
    void Bind(std::string_view name, Ref<T>& field) {
        Object* named = Named(name);
        if (!named) return;
        if constexpr (std::is_same_v<T, Object>)
            field = named;
        else
            field = named->Get<T>();
    }
    void Bind(std::string_view name, Key& field);
    void Bind(std::string_view name, Shared<Texture>& field);

private:
    std::string Text(std::string_view name);
    std::vector<float> Numbers(std::string_view name, size_t count);  // none when it is absent or wrong
    Object* Named(std::string_view name);
    void Complain(std::string_view name, const std::string& text) const;
    FieldBinder& m_binder;
    Component& m_owner;
};

// The elements <object> and <camera> for panel files.
void AddSceneElements();

}  // namespace engine

#define SCENE_FIELDS(...) SCENE_FIELDS_WITH_BASE(::engine::Component, __VA_ARGS__)
#define SCENE_FIELDS_WITH_BASE(Base, ...)                     \
    void BindFields(::engine::FieldBinder& fields) override { \
        Base::BindFields(fields);                             \
        ::engine::SceneFieldBinder binder(fields, *this);     \
        ENGINE_FOR_EACH(ENGINE_UI_FIELD, __VA_ARGS__)         \
    }
