#include "engine/ui/panels/element.h"

#include <charconv>

#include "engine/core/text/text.h"
#include "engine/ui/panels/panel_builder.h"
#include "engine/ui/theme.h"

namespace engine {

pugi::xml_attribute Element::Attributes::Find(std::string_view name) const {
    for (const pugi::xml_node& from : {outer, node})
        for (const pugi::xml_attribute& attribute : from.attributes())
            if (name == attribute.name()) return attribute;
    return {};
}

std::string_view Element::Name() const {
    return m_attributes.node.name();
}

void Element::Fail(const std::string& complaint) const {
    m_builder.Fail(m_attributes.node, complaint);
}

bool Element::Has(std::string_view attribute) const {
    return m_attributes.Find(attribute);
}

const char* Element::Take(std::string_view attribute) {
    const pugi::xml_attribute found = m_attributes.Find(attribute);
    if (!found) return nullptr;
    m_taken.push_back(found.name());
    return found.value();
}

std::string Element::Text(std::string_view attribute, std::string_view otherwise) {
    const char* value = Take(attribute);
    return value ? std::string(value) : std::string(otherwise);
}

std::vector<float> Element::Numbers(std::string_view attribute, std::initializer_list<size_t> counts) {
    std::vector<float> numbers;
    const char* value = Take(attribute);
    if (!value) return numbers;
    const std::string_view text = value;
    const char* at = text.data();
    const char* end = at + text.size();
    while (at != end) {
        float number = 0;
        const auto read = std::from_chars(at, end, number);
        if (read.ec != std::errc()) break;
        numbers.push_back(number);
        at = read.ptr;
        while (at != end && *at == ' ') ++at;
    }
    if (at == end && std::find(counts.begin(), counts.end(), numbers.size()) != counts.end()) return numbers;
    Fail(std::string(attribute) + "=\"" + value + "\" is not the right number of numbers");
    return {};
}

float Element::Number(std::string_view attribute, float otherwise) {
    const auto numbers = Numbers(attribute, {1});
    return numbers.empty() ? otherwise : numbers[0];
}

int Element::Whole(std::string_view attribute, int otherwise) {
    return static_cast<int>(std::lround(Number(attribute, static_cast<float>(otherwise))));
}

int Element::Choice(std::string_view attribute, std::initializer_list<std::string_view> words, int otherwise) {
    const char* value = Take(attribute);
    if (!value) return otherwise;
    const auto found = std::find(words.begin(), words.end(), value);
    if (found != words.end()) return static_cast<int>(found - words.begin());
    Fail(std::string(attribute) + "=\"" + value + "\" is none of " + Join({words.begin(), words.end()}, ", "));
    return otherwise;
}

bool Element::Flag(std::string_view attribute, bool otherwise) {
    return Choice(attribute, {"false", "true"}, otherwise) == 1;
}

std::string Element::TakeName(std::string_view attribute, std::string_view otherwise, int themeKind) {
    const std::string name = Text(attribute, otherwise);
    if (name.empty() || Theme::Self().Has(static_cast<Theme::Kind>(themeKind), name)) return name;
    Fail("the theme does not know " + std::string(attribute) + "=\"" + name + "\"");
    return std::string(otherwise);
}

std::string Element::StyleName(std::string_view attribute, std::string_view otherwise) {
    return TakeName(attribute, otherwise, static_cast<int>(Theme::Kind::Box));
}
std::string Element::TextStyleName(std::string_view attribute, std::string_view otherwise) {
    return TakeName(attribute, otherwise, static_cast<int>(Theme::Kind::Text));
}
std::string Element::IconName(std::string_view attribute) {
    return TakeName(attribute, {}, static_cast<int>(Theme::Kind::Icon));
}
Colour Element::GetColour(std::string_view attribute, const Colour& otherwise) {
    const std::string name = TakeName(attribute, {}, static_cast<int>(Theme::Kind::Colour));
    return name.empty() ? otherwise : Theme::Self().GetColour(name);
}

void Element::ShownText(std::string_view attribute, Show show) {
    ShownTexts(attribute, [show = std::move(show)](const std::vector<std::string>& texts) { show(Join(texts, "|")); });
}

void Element::ShownTexts(std::string_view attribute, std::function<void(const std::vector<std::string>&)> show) {
    const char* value = Take(attribute);
    if (!value) return;
    std::vector<std::string> texts = Split(value, "|");
    if (std::none_of(texts.begin(), texts.end(), [](const auto& text) { return text.starts_with('@'); }))
        return show(texts);
    m_object.GetOrAdd<KeyedTexts>()->Add([&panels = m_builder.GetPanels(), texts, show] {
        std::vector<std::string> found = texts;
        for (std::string& text : found)
            if (text.starts_with('@')) text = panels.FindText(text.substr(1));
        show(found);
    });
}

std::shared_ptr<const Template> Element::GetTemplate(std::string_view attribute) {
    const char* name = Take(attribute);
    if (!name) return nullptr;
    auto found = m_builder.FindTemplate(name);
    if (!found) Fail(std::string("there is no template \"") + name + "\"");
    return found;
}

}  // namespace engine
