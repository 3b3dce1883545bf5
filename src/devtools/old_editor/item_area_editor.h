#pragma once
#include "devtools/old_editor/logo_manager_old.h"
#include "devtools/parts/tool_parts.h"
#include "engine/gfx/stage/model.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/input_field.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/group.h"

namespace ostrel {

// Shows where the areas of Areas.csv land on a product: each gets a grid in the old editor. The selected one can be
// moved and resized, and all values copied out for the table.
class ItemAreaEditor : public engine::Component, public engine::Findable<ItemAreaEditor> {
public:
    std::vector<OstrelSport> sportFilter{OstrelSport::FOOTBALL, OstrelSport::RUGBY};

    void Init(LogoManagerOLD& editor, engine::Object& stage);

    void NextProduct() { BrowseProducts(1); }
    void PrevProduct() { BrowseProducts(-1); }
    void NextTemplate() { BrowseTemplates(1); }  // only the label changes
    void PrevTemplate() { BrowseTemplates(-1); }
    void EditProduct();
    void MoveArea(float x, float y);
    void ResizeArea(float x, float y);
    void GetAreasProjectorsData();

    void OnFrame() override;

private:
    void BrowseProducts(int step);
    void BrowseTemplates(int step);
    void SelectProduct(int index);
    void SelectTemplate(int index);
    bool IsProductSportOk(int index) const;
    bool IsTemplateValidForItem(int index) const;
    void ShowLoading(bool isLoading);
    void InstantiateShirt_Completed(const engine::Model& model, int index);
    void RegenAreaTexture(ProjectedArea& area);

    UI_PARTS(ModelView, magliaCam);
    UI_PARTS(engine::Label, lblProduct, lblTemplate);
    UI_PARTS(engine::Button, btnEdit);
    UI_PARTS(engine::Slider, sliderRot, sliderAlpha);
    UI_PARTS(engine::Object, areaButtons);
    UI_PARTS(engine::Group, areaTool);
    UI_PARTS(engine::InputField, areasInputField, projsInputField, areaNamesInputField);
    engine::Colour gridFillColor, gridLineColor;
    float areaMoveInc = 2, areaSizeInc = 2, opacity = 0.75f;
    UI_FIELDS(gridFillColor, gridLineColor, areaMoveInc, areaSizeInc, opacity)

    engine::Ref<LogoManagerOLD> m_editor;
    engine::Ref<engine::Object> m_stage, currentItem;
    std::vector<OstrelProductDescriptor> productsDB;
    std::vector<OstrelTemplateDescriptor> templatesDB;
    int currentProdId = -1;  // the loaded one
    int wantedProdIt = 0, currentTemplateId = 0;
};

}  // namespace ostrel
