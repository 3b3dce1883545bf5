#pragma once
#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/colour.h"
#include "engine/core/object.h"

namespace engine {

class PanelBuilder;

// An element of a panel file while its object is being built. Attributes that nobody asks for are errors.
class Element {
public:
    std::string_view Name() const;  // "button"
    Object& GetObject() const { return m_object; }
    // Where its children and its layout go: the object itself, unless the builder names another.
    Object& Inner() const { return *m_inner; }
    void SetInner(Object& inner) { m_inner = &inner; }

    bool Has(std::string_view attribute) const;
    std::string Text(std::string_view attribute, std::string_view otherwise = {});
    float Number(std::string_view attribute, float otherwise = 0);
    int Whole(std::string_view attribute, int otherwise = 0);
    bool Flag(std::string_view attribute, bool otherwise = false);
    // As many numbers as one of the counts says: "8" or "8 16 8 16".
    std::vector<float> Numbers(std::string_view attribute, std::initializer_list<size_t> counts);
    // The place of the word in the list.
    int Choice(std::string_view attribute, std::initializer_list<std::string_view> words, int otherwise = 0);

    // Names that the theme must know.
    std::string StyleName(std::string_view attribute, std::string_view otherwise);  // of a box
    std::string TextStyleName(std::string_view attribute, std::string_view otherwise);
    std::string IconName(std::string_view attribute);
    Colour GetColour(std::string_view attribute, const Colour& otherwise = kTransparent);

    // What a reader sees. "@KEY" is looked up, now and whenever the language changes; anything else stands as it is.
    using Show = std::function<void(const std::string&)>;
    void ShownText(std::string_view attribute, Show show);
    // Several of them, with "|" between.
    void ShownTexts(std::string_view attribute, std::function<void(const std::vector<std::string>&)> show);

    // A <template> of the same file, else a file of that name.
    std::shared_ptr<const Template> GetTemplate(std::string_view attribute);

    void Fail(const std::string& complaint) const;  // with file and line

private:
    friend class PanelBuilder;
    friend class ComponentBinder;
    struct Attributes;  // of the element, and of the <include> that brought it in
    Element(PanelBuilder& builder, const Attributes& attributes, Object& object)
        : m_builder(builder), m_attributes(attributes), m_object(object), m_inner(&object) {}
    const char* Take(std::string_view attribute);  // null when it is absent
    std::string TakeName(std::string_view attribute, std::string_view otherwise, int themeKind);

    PanelBuilder& m_builder;
    const Attributes& m_attributes;
    Object& m_object;
    Object* m_inner;
    std::vector<std::string_view> m_taken;
};

}  // namespace engine
