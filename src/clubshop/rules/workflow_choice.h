#pragma once
#include <string>
#include <vector>

#include "accounts/users/ostrel_user_data.h"
#include "foundation/enums.h"

namespace ostrel {

// A shop on its way to a kit's patch workflow: first club shop or supply, then, where it has the right to choose, the
// laboratory or its own hub.
class WorkflowChoice {
public:
    enum class Purpose { None, ClubShop, Supply };
    // What in the kit rules a way out.
    struct Content {
        bool hasFreeAreas = false;
        bool hasLaboratoryFreeAreas = false;
        bool hasNamePatch = false;
        bool fontsSuitClubShopLab = true;
        bool fontsSuitSupplyLab = true;
    };
    struct Way {
        bool isShown = false;
        bool takesInput = false;
        bool isChosen = false;
    };

    WorkflowChoice() = default;
    WorkflowChoice(const OstrelUserData& shop, Enums::CSPatchWorkflow current, Content content);

    void ChoosePurpose(Purpose purpose);
    void ChooseLaboratory();
    void ChooseHub();

    Purpose GetPurpose() const { return m_purpose; }
    Way Laboratory() const;
    Way Hub() const;
    Enums::CSPatchWorkflow Chosen() const { return m_chosen; }
    bool CanConfirm() const;
    bool HasLostLaboratory() const;
    std::vector<std::string> DisclaimerKeys() const;

private:
    bool HasSecondStep() const;

    OstrelUserData m_shop;
    Content m_content;
    Enums::CSPatchWorkflow m_previous = Enums::CSPatchWorkflow::NONE;
    Enums::CSPatchWorkflow m_chosen = Enums::CSPatchWorkflow::NONE;
    Purpose m_purpose = Purpose::None;
};

}  // namespace ostrel
