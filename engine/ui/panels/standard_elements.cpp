#include "engine/ui/panels/standard_elements.h"
#include "engine/core/files/files.h"
#include "engine/core/files/shipped.h"
#include "engine/core/text/numbers.h"
#include "engine/core/text/text.h"
#include "engine/gfx/codecs.h"
#include "engine/ui/controls/badge.h"
#include "engine/ui/controls/drop_down.h"
#include "engine/ui/controls/image.h"
#include "engine/ui/controls/input_field.h"
#include "engine/ui/controls/label.h"
#include "engine/ui/controls/progress.h"
#include "engine/ui/controls/recycling_list.h"
#include "engine/ui/controls/shape.h"
#include "engine/ui/controls/slanted_shape.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/controls/tabs.h"
#include "engine/ui/focus.h"
#include "engine/ui/layout.h"
#include "engine/ui/panels/panel_builder.h"

namespace engine {
namespace {

// The member functions that texts go to, for any control that has them.
template <class T>
Element::Show To(T* control, void (T::*set)(std::string)) {
    return [control, set](const std::string& text) { (control->*set)(text); };
}

void BuildPanel(Element& element) {
    Object& object = element.GetObject();
    if (element.Has("style")) {
        const auto style = element.StyleName("style", "paper");
        Shape* shape = element.Flag("slanted") ? object.Add<SlantedShape>(style) : object.Add<Shape>(style);
        shape->isGround = element.Flag("ground");
    }
    if (const int scope = element.Choice("focusScope", {"false", "true", "dialog"}, 0); scope > 0)
        object.Add<FocusScope>()->isDialog = scope == 2;
    const int choice = element.Choice("choice", {"one", "one-or-none"}, -1);
    if (choice >= 0) object.Add<ToggleGroup>()->allowsNone = choice == 1;
}

void BuildLine(Element& element) {
    element.GetObject().Add<Shape>("line");
    if (!element.GetObject().Parent()->Get<Layout>()) return;
    const bool isUpright = element.GetObject().Parent()->Get<HorizontalLayout>();
    auto* item = element.GetObject().Add<LayoutItem>();
    item->Set(isUpright ? Wish{1, 1} : Wish{0, 0, 1}, isUpright ? Wish{0, 0, 1} : Wish{1, 1});
}

}  // namespace

void ReadLabel(Element& element, Label& label) {
    label.SetStyle(element.TextStyleName("style", "body"));
    if (element.Has("colour")) label.SetColour(element.GetColour("colour"));
    label.SetVerticalAlign(static_cast<VerticalAlign>(element.Choice("valign", {"top", "middle", "bottom"}, 0)));
    label.ChangeStyle([&](TextStyle& style) {
        style.align = static_cast<TextAlign>(element.Choice("align", {"left", "centre", "right"}, 0));
        style.wrap = element.Flag("wrap", true);
        style.maximumLines = element.Whole("lines");
        style.hasTags = element.Flag("tags", element.Flag("links"));
        style.minimumSize = element.Number("smallest");  // shrinks to this size before it is cut
        if (style.minimumSize > 0) style.maximumSize = style.size;
    });
    element.ShownText("text", To(&label, &Label::SetText));
    if (element.Flag("links")) element.GetObject().Add<LabelLinks>();
}

namespace {

void BuildIcon(Element& element) {
    auto* icon = element.GetObject().Add<Icon>(element.IconName("icon"), element.Number("iconSize", 24));
    if (element.Has("colour")) icon->SetColour(element.GetColour("colour"));
}

// Shared by all who show it at the same time.
Shared<Texture> FindPicture(const std::string& name) {
    static std::map<std::string, std::weak_ptr<Texture>> shown;
    if (auto texture = shown[name].lock()) return texture;
    auto decoded = DecodePicture(ReadFileOrEmpty(ShippedPath(name)));
    if (!decoded) return nullptr;
    auto texture = std::make_shared<Texture>(std::move(*decoded), TextureOptions{.mipmaps = true});
    shown[name] = texture;
    return texture;
}

void BuildImage(Element& element, Image* image) {
    image->SetKeepsAspect(element.Flag("keepAspect", image->KeepsAspect()));
    image->SetFills(element.Flag("fills"));
    image->SetCorner(element.Number("corner"));
    image->SetColour(element.GetColour("colour", kWhite));
    image->takesHits = element.Flag("takesHits", false);
    const std::string picture = element.Text("picture");  // a file below data/
    if (picture.empty()) return;
    image->SetTexture(FindPicture(picture));
    if (!image->GetTexture()) element.Fail("there is no picture data/" + picture);
}

// For pictures of all states, as in the gallery.
void ShowState(Element& element, Control& control) {
    const int state = element.Choice("state", {"normal", "highlight", "pressed", "disabled"}, -1);
    if (state >= 0) control.ShowState(static_cast<ControlState>(state));
    control.SetInteractable(element.Flag("enabled", true));
}

}  // namespace

void ReadButton(Element& element, Button& button) {
    button.SetStyle(element.StyleName("style", "secondary"));
    button.ChangeContent([&](IconText& content) {
        content.icon = element.IconName("icon");
        content.iconAfter = element.IconName("iconAfter");
        content.iconSize = element.Number("iconSize", content.iconSize);
        content.align = static_cast<TextAlign>(element.Choice("align", {"left", "centre", "right"}, 1));
        if (element.Has("textStyle"))
            content.textStyle = Theme::Self().GetText(element.TextStyleName("textStyle", "button"));
    });
    if (element.Has("height")) button.SetHeight(element.Number("height"));
    button.SetCompact(element.Flag("compact"));
    element.ShownText("text", To(&button, &Button::SetText));
    ShowState(element, button);
}

namespace {

void BuildToggle(Element& element) {
    const int look = element.Choice("look", {"switch", "check", "radio", "chip", "segment", "tab", "tile"}, 1);
    auto* toggle = element.GetObject().Add<Toggle>(static_cast<ToggleLook>(look));
    if (element.Has("icon")) toggle->SetIcon(element.IconName("icon"));
    if (element.Has("iconAfter")) toggle->SetIconAfter(element.IconName("iconAfter"));
    element.ShownText("text", To(toggle, &Toggle::SetText));
    toggle->SetOnWithoutNotify(element.Flag("on"));
    ShowState(element, *toggle);
}

void BuildTabs(Element& element) {
    const bool isTabs = element.Choice("look", {"tabs", "segments"}, 0) == 0;
    auto* tabs = element.GetObject().Add<Tabs>(isTabs ? ToggleLook::Tab : ToggleLook::Segment);
    element.ShownTexts("options", [tabs](const std::vector<std::string>& texts) { tabs->SetTexts(texts); });
    tabs->SetIndexWithoutNotify(element.Whole("index"));
    if (!element.Has("counts")) return;
    const auto counts = Split(element.Text("counts"), "|");
    for (int i = 0; i < tabs->Count() && i < std::ssize(counts); ++i)
        tabs->Tab(i)->SetCount(ParseInt(counts[static_cast<size_t>(i)]).value_or(0));
}

void BuildSlider(Element& element) {
    auto* slider = element.GetObject().Add<Slider>();
    slider->SetRangeWithoutNotify(element.Number("least", 0), element.Number("most", 1));
    slider->SetStep(element.Number("step"));
    slider->SetValueWithoutNotify(element.Number("value"));
    ShowState(element, *slider);
}

void BuildField(Element& element, Field& field) {
    element.ShownText("caption", To(&field, &Field::SetCaption));
    element.ShownText("placeholder", To(&field, &Field::SetPlaceholder));
    element.ShownText("error", To(&field, &Field::SetError));
    element.ShownText("unit", To(&field, &Field::SetUnit));
    if (element.Has("icon")) field.SetIcon(element.IconName("icon"));
    if (element.Has("frame")) field.SetFrameHeight(element.Number("frame"));
    ShowState(element, field);
}

}  // namespace

void ReadInput(Element& element, InputField& input) {
    input.SetMultiLine(element.Flag("multiLine"));
    BuildField(element, input);
    input.SetContentType(
        static_cast<ContentType>(element.Choice("content", {"any", "digits", "decimal", "email", "password"}, 0)));
    input.SetCharacterLimit(element.Whole("limit"));
    input.ShowCount(element.Flag("count"));
    input.isReadOnly = element.Flag("readOnly");
    input.keepsTyped = element.Flag("keepsTyped");
    input.SetQuiet(element.Flag("quiet"));
    if (element.Has("textStyle")) input.SetTextStyle(element.TextStyleName("textStyle", "body"));
    element.ShownText("text", To(&input, &InputField::SetTextWithoutNotify));
}

namespace {

void BuildDropDown(Element& element) {
    auto* chooser = element.GetObject().Add<DropDown>();
    BuildField(element, *chooser);
    const int index = element.Whole("index", -1);
    element.ShownTexts("options", [chooser, index, isFirst = true](const std::vector<std::string>& texts) mutable {
        chooser->SetOptions(texts);
        chooser->SetIndexWithoutNotify(std::exchange(isFirst, false) ? index : chooser->Index());
    });
}

void SetDirections(Element& element, ScrollView& view) {
    const int directions = element.Choice("scrolls", {"vertical", "horizontal", "both"}, 0);
    view.SetDirections(directions != 0, directions != 1);
    view.cornerRadius = element.Number("corner");
}

void BuildScroll(Element& element) {
    auto* view = element.GetObject().Add<ScrollView>();
    SetDirections(element, *view);
    element.SetInner(view->Content());
    auto* fit = view->Content().Add<ContentFit>();
    fit->width = view->IsHorizontal();
    fit->height = view->IsVertical();
}

void BuildList(Element& element) {
    auto* list = element.GetObject().Add<RecyclingList>();
    SetDirections(element, *list);
    list->spacing = element.Number("spacing");
    list->cell = element.GetTemplate("cell");
    const auto padding = element.Numbers("padding", {1, 2, 4});
    if (padding.size() == 1) list->padding = glm::vec4(padding[0]);
    if (padding.size() == 2) list->padding = {padding[0], padding[1], padding[0], padding[1]};
    if (padding.size() == 4) list->padding = {padding[0], padding[1], padding[2], padding[3]};
}

void BuildBadge(Element& element) {
    const std::string kind = element.Text("kind", "quiet");
    if (!Theme::Self().Has(Theme::Kind::Box, kind + " badge"))
        return element.Fail("there is no badge \"" + kind + "\"");
    auto* badge = element.GetObject().Add<Badge>(kind);
    if (element.Has("icon")) badge->SetIcon(element.IconName("icon"));
    element.ShownText("text", To(badge, &Badge::SetText));
}

void BuildRing(Element& element) {
    auto* ring = element.GetObject().Add<ProgressRing>(element.Number("diameter", 88));
    ring->SetProgress(element.Number("progress", -1));
    ring->SetTrack(element.Flag("track", true));
}

}  // namespace

void AddStandardElements(Panels& panels) {
    panels.SetElement("panel", BuildPanel);
    panels.SetElement("space", [](Element&) {});
    panels.SetElement("hit-area", [](Element& element) { element.GetObject().Add<HitArea>(); });
    panels.SetElement("line", BuildLine);
    panels.SetElement("label", [](Element& element) { ReadLabel(element, *element.GetObject().Add<Label>()); });
    panels.SetElement("icon", BuildIcon);
    panels.SetElement("image", [](Element& element) { BuildImage(element, element.GetObject().Add<Image>()); });
    panels.SetElement("raw-image", [](Element& element) { BuildImage(element, element.GetObject().Add<RawImage>()); });
    panels.SetElement("button", [](Element& element) { ReadButton(element, *element.GetObject().Add<Button>()); });
    panels.SetElement("toggle", BuildToggle);
    panels.SetElement("tabs", BuildTabs);
    panels.SetElement("slider", BuildSlider);
    panels.SetElement("input", [](Element& element) { ReadInput(element, *element.GetObject().Add<InputField>()); });
    panels.SetElement("drop-down", BuildDropDown);
    panels.SetElement("scroll", BuildScroll);
    panels.SetElement("list", BuildList);
    panels.SetElement("badge", BuildBadge);
    panels.SetElement("progress", [](Element& element) {
        element.GetObject().Add<ProgressBar>()->SetProgress(element.Number("progress"));
    });
    panels.SetElement("ring", BuildRing);
}

}  // namespace engine
