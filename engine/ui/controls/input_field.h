#pragma once
#include "engine/ui/controls/field.h"
#include "engine/ui/controls/shows_text.h"

namespace engine {

// What copy and paste go through: the window brings the system's.
class Clipboard {
public:
    virtual ~Clipboard() = default;
    virtual std::string Text() const { return m_text; }
    virtual void SetText(std::string text) { m_text = std::move(text); }
    static Clipboard& Current();
    static void Replace(std::unique_ptr<Clipboard> clipboard);  // null: one in memory

private:
    std::string m_text;
};

enum class ContentType : uint8_t { Any, Digits, Decimal, Email, Password };

class InputField : public Field, public TakesDrag, public TakesClick, public ShowsText {
public:
    Event<const std::string&> onChanged;
    Event<const std::string&> onEndEdit;  // Enter, Escape or another thing selected, once for each time of editing
    Event<> onSelected;
    Event<> onDeselected;

    const std::string& Text() const { return m_text; }
    void SetText(std::string text);
    void SetTextWithoutNotify(std::string text);
    std::string ShownText() const override;

    // Of what is typed or pasted, in UTF-16 units; text set by code keeps its length. 0: none.
    void SetCharacterLimit(int units);
    int CharacterLimit() const { return m_characterLimit; }
    void ShowCount(bool show);  // "10/20" at the end
    void SetContentType(ContentType type);
    void SetMultiLine(bool multiLine);
    bool isReadOnly = false;

    void StartEditing();  // selects the field, all of its text chosen
    void StopEditing();
    bool IsEditing() const { return HasFocus(); }
    void MoveCaret(size_t byte, bool extendsSelection = false);
    size_t Caret() const { return m_caret; }
    std::string SelectedText() const;

    void OnSelect() override;
    void OnDeselect() override;
    void OnSubmit() override;
    bool OnKey(const InputEvent& event) override;
    void OnText(const std::string& text) override;
    void OnPointerDown(PointerEvent& event) override;
    void OnClick(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnDisable() override;
    Wish HeightWish(float width) const override;
    void Draw(DrawList& list, const Box& box) override;

private:
    bool Accepts(char32_t character, size_t at, std::string_view text) const;
    void Replace(size_t first, size_t end, std::string_view with);
    void Type(std::string_view text);
    void EndEdit();
    void Changed();
    void ScrollToCaret();
    void Blink();
    size_t ByteAt(const PointerEvent& event) const;
    std::string Displayed() const;  // dots for a password
    size_t ToDisplayed(size_t byte) const;
    size_t FromDisplayed(size_t byte) const;
    const TextLayout& Layout(float width) const;
    glm::vec2 TextOrigin(const Box& inner, const TextLayout& layout) const;
    void DrawContent(DrawList& list, const Box& inner);

    std::string m_text;
    int m_characterLimit = 0;
    ContentType m_contentType = ContentType::Any;
    bool m_isMultiLine = false;
    bool m_showsCount = false;
    bool m_isEditing = false;
    bool m_isCaretShown = true;
    size_t m_caret = 0;   // bytes of m_text
    size_t m_anchor = 0;  // the other end of the selection
    glm::vec2 m_scroll{0};
    float m_columnX = -1;  // that Up and Down try to keep
    mutable std::shared_ptr<const TextLayout> m_layout;
    mutable float m_layoutWidth = -1;
};

}  // namespace engine
