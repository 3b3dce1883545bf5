#pragma once
#include "engine/core/fields.h"
#include "engine/core/records/record.h"
#include "engine/ui/controls/drop_down.h"
#include "foundation/widgets/ui_button.h"

namespace ostrel {

// The layouts that the PDF service offers. They are fetched once a run; a brochure can be made without them.
class ThemeChoice : public engine::Component {
public:
    struct Theme {
        int id = 0;
        std::string name;
        JSON_FIELDS(id, name)
    };
    static constexpr int kMostAttempts = 10;

    void Show();
    void Stop() { m_fetching.Stop(); }
    int ChosenThemeId() const;  // the service's default where there is no list
    void OnWake() override;

private:
    enum class State { Fetching, Failed, Filled };
    void GetThemesList();
    engine::Routine Fetch();
    void ShowState(State state);

    UI_PARTS(engine::DropDown, ThemeSelectionDropdown);
    UI_PARTS(UI_ButtonBase, RefreshThemeListButton);
    UI_PARTS(engine::Object, noThemes, RefreshThemeListSpinner, GetThemeListErrorText);
    std::vector<Theme> m_themes;
    engine::RoutineHandle m_fetching;
};

}  // namespace ostrel
