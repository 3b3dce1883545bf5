#pragma once
#include "engine/ui/controls/field.h"
#include "engine/ui/controls/shows_text.h"

namespace engine {

// One of several texts; -1 means that none is chosen. The caption shows the choice and can be set apart from it.
class DropDown : public Field, public TakesClick, public ShowsText {
public:
    DropDown();
    Event<int> onChanged;

    int Index() const { return m_index; }
    void SetIndex(int index);
    void SetIndexWithoutNotify(int index);
    void NotifyChanged();  // as if the present option had just been chosen

    const std::vector<std::string>& Options() const { return m_options; }
    // These neither notify nor refresh the caption, so a listener may rebuild the list while it is told.
    void SetOptions(std::vector<std::string> options);
    void AddOption(std::string text);
    void ClearOptions();  // leaves -1 where there is a placeholder, else 0
    void SetOptionText(int index, std::string text);

    const std::string& ShownCaption() const { return m_shown.text; }
    void SetShownCaption(std::string text);
    void RefreshCaption();
    std::string ShownText() const override { return m_shown.text.empty() ? Placeholder() : m_shown.text; }

    bool IsOpen() const { return static_cast<bool>(m_layer); }
    void Open();
    void Close();

    void OnClick(PointerEvent& event) override;
    void OnSubmit() override { IsOpen() ? ChooseMarked() : Open(); }
    bool OnKey(const InputEvent& event) override;
    void OnDisable() override;

protected:
    void DrawContent(DrawList& list, const Box& inner, const Colour& colour) override;
    bool IsActiveField() const override;

private:
    class Layer;
    void Choose(int index);
    void ChooseMarked();
    std::vector<std::string> m_options;
    int m_index = -1;
    IconText m_shown;
    Ref<Layer> m_layer;
};

}  // namespace engine
