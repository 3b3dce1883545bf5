#pragma once

namespace engine {
class Object;
}

namespace ostrel {

// The arrow of a section: down while it is closed, up while it is open.
void TurnArrow(engine::Object& arrow, bool isExpanded);

}  // namespace ostrel
