#pragma once

namespace engine {

class Button;
class Element;
class InputField;
class Label;

// Take the attributes of <label>, <button> and <input>, for classes of the application that replace the engine's.
void ReadLabel(Element& element, Label& label);
void ReadButton(Element& element, Button& button);
void ReadInput(Element& element, InputField& input);

}  // namespace engine
