#pragma once
#include <variant>

#include "engine/core/component.h"
#include "engine/core/fields.h"
#include "engine/gfx/texture.h"

namespace ostrel {

// Fills a container with copies of its template, and each copy with texts, pictures and actions in one call.
class LayoutHelper {
public:
    // On the container: holds its <template name="ELEMENT">.
    class Container : public engine::Component {
    public:
        UI_PARTS(engine::Template, ELEMENT);
    };
    struct Element {
        std::string name;  // a path below the copy; empty: the copy itself
        std::variant<std::monostate, std::string, engine::Shared<engine::Texture>, std::function<void()>> value;
    };

    explicit LayoutHelper(engine::Object& container);
    // Without a name it is numbered. Null without a template.
    engine::Object* AddElement(const std::optional<std::string>& name, const std::vector<Element>& values);
    void Clear();
    std::vector<engine::Ref<engine::Object>> elements() const { return m_elements; }

private:
    engine::Ref<engine::Object> m_root;
    std::shared_ptr<const engine::Template> m_template;
    std::vector<engine::Ref<engine::Object>> m_elements;
};

}  // namespace ostrel
