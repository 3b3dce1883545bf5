#pragma once
#include "engine/core/component.h"
#include "engine/core/fields.h"
#include "engine/ui/controls/recycling_list.h"
#include "patches/rules/codes/personalization_code_manager.h"

namespace ostrel {

// The codes that the server offers for a field: the booked ones, then the free ones.
class PersonalizationCodeListController : public engine::Component, public engine::ListSource {
public:
    engine::Event<const std::string&> OnButtonPressed;

    void OnWake() override;
    void ShowLoading();
    void Compile(const PersonalizationCodes& codes);
    engine::Object* FirstCode() const;  // of those in sight; null: there is none

    int GetNumberOfCells(engine::RecyclingList&) override { return static_cast<int>(scrollerData.size()); }
    float GetCellViewSize(engine::RecyclingList&, int dataIndex) override;
    engine::ListCell* GetCellView(engine::RecyclingList& list, int dataIndex, int cellIndex) override;

private:
    struct CodeData {
        std::string text;
        bool isTitle = false;
        bool booked = false;
    };
    void Reload();
    void Place(float height);

    UI_PARTS(engine::RecyclingList, scroller);
    UI_PARTS(engine::Template, titleRow, suggestedRow, bookedRow);
    float titleHeight = 40, buttonHeight = 48, maxHeight = 320;
    UI_FIELDS(titleHeight, buttonHeight, maxHeight)
    std::vector<CodeData> scrollerData;
};

}  // namespace ostrel
