#pragma once
#include <functional>
#include <memory>

#include "clubshop/rules/action_table.h"
#include "foundation/singleton.h"

namespace ostrel {

class SavedataKit;

// Puts kits on sale, and opens clubs to their buyers. What the online shop answers is stored on the kit of the request;
// the screen is touched only while that kit is the open one.
class ClubShopPublicationManager : public Singleton<ClubShopPublicationManager> {
public:
    using Kit = std::shared_ptr<SavedataKit>;

    ClubShopPublicationManager() { _dontDestryOnLoad = false; }

    // Each of these asks the user first.
    void PublishKit(const Kit& kit, const std::string& clubID, std::function<void()> takePrices);  // from the wizard
    void WaitForPatches(const Kit& kit);  // in place of the publication, which follows when they are there
    void StartSetClubVisibility(const Kit& kit);

    // No answer when the list of clubs cannot be had, or lacks the kit's.
    void AskOnlineShop(KitActions::Question question, const Kit& kit, std::function<void(bool)> onAnswer);

private:
    engine::Routine Publish(Kit kit, std::string clubID);
    void OnPublished(const Kit& kit);
    void OnPublishedWithPatches(const Kit& kit);
    void MakeVisible(const Kit& kit, std::function<void(bool isVisible)> onAnswer);
};

}  // namespace ostrel
