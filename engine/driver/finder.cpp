#include "engine/driver/finder.h"

#include <cxxabi.h>

#include <typeinfo>

#include "engine/core/text/text.h"
#include "engine/ui/controls/control.h"
#include "engine/ui/controls/shows_text.h"
#include "engine/ui/group.h"
#include "engine/ui/interface.h"

namespace engine {

namespace {

void Collect(Object& object, Box clip, int depth, std::vector<Seen>& visible) {
    const Group* group = object.Get<Group>();
    const Rect& rect = object.GetRect();
    if ((group && group->Opacity() <= 0) || rect.Scale().x == 0 || rect.Scale().y == 0) return;
    const Box box = rect.ToCanvas().Around(rect.Local());
    const Box seen = box.Cut(clip);
    if (!seen.IsEmpty()) {
        const auto* text = object.Get<ShowsText>();
        visible.push_back({&object, depth, seen, text ? Replace(text->ShownText(), "\u00A0", " ") : std::string()});
    }
    if (object.Get<ClipChildren>()) {
        if (seen.IsEmpty()) return;
        clip = seen;
    }
    for (int i = 0; i < object.ChildCount(); ++i) {
        Object* child = object.Child(i);
        if (child->IsActive() && child->HasRect() && !child->Get<Canvas>()) Collect(*child, clip, depth + 1, visible);
    }
}

bool Matches(const Seen& seen, std::string_view target, bool isText, bool exact) {
    if (isText) return exact ? seen.text == target : seen.text.find(target) != std::string::npos;
    const size_t slash = target.rfind('/');
    if (seen.object->Name() != target.substr(slash == std::string_view::npos ? 0 : slash + 1)) return false;
    const Object* above = seen.object->Parent();
    while (slash != std::string_view::npos && above) {  // any ancestor may carry the rest of the path
        Seen parent{.object = const_cast<Object*>(above), .box = {}, .text = {}};
        if (Matches(parent, target.substr(0, slash), false, true)) return true;
        above = above->Parent();
    }
    return slash == std::string_view::npos;
}

std::string TypeName(const Object& object) {
    const Component* best = nullptr;
    for (const auto& component : object.Components()) {
        const bool isControl = dynamic_cast<const Control*>(component.get()) != nullptr;
        if (!best || isControl || dynamic_cast<const ShowsText*>(component.get())) best = component.get();
        if (isControl) break;
    }
    if (!best) return "object";
    int status = 0;
    char* name = abi::__cxa_demangle(typeid(*best).name(), nullptr, nullptr, &status);
    std::string type = name ? name : "object";
    std::free(name);
    return type.substr(type.rfind(':') + 1);
}

}  // namespace

std::vector<Seen> FindVisible(Interface& interface) {
    std::vector<Seen> visible;
    const glm::vec2 size = interface.CanvasSize(), bleed = interface.Bleed();
    const Box screen{-bleed.x, -bleed.y, size.x + 2 * bleed.x, size.y + 2 * bleed.y};
    for (Canvas* canvas : interface.CanvasesBackToFront()) {
        const Object* parent = canvas->GetObject().Parent();
        if (parent && parent->HasRect() && Group::Opacity(*parent) <= 0) continue;
        Collect(canvas->GetObject(), screen, 0, visible);
    }
    return visible;
}

const Seen* FindTarget(const std::vector<Seen>& visible, std::string_view target, std::string& reason) {
    size_t wanted = 1;
    const size_t number = target.rfind('#');
    if (number != std::string_view::npos && number + 1 < target.size() &&
        target.find_first_not_of("0123456789", number + 1) == std::string_view::npos) {
        wanted = static_cast<size_t>(std::stoi(std::string(target.substr(number + 1))));
        target = target.substr(0, target.find_last_not_of(' ', number - 1) + 1);
    }
    const bool isText = target.size() >= 2 && target.front() == '"' && target.back() == '"';
    if (isText) target = target.substr(1, target.size() - 2);
    size_t found = 0;
    for (const bool exact : {true, false}) {  // "Save" means the button "Save" before "Save kit"
        found = 0;
        for (const Seen& seen : visible)
            if (Matches(seen, target, isText, exact) && ++found == wanted) return &seen;
        if (!isText) break;
    }
    reason = found > 0 ? "there are only " + std::to_string(found) + " of them" : "it is not on the screen";
    return nullptr;
}

std::string WhyNotPressable(Interface& interface, const Seen& target) {
    const Object* hit = interface.GetPointer().Hit(target.box.Centre());
    if (!hit) return "nothing takes a press there";
    // A text may lie on the button that takes the press for it.
    const Object* taker = hit;
    while (taker && !taker->Get<TakesClick>() && !taker->Get<TakesPointerDown>()) taker = taker->Parent();
    const bool isReached = hit == target.object || hit->IsBelow(*target.object) || target.object->IsBelow(*hit) ||
                           (taker && (taker == target.object || target.object->IsBelow(*taker)));
    if (!isReached) return "it is covered by \"" + hit->Name() + "\"";
    if (const auto* control = target.object->GetInParents<Control>(); control && !control->IsUsable())
        return "it is disabled";
    return {};
}

std::string Describe(const Seen& seen) {
    const auto whole = [](float value) { return std::to_string(std::lround(value)); };
    std::string line = TypeName(*seen.object) + " " + seen.object->Name();
    if (!seen.text.empty()) line += " \"" + seen.text + "\"";
    line +=
        " " + whole(seen.box.x) + "," + whole(seen.box.y) + " " + whole(seen.box.width) + "x" + whole(seen.box.height);
    if (const auto* control = seen.object->Get<Control>()) {
        if (!control->IsUsable()) line += " disabled";
        if (control->HasFocus()) line += " focused";
    }
    return line;
}

}  // namespace engine
