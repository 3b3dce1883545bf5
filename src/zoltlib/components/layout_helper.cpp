/*
 * Builds list entries from a template and hands each value to the control that can show it. The
 * constructor takes the template from the Container on the object. AddElement() copies it,
 * remembers the copy and sends each given value through the Show() overload for its type, and
 * Clear() destroys the remembered copies.
 */
#include "zoltlib/components/layout_helper.h"

#include "engine/core/log.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/image.h"
#include "engine/ui/controls/label.h"

namespace ostrel {
namespace {

template <class Value>
bool IsGiven(const Value& value) {
    // An empty text counts as given, so it can blank a label. A null picture or an empty action
    // does not.
    if constexpr (std::is_same_v<Value, std::string>)
        return true;
    else if constexpr (std::is_same_v<Value, std::monostate>)
        return false;
    else
        return static_cast<bool>(value);
}

// std::visit needs an overload for every alternative; IsGiven() keeps this one from being reached.
void Show(engine::Object&, std::monostate) {}

void Show(engine::Object& target, const std::string& text) {
    if (auto* label = target.Get<engine::Label>()) label->SetText(text);
    if (auto* button = target.Get<engine::Button>()) button->SetText(text);
}

void Show(engine::Object& target, const engine::Shared<engine::Texture>& picture) {
    if (auto* image = target.Get<engine::Image>(); image) image->SetTexture(picture);
}

void Show(engine::Object& target, const std::function<void()>& action) {
    if (auto* button = target.Get<engine::Button>(); button) button->onClick.Add(button, action);
}

}  // namespace

LayoutHelper::LayoutHelper(engine::Object& container) : m_root(&container) {
    if (const auto* holder = container.Get<Container>()) m_template = holder->ELEMENT;
    if (!m_template) engine::LogError("ELEMENT not found in " + container.Name());
}

engine::Object* LayoutHelper::AddElement(const std::optional<std::string>& name, const std::vector<Element>& values) {
    if (!m_template || !m_root) return engine::LogError("ELEMENT not found"), nullptr;
    engine::Object& added = *engine::Instantiate(*m_template, *m_root);
    // The number is the count of copies before this one, so the first is "0", and numbering starts
    // again after Clear().
    added.SetName(name.value_or(std::to_string(m_elements.size())));
    m_elements.emplace_back(&added);
    for (const Element& entry : values) {
        if (!std::visit([](const auto& value) { return IsGiven(value); }, entry.value)) continue;
        if (engine::Object* target = entry.name.empty() ? &added : added.Find(entry.name))
            std::visit([target](const auto& value) { Show(*target, value); }, entry.value);
        else
            engine::LogError("Child not found in LayoutHelper: " + entry.name);
    }
    return &added;
}

void LayoutHelper::Clear() {
    // The list is emptied before anything is destroyed. Copies that are already gone are skipped.
    for (const auto& element : std::exchange(m_elements, {}))
        if (element) element->Destroy();
}

}  // namespace ostrel
