#include "engine/ui/theme.h"

#include <charconv>
#include <fstream>
#include <sstream>
#include <unordered_map>

#include "engine/core/files/shipped.h"
#include "engine/core/log.h"
#include "engine/core/records/json.h"

namespace engine {
namespace {

// The file as it stands: lists of named entries. Colours are names of the first list or "#RRGGBB[AA]".
struct NamedValue {
    std::string name, value;
    JSON_FIELDS(name, value)
};
struct NamedNumber {
    std::string name;
    float value = 0;
    JSON_FIELDS(name, value)
};
struct TextEntry {
    std::string name, font, style, colour;
    float size = 18, line = 0;
    bool tabular = false;
    JSON_FIELDS(name, font, style, size, line, colour, tabular)
};
struct ShadowEntry {
    std::string name, colour;
    float down = 0, blur = 0;
    JSON_FIELDS(name, down, blur, colour)
};
struct BoxEntry {  // of a state: only what differs from the normal one
    std::string name, state, ground, text, outline, shadow;
    float width = -1, corner = -1, opacity = -1;
    JSON_FIELDS(name, state, ground, text, corner, outline, width, shadow, opacity)
};
struct IconEntry {
    std::string name, code;
    JSON_FIELDS(name, code)
};
struct ThemeFile {
    std::vector<NamedValue> colours;
    std::vector<TextEntry> texts;
    std::vector<ShadowEntry> shadows;
    std::vector<NamedNumber> numbers;
    std::vector<BoxEntry> boxes;
    std::vector<IconEntry> icons;
    JSON_FIELDS(colours, texts, shadows, numbers, boxes, icons)
};

struct NameHash {
    using is_transparent = void;
    size_t operator()(std::string_view text) const { return std::hash<std::string_view>{}(text); }
};
template <class T>
using Table = std::unordered_map<std::string, T, NameHash, std::equal_to<>>;

template <class T>
const T& Find(const Table<T>& table, std::string_view name, const char* kind) {
    if (auto found = table.find(name); found != table.end()) return found->second;
    static Table<bool> reported;
    if (reported.emplace(std::string(kind).append(name), true).second)
        LogError(std::string("The theme has no ") + kind + " \"" + std::string(name) + "\"");
    static const T none{};
    return none;
}

}  // namespace

struct Theme::Tables {
    Table<Colour> colours;
    Table<TextStyle> texts;
    Table<ShadowLook> shadows;
    Table<ControlStyle> boxes;
    Table<char32_t> icons;
    Table<float> numbers;

    explicit Tables(const ThemeFile& file) {
        colours["none"] = kTransparent;
        shadows["none"] = {};
        for (const auto& entry : file.colours) {
            colours[entry.name] = ColourOf(entry.value);
            NameTextColour(entry.name, colours[entry.name]);
        }
        for (const auto& entry : file.texts) texts[entry.name] = ToStyle(entry);
        for (const auto& entry : file.shadows) shadows[entry.name] = {entry.down, entry.blur, ColourOf(entry.colour)};
        for (const auto& entry : file.numbers) numbers[entry.name] = entry.value;
        for (const auto& entry : file.icons) {
            unsigned code = 0;
            std::from_chars(entry.code.data(), entry.code.data() + entry.code.size(), code, 16);
            icons[entry.name] = code;
        }
        for (const auto& entry : file.boxes) AddBox(entry);
    }

    Colour ColourOf(std::string_view name) const {
        if (name.starts_with('#'))
            if (auto colour = Colour::FromHex(name)) return *colour;
        return Find(colours, name, "colour");
    }

private:
    TextStyle ToStyle(const TextEntry& entry) const {
        TextStyle style;
        style.font = entry.font;
        style.size = entry.size;
        style.lineHeight = entry.line;
        style.colour = ColourOf(entry.colour);
        style.bold = entry.style == "bold";
        style.italic = entry.style == "italic";
        style.tabularFigures = entry.tabular;
        return style;
    }

    void AddBox(const BoxEntry& entry) {
        static const std::string_view states[] = {"", "highlight", "pressed", "disabled"};
        const auto state = std::find(std::begin(states), std::end(states), entry.state);
        if (state == std::end(states)) return LogError("The theme names an unknown state " + entry.state);
        ControlStyle& control = boxes[entry.name];
        BoxStyle box = control[0];
        if (!entry.ground.empty()) box.ground = ColourOf(entry.ground);
        if (!entry.text.empty()) box.text = ColourOf(entry.text);
        if (!entry.outline.empty()) box.outline = ColourOf(entry.outline);
        if (!entry.shadow.empty()) box.shadow = Find(shadows, entry.shadow, "shadow");
        if (entry.width >= 0) box.outlineWidth = entry.width;
        if (entry.corner >= 0) box.corner = entry.corner;
        if (entry.opacity >= 0) box.opacity = entry.opacity;
        if (entry.state.empty())
            control.fill(box);
        else
            control[static_cast<size_t>(state - std::begin(states))] = box;
    }
};

bool operator==(const BoxStyle& a, const BoxStyle& b) {
    return a.ground == b.ground && a.outline == b.outline && a.outlineWidth == b.outlineWidth && a.corner == b.corner &&
           a.text == b.text && a.opacity == b.opacity && a.shadow.down == b.shadow.down &&
           a.shadow.blur == b.shadow.blur && a.shadow.colour == b.shadow.colour;
}

BoxStyle Mix(const BoxStyle& from, const BoxStyle& to, float amount) {
    // What appears or goes keeps its colour on the way: only its opacity changes.
    const auto mix = [&](const Colour& a, const Colour& b) {
        return Mix(a.a == 0 ? b.WithAlpha(0) : a, b.a == 0 ? a.WithAlpha(0) : b, amount);
    };
    const auto between = [&](float a, float b) { return a + (b - a) * amount; };
    BoxStyle result;
    result.ground = mix(from.ground, to.ground);
    result.outline = mix(from.outline, to.outline);
    result.outlineWidth = between(from.outlineWidth, to.outlineWidth);
    result.corner = to.corner;
    result.text = mix(from.text, to.text);
    result.opacity = between(from.opacity, to.opacity);
    result.shadow = {between(from.shadow.down, to.shadow.down), between(from.shadow.blur, to.shadow.blur),
                     mix(from.shadow.colour, to.shadow.colour)};
    return result;
}

void DrawBox(DrawList& list, const Box& box, const BoxStyle& style) {
    if (style.shadow.colour.a > 0) list.Shadow(box, style.corner, style.shadow);
    if (style.ground.a == 0 && (style.outline.a == 0 || style.outlineWidth == 0)) return;
    list.FillBox(box, BoxLook{style.ground, style.corner, style.outline, style.outlineWidth});
}

Theme::Theme() : m_tables(std::make_shared<Tables>(ThemeFile{})) {}

std::unique_ptr<Theme>& Theme::Instance() {
    static std::unique_ptr<Theme> theme;
    return theme;
}

const Theme& Theme::Self() {
    if (!Instance()) Load(ShippedPath("theme.json"));
    return *Instance();
}

bool Theme::Load(const std::string& path) {
    if (!Instance()) Instance().reset(new Theme);
    std::ifstream file(path);
    std::stringstream text;
    text << file.rdbuf();
    std::string error;
    const auto read = json::Read<ThemeFile>(text.str(), &error);
    if (!read) {
        LogError("The theme " + path + " cannot be read: " + error);
        return false;
    }
    // Controls hold on to what they were given.
    static std::vector<std::shared_ptr<const Tables>> former;
    former.push_back(std::exchange(Instance()->m_tables, std::make_shared<Tables>(*read)));
    return true;
}

Colour Theme::GetColour(std::string_view name) const {
    return m_tables->ColourOf(name);
}
const TextStyle& Theme::GetText(std::string_view name) const {
    return Find(m_tables->texts, name, "text style");
}
const ShadowLook& Theme::GetShadow(std::string_view name) const {
    return Find(m_tables->shadows, name, "shadow");
}
const ControlStyle& Theme::GetBox(std::string_view name) const {
    return Find(m_tables->boxes, name, "box");
}
char32_t Theme::GetIcon(std::string_view name) const {
    return name.empty() ? 0 : Find(m_tables->icons, name, "icon");
}
float Theme::GetNumber(std::string_view name) const {
    return Find(m_tables->numbers, name, "number");
}

bool Theme::Has(Kind kind, std::string_view name) const {
    switch (kind) {
        case Kind::Colour:
            return m_tables->colours.contains(name) || (name.starts_with('#') && Colour::FromHex(name));
        case Kind::Text:
            return m_tables->texts.contains(name);
        case Kind::Shadow:
            return m_tables->shadows.contains(name);
        case Kind::Box:
            return m_tables->boxes.contains(name);
        case Kind::Icon:
            return m_tables->icons.contains(name);
        case Kind::Number:
            return m_tables->numbers.contains(name);
    }
    return false;
}

}  // namespace engine
