/*
 * Declares three kinds of row: a folding section, a clickable entry and a preset with two buttons.
 * Each is filled through Compile, and a section hands out its container through Entries so that
 * others can put rows into it.
 */
#pragma once
#include "engine/core/fields.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/image.h"
#include "engine/ui/controls/label.h"

// The rows of the developer tools.
namespace ostrel {

class SavedataBase;

// A header that shows and hides its entries.
class ToolEditorSection : public engine::Component {
public:
    void Compile(const std::string& title);
    engine::Object& Entries() const { return *containerEntry; }

private:
    void OnSectionClick();
    UI_PARTS(engine::Button, button);
    UI_PARTS(engine::Object, containerEntry);
};

class ToolEditorSectionEntry : public engine::Component {
public:
    // An empty swatch means an entry without an icon.
    void Compile(const std::string& text, std::optional<engine::Colour> swatch, std::function<void()> onClick);

private:
    UI_PARTS(engine::Label, title);
    UI_PARTS(engine::Icon, img);
};

class PresetSaveDataEntryUI : public engine::Component {
public:
    // The record is used for its texts during the call; the two functions are kept for later
    // clicks.
    void Compile(const SavedataBase& record, std::function<void()> onCreate, std::function<void()> onView,
                 const std::string& quantityText);

private:
    UI_PARTS(engine::Button, buttonCreate, buttonView);
    UI_PARTS(engine::Label, presetName, presetID, quantity);
};

}  // namespace ostrel
