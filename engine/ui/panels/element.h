#pragma once
#include <functional>
#include <memory>
#include <optional>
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
    Object& GetObject() const { return *m_object; }
    // Where its children and its layout go: the object itself, unless the builder names another.
    Object& Inner() const { return *m_inner; }
    void SetInner(Object& inner) { m_inner = &inner; }

    bool Has(std::string_view attribute) const;
    std::string Text(std::string_view attribute, std::string_view otherwise = {});
    float Number(std::string_view attribute, float otherwise = 0);
    int Whole(std::string_view attribute, int otherwise = 0);
    bool Flag(std::string_view attribute, bool otherwise = false);
    Colour GetColour(std::string_view attribute, const Colour& otherwise = kTransparent);  // a name of the theme
    std::vector<float> Numbers(std::string_view attribute, size_t least, size_t most);
    // Index of the word in the list.
    int Choice(std::string_view attribute, std::initializer_list<std::string_view> words, int otherwise = 0);
    template <class Enum>
    Enum Choice(std::string_view attribute, std::initializer_list<std::string_view> words, Enum otherwise) {
        return static_cast<Enum>(Choice(attribute, words, static_cast<int>(otherwise)));
    }
    // Names that the theme must know.
    std::string StyleName(std::string_view attribute, std::string_view otherwise);  // a box
    std::string IconName(std::string_view attribute);

    // What a reader sees. "@KEY" is looked up, now and whenever the language changes; anything else stands as it is.
    void ShownText(std::string_view attribute, std::function<void(const std::string&)> show);

    std::shared_ptr<const Template> GetTemplate(std::string_view attribute);

    void Fail(const std::string& complaint) const;  // with file and line

private:
    friend class PanelBuilder;
    struct Source;
    Element(PanelBuilder& builder, const Source& source, Object& object);
    std::optional<std::string_view> Take(std::string_view attribute);
    PanelBuilder& m_builder;
    const Source& m_source;
    Object* m_object;
    Object* m_inner;
    std::vector<std::string_view> m_taken;
};

}  // namespace engine
