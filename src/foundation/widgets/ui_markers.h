#pragma once
#include "engine/core/component.h"

// Labels for objects of panels: they say what an object is, and do nothing.
namespace ostrel {

class UI_Dropdown : public engine::Component {};
class UI_DropdownBase : public engine::Component {};
class UI_DropdownFilter : public engine::Component {};
class UI_InputFieldBoxed : public engine::Component {};
class UI_InputFieldUnboxed : public engine::Component {};
class UI_ScrollView : public engine::Component {};
class UI_ScrollViewbase : public engine::Component {};
class UI_TextBody : public engine::Component {};
class UI_TextHeader : public engine::Component {};
class UI_Toggle : public engine::Component {};
class UI_ToggleBase : public engine::Component {};

}  // namespace ostrel
