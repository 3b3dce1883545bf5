#pragma once
#include <memory>
#include <string>

namespace ostrel {

class SavedataCustom;
class SavedataCustomBundle;
class SavedataKit;

// What is open in the editors. Where there is no editor, nothing is.
std::shared_ptr<SavedataKit> KitInBuilder();
bool IsConfiguratorOpen();
std::shared_ptr<SavedataCustom> CustomInConfigurator();
bool IsCustomInConfiguratorTemporary();  // it belongs to no team yet
bool HasWorkWithoutTeam();               // in either editor

bool CanSaveCustomFromConfigurator();  // it is new, and no first save is under way
// The new design goes into a team's bundle, with its category.
void SaveCustomFromConfigurator(const std::shared_ptr<SavedataCustomBundle>& bundle, int category,
                                const std::string& categoryText);

}  // namespace ostrel
