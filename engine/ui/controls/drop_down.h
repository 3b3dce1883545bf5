#pragma once
#include "engine/ui/controls/field.h"
#include "engine/ui/controls/shows_text.h"

namespace engine {

// One of several texts; -1 means that none is chosen. The caption follows the choice and can be set apart from it.
class DropDown : public Field, public TakesClick, public TakesCancel, public ShowsText {
public:
    Event<int> onChanged;

    int Index() const { return m_index; }
    void SetIndex(int index);
    void SetIndexWithoutNotify(int index);

    const std::vector<std::string>& Options() const { return m_options; }
    // None of these notifies or refreshes the caption. Clearing leaves -1.
    void SetOptions(std::vector<std::string> options);
    void AddOption(std::string text);
    void ClearOptions();
    void SetOptionText(int index, std::string text);

    const std::string& ShownCaption() const { return m_shown; }
    void SetShownCaption(std::string text);
    void RefreshCaption();  // the chosen option's text
    std::string ShownText() const override { return m_shown; }

    bool IsOpen() const { return static_cast<bool>(m_list); }
    void Open();
    void Close();

    void OnClick(PointerEvent& event) override;
    void OnSubmit() override;
    bool OnCancel() override;
    bool OnKey(const InputEvent& event) override;
    void OnDisable() override;
    void Draw(DrawList& list, const Box& box) override;

private:
    void Choose(int index);
    std::vector<std::string> m_options;
    int m_index = -1;
    std::string m_shown;
    Ref<Object> m_list;
};

}  // namespace engine
