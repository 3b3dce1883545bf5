#include "engine/gfx/text/markup.h"

#include "engine/core/text/text.h"

namespace engine {
namespace {

constexpr size_t kLongestTag = 300;

std::map<std::string, Colour, std::less<>>& NamedColours() {
    static std::map<std::string, Colour, std::less<>> colours{
        {"black", {0, 0, 0, 1}},       {"white", {1, 1, 1, 1}},         {"red", {1, 0, 0, 1}},
        {"green", {0, 0.5f, 0, 1}},    {"blue", {0, 0, 1, 1}},          {"lime", {0, 1, 0, 1}},
        {"yellow", {1, 0.92f, 0, 1}},  {"orange", {1, 0.5f, 0, 1}},     {"cyan", {0, 1, 1, 1}},
        {"magenta", {1, 0, 1, 1}},     {"gray", {0.5f, 0.5f, 0.5f, 1}}, {"grey", {0.5f, 0.5f, 0.5f, 1}},
        {"purple", {0.5f, 0, 0.5f, 1}}};
    return colours;
}

std::string Lower(std::string_view text) {
    std::string lower(text);
    for (char& c : lower)
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    return lower;
}

std::string_view Unquoted(std::string_view value) {
    const bool isQuoted = value.size() >= 2 && value.front() == value.back() && (value[0] == '"' || value[0] == '\'');
    return isQuoted ? value.substr(1, value.size() - 2) : value;
}

// A number and what stands behind it: "60%", "1em", "24".
bool ReadAmount(std::string_view value, float& number, std::string_view& unit) {
    if (value.starts_with('+')) value.remove_prefix(1);
    const auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), number);
    unit = {end, static_cast<size_t>(value.data() + value.size() - end)};
    return error == std::errc{} && std::isfinite(number);
}

// Every tag has its own stack, so a closing tag takes back what it names, wherever it stands.
class Reader {
public:
    Reader(const TextStyle& style, MarkedText& out) : m_style(style), m_out(out) {
        m_current.colour = style.colour;
        m_current.size = 1;
        m_current.bold = style.bold;
        m_current.italic = style.italic;
        m_current.underline = style.underline;
        m_current.align = style.align;
        m_out.spans.push_back(m_current);
    }

    void Read(std::string_view text) {
        m_out.text.reserve(text.size());
        while (!text.empty()) {
            const size_t plain = std::min(text.find_first_of("<\r"), text.size());
            m_out.text.append(text.substr(0, plain));
            text.remove_prefix(plain);
            if (text.empty()) return;
            const size_t end = text[0] == '<' ? text.substr(0, kLongestTag).find('>') : text.npos;
            if (text[0] == '\r') {
                if (!text.substr(1).starts_with('\n')) m_out.text += '\n';
                text.remove_prefix(1);
            } else if (end != text.npos && Take(text.substr(1, end - 1))) {
                text.remove_prefix(end + 1);
            } else {
                m_out.text += '<';
                text.remove_prefix(1);
            }
        }
    }

private:
    template <class T>
    void Open(std::vector<T>& stack, T& current, const T& next) {
        stack.push_back(current);
        current = next;
        Changed();
    }
    template <class T>
    void Close(std::vector<T>& stack, T& current) {
        if (stack.empty()) return;
        current = stack.back();
        stack.pop_back();
        Changed();
    }
    void Changed() {
        m_current.first = static_cast<unsigned>(m_out.text.size());
        if (m_out.spans.back().first == m_current.first)
            m_out.spans.back() = m_current;
        else
            m_out.spans.push_back(m_current);
    }

    bool Take(std::string_view tag) {
        if (tag.ends_with('/')) tag.remove_suffix(1);
        const size_t equals = std::min(tag.find('='), tag.size());
        std::string name = Lower(tag.substr(0, equals));
        while (name.ends_with(' ')) name.pop_back();
        const std::string_view value = equals < tag.size() ? Unquoted(tag.substr(equals + 1)) : std::string_view();
        if (name == "br")
            m_out.text += '\n';
        else if (name == "lt")
            m_out.text += '<';
        else if (name == "b")
            Open(m_bold, m_current.bold, true);
        else if (name == "/b")
            Close(m_bold, m_current.bold);
        else if (name == "i")
            Open(m_italic, m_current.italic, true);
        else if (name == "/i")
            Close(m_italic, m_current.italic);
        else if (name == "u")
            Open(m_underline, m_current.underline, true);
        else if (name == "/u")
            Close(m_underline, m_current.underline);
        else if (name == "color")
            OpenColour(value);
        else if (name == "/color")
            Close(m_colours, m_current.colour);
        else if (name == "size")
            OpenSize(value);
        else if (name == "/size")
            CloseSize();
        else if (name == "align")
            OpenAlign(value);
        else if (name == "/align")
            Close(m_aligns, m_current.align);
        else if (name == "margin" || name == "margin-left")
            OpenMargin(value);
        else if (name == "/margin" || name == "/margin-left")
            Close(m_margins, m_current.margin);
        else if (name == "link")
            OpenLink(value);
        else if (name == "/link")
            CloseLink();
        else
            return false;
        return true;
    }

    // A value that cannot be read changes nothing, but its closing tag still finds its own.
    void OpenColour(std::string_view value) {
        Colour colour = m_current.colour;
        if (const auto named = NamedColours().find(Lower(value)); named != NamedColours().end())
            colour = named->second;
        else if (const auto read = value.starts_with('#') ? Colour::FromHex(value) : std::nullopt)
            colour = *read;
        Open(m_colours, m_current.colour, colour);
    }
    void OpenSize(std::string_view value) {
        m_sizes.emplace_back(m_current.size, m_current.isSizeRelative);
        float number = 0;
        std::string_view unit;
        if (!ReadAmount(value, number, unit)) return;
        if (unit == "%" || unit == "em") {
            m_current.size = number / (unit == "%" ? 100 : 1);
            m_current.isSizeRelative = true;
        } else {
            const bool isChange = value.starts_with('+') || value.starts_with('-');
            m_current.size = number + (isChange ? m_style.size : 0);
            m_current.isSizeRelative = false;
        }
        m_current.size = std::clamp(m_current.size, m_current.isSizeRelative ? 0.1f : 1.0f,
                                    m_current.isSizeRelative ? 10.0f : 500.0f);
        Changed();
    }
    void CloseSize() {
        if (m_sizes.empty()) return;
        std::tie(m_current.size, m_current.isSizeRelative) = m_sizes.back();
        m_sizes.pop_back();
        Changed();
    }
    void OpenAlign(std::string_view value) {
        const std::string name = Lower(value);
        const TextAlign align = name == "center" || name == "centre" ? TextAlign::Centre
                                : name == "right"                    ? TextAlign::Right
                                : name == "left"                     ? TextAlign::Left
                                                                     : m_current.align;
        Open(m_aligns, m_current.align, align);
    }
    void OpenMargin(std::string_view value) {
        float number = 0;
        std::string_view unit;
        float margin = m_current.margin;
        if (ReadAmount(value, number, unit)) margin = unit == "em" ? number : number / std::max(1.0f, m_style.size);
        Open(m_margins, m_current.margin, std::clamp(margin, 0.0f, 50.0f));
    }
    void OpenLink(std::string_view value) {
        m_out.links.emplace_back(value);
        Open(m_linkStack, m_current.link, static_cast<int>(m_out.links.size()) - 1);
        OpenColour("link");  // where the theme has one
    }
    void CloseLink() {
        if (m_linkStack.empty()) return;
        Close(m_linkStack, m_current.link);
        Close(m_colours, m_current.colour);
    }

    const TextStyle& m_style;
    MarkedText& m_out;
    TextSpan m_current;
    std::vector<Colour> m_colours;
    std::vector<std::pair<float, bool>> m_sizes;
    std::vector<TextAlign> m_aligns;
    std::vector<float> m_margins;
    std::vector<int> m_linkStack;
    std::vector<bool> m_bold, m_italic, m_underline;
};

}  // namespace

MarkedText ReadMarkup(std::string_view text, const TextStyle& style) {
    MarkedText marked;
    Reader reader(style, marked);
    if (style.hasTags)
        reader.Read(text);
    else
        marked.text = text;
    return marked;
}

std::string PlainText(std::string_view text) {
    return ReadMarkup(text, {.hasTags = true}).text;
}

std::string EscapeTags(std::string_view text) {
    return Replace(text, "<", "<lt>");
}

void NameTextColour(std::string_view name, const Colour& colour) {
    NamedColours().insert_or_assign(Lower(name), colour);
}

}  // namespace engine
