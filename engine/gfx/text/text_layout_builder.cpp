#include "engine/gfx/text/text_layout_builder.h"

namespace engine {
namespace {

char32_t ReadCharacter(std::string_view text, size_t at, unsigned& length) {
    const auto byte = [&](size_t i) { return i < text.size() ? static_cast<unsigned char>(text[i]) : 0; };
    const unsigned first = byte(at);
    length = first < 0xC0 ? 1 : first < 0xE0 ? 2 : first < 0xF0 ? 3 : 4;
    length = std::min<unsigned>(length, static_cast<unsigned>(text.size() - at));
    if (length == 1) return first < 0x80 ? first : 0xFFFD;
    char32_t character = first & (0x7F >> length);
    for (unsigned i = 1; i < length; ++i) character = character << 6 | (byte(at + i) & 0x3F);
    return character;
}

bool IsBlank(char32_t c) {
    return c == ' ' || c == '\t' || c == 0x2009 || c == 0x200A || c == 0x3000;
}

// Scripts without blanks between their words.
bool IsIdeograph(char32_t c) {
    return (c >= 0x2E80 && c < 0xA000) || (c >= 0xF900 && c < 0xFB00) || c >= 0x20000;
}

bool MayBreakBetween(char32_t before, char32_t after) {
    if (IsBlank(after) || after == '\n') return false;
    if (IsBlank(before) || before == 0x200B) return true;
    if (before == '-' || before == '/' || before == 0x2013 || before == 0x2014)
        return (after >= 'A' && after <= 'Z') || (after >= 'a' && after <= 'z') || after >= 0xC0;
    return IsIdeograph(before) || IsIdeograph(after);
}

// Never drawn, whatever a font makes of them.
bool IsInvisible(char32_t c) {
    return c < ' ' || (c >= 0x200B && c <= 0x200F) || c == 0xFEFF || c == 0xFE0F;
}

constexpr std::string_view kEllipsis = "…";

}  // namespace

TextLayoutBuilder::TextLayoutBuilder(std::string_view text, const TextStyle& style)
    : m_style(style), m_family(FontLibrary::Self().Find(style.font)), m_marked(ReadMarkup(text, style)) {
    if (m_family.normal) Shape();
}

// Cuts the text where font, span or line changes.
void TextLayoutBuilder::Shape() {
    const std::string_view text = m_marked.text;
    m_clusters.reserve(text.size());
    m_glyphs.reserve(text.size());
    unsigned span = 0, first = 0;
    FontFace* face = nullptr;
    for (unsigned at = 0, length = 0; at < text.size(); at += length) {
        while (span + 1 < m_marked.spans.size() && m_marked.spans[span + 1].first <= at) {
            if (face) ShapeRun(first, at, span, *face);
            face = nullptr;
            ++span;
        }
        const char32_t character = ReadCharacter(text, at, length);
        const TextSpan& look = m_marked.spans[span];
        FontFace* wanted = m_family.Face(look.bold, look.italic).get();
        const bool isPlain = character < 0x7F;
        if (!isPlain && !IsInvisible(character)) wanted = &FontLibrary::Self().FaceWith(character, *wanted);
        if (character == '\n') {
            if (face) ShapeRun(first, at, span, *face);
            face = nullptr;
            m_clusters.push_back({at, span, static_cast<unsigned>(m_glyphs.size()), 0, 0, true, true, true});
        } else if (wanted != face) {
            if (face) ShapeRun(first, at, span, *face);
            face = wanted;
            first = at;
        }
    }
    if (face) ShapeRun(first, static_cast<unsigned>(text.size()), span, *face);
    for (size_t i = 0; i + 1 < m_clusters.size(); ++i) {
        unsigned length = 0;
        unsigned last = m_clusters[i + 1].first - 1;
        while (last > m_clusters[i].first && (text[last] & 0xC0) == 0x80) --last;
        m_clusters[i].mayBreakAfter =
            MayBreakBetween(ReadCharacter(text, last, length), ReadCharacter(text, m_clusters[i + 1].first, length));
    }
}

void TextLayoutBuilder::ShapeRun(unsigned first, unsigned end, unsigned span, FontFace& face) {
    if (first < end)
        AddClusters(first, span, face,
                    face.Shape(std::string_view(m_marked.text).substr(first, end - first), m_style.tabularFigures));
}

void TextLayoutBuilder::AddClusters(unsigned first, unsigned span, FontFace& face,
                                    const std::vector<ShapedGlyph>& run) {
    const std::string_view text = m_marked.text;
    for (size_t i = 0; i < run.size();) {
        const unsigned character = run[i].character;
        Cluster cluster{first + character, span, static_cast<unsigned>(m_glyphs.size()), 0, 0, false, false, false};
        unsigned length = 0;
        const char32_t code = ReadCharacter(text, cluster.first, length);
        cluster.isSpace = IsBlank(code);
        for (; i < run.size() && run[i].character == character; ++i) {
            if (IsInvisible(code)) continue;
            cluster.advance += run[i].advance;
            m_glyphs.push_back({&face, run[i]});
            ++cluster.glyphCount;
        }
        m_clusters.push_back(cluster);
    }
}

float TextLayoutBuilder::SizeOf(const TextSpan& span, float size) const {
    return span.isSizeRelative ? span.size * size : span.size * size / std::max(1.0f, m_style.size);
}

float TextLayoutBuilder::Advance(const Cluster& cluster, float size) const {
    if (cluster.glyphCount == 0) return 0;
    return cluster.advance * SizeOf(m_marked.spans[cluster.span], size) + m_style.letterSpacing;
}

std::vector<TextLayoutBuilder::LinePlan> TextLayoutBuilder::BreakLines(float width, float size) const {
    std::vector<LinePlan> lines;
    const size_t count = m_clusters.size();
    const bool isEndless = !m_style.wrap || width == kUnlimited;
    const auto limit = static_cast<size_t>(m_style.maximumLines > 0 ? m_style.maximumLines : 1'000'000);
    size_t first = 0;
    while (true) {
        const float margin = first < count ? m_marked.spans[m_clusters[first].span].margin * size : 0;
        const float room = width - margin + 0.01f;
        LinePlan line{first, first, 0, false, false};
        float used = 0;          // with trailing blanks
        size_t breakAt = first;  // the last place where the line may end
        float widthAtBreak = 0;
        size_t i = first;
        for (; i < count; ++i) {
            const Cluster& cluster = m_clusters[i];
            if (cluster.isLineFeed) break;
            used += Advance(cluster, size);
            if (!cluster.isSpace) {
                if (!isEndless && used > room && i > first) break;
                line.width = used;
            }
            if (cluster.mayBreakAfter) {
                breakAt = i + 1;
                widthAtBreak = line.width;
            }
        }
        if (i == count || m_clusters[i].isLineFeed) {
            line.end = i == count ? i : i + 1;
        } else if (breakAt > first) {
            line.end = breakAt;
            line.width = widthAtBreak;
        } else {
            // The last letter of a word does not stand alone in the next line.
            const bool leavesOne = i + 1 == count || m_clusters[i + 1].isSpace || m_clusters[i + 1].isLineFeed;
            line.end = leavesOne && i > first + 2 ? i - 1 : i;
            if (line.end < i) line.width -= Advance(m_clusters[line.end], size);
            line.isCutWord = true;
        }
        const bool isLast = lines.size() + 1 == limit;
        const bool isLeftOver = isLast && line.end < count;
        if (isLeftOver || (m_style.maximumLines > 0 && width != kUnlimited && line.width > room)) {
            if (isLast && !m_style.wrap && line.width <= room && line.end < count) line.hasMore = true;
            // The last line takes what still fits of the next word.
            if (isLeftOver && !isEndless)
                while (line.end < count && !m_clusters[line.end - 1].isLineFeed && line.width <= room)
                    line.width += Advance(m_clusters[line.end++], size);
            Shorten(line, room, size);
        }
        lines.push_back(line);
        // A line feed at the very end opens one more, empty line.
        const bool isAtEnd = line.end == count && (first == count || !m_clusters[count - 1].isLineFeed);
        first = line.end;
        if (isLast || isAtEnd) break;
    }
    return lines;
}

void TextLayoutBuilder::Shorten(LinePlan& line, float room, float size) const {
    line.hasMore = true;
    size_t end = line.first;
    float width = 0;
    // From the front: the rest may be a whole book.
    for (size_t i = line.first; i < line.end && width <= room; ++i) {
        const Cluster& last = m_clusters[i];
        width += Advance(last, size);
        if (last.isSpace) continue;
        const TextSpan& span = m_marked.spans[last.span];
        const float ellipsis = m_family.Face(span.bold, span.italic)->Shape(kEllipsis).front().advance;
        if (width + ellipsis * SizeOf(span, size) <= room) end = i + 1;
    }
    line.end = end;
}

bool TextLayoutBuilder::Fits(float width, float height, float size) const {
    float total = 0, largest = 0;
    for (const LinePlan& line : BreakLines(width, size)) {
        if (line.isCutWord || line.hasMore || line.width > width) return false;
        total += LineHeight(line, size, largest);
    }
    return total <= height + 0.01f;
}

float TextLayoutBuilder::LineHeight(const LinePlan& line, float size, float& largest) const {
    largest = 0;
    for (size_t i = line.first; i < line.end; ++i)
        largest = std::max(largest, SizeOf(m_marked.spans[m_clusters[i].span], size));
    if (largest == 0) largest = size;
    const FontMetrics& metrics = m_family.normal->Metrics();
    return m_style.lineHeight > 0 ? m_style.lineHeight * largest / m_style.size
                                  : (metrics.ascent - metrics.descent) * largest;
}

std::shared_ptr<const TextLayout> TextLayoutBuilder::Build(float width, float height) {
    auto layout = std::make_shared<TextLayout>();
    layout->m_text = m_marked.text;
    if (!m_family.normal) return layout;
    float size = m_style.size;
    if (m_style.minimumSize > 0 && m_style.maximumSize >= m_style.minimumSize) {
        // Half units: finer steps are not seen.
        int low = static_cast<int>(m_style.minimumSize * 2), high = static_cast<int>(m_style.maximumSize * 2);
        while (low < high) {
            const int middle = (low + high + 1) / 2;
            if (Fits(width, height, static_cast<float>(middle) / 2))
                low = middle;
            else
                high = middle - 1;
        }
        size = static_cast<float>(low) / 2;
    }
    layout->m_fontSize = size;
    Place(*layout, BreakLines(width, size), width, size);
    return layout;
}

void TextLayoutBuilder::Place(TextLayout& layout, const std::vector<LinePlan>& plans, float width, float size) const {
    layout.m_lines.reserve(plans.size());
    layout.m_glyphs.reserve(m_glyphs.size() + 1);
    for (const std::string& link : m_marked.links) layout.m_links.push_back({link, {}});
    const FontMetrics& metrics = m_family.normal->Metrics();
    float height = 0;
    for (const LinePlan& plan : plans) {
        float largest = 0;
        TextLayout::Line line;
        line.height = LineHeight(plan, size, largest);
        // The letters stand in the middle of their line.
        const float letters = (metrics.ascent - metrics.descent) * largest;
        height += line.height;
        line.bottom = -height;
        line.baseline = line.bottom + (line.height - letters) / 2 - metrics.descent * largest;
        line.first =
            plan.first < m_clusters.size() ? m_clusters[plan.first].first : static_cast<unsigned>(m_marked.text.size());
        line.end =
            plan.end < m_clusters.size() ? m_clusters[plan.end].first : static_cast<unsigned>(m_marked.text.size());
        layout.m_isShortened |= plan.hasMore;
        layout.m_lines.push_back(line);
    }
    for (size_t i = 0; i < plans.size(); ++i) {
        float lineWidth = 0;
        size_t end = plans[i].end;
        while (end > plans[i].first && m_clusters[end - 1].isSpace) --end;
        for (size_t k = plans[i].first; k < end; ++k) lineWidth += Advance(m_clusters[k], size);
        layout.m_lines[i].width = lineWidth;
    }
    const bool hasEllipsis = layout.m_isShortened;
    for (size_t i = 0; hasEllipsis && i < plans.size(); ++i)
        if (plans[i].hasMore) {
            const TextSpan& span =
                m_marked.spans[plans[i].end > plans[i].first ? m_clusters[plans[i].end - 1].span : 0];
            layout.m_lines[i].width +=
                m_family.Face(span.bold, span.italic)->Shape(kEllipsis).front().advance * SizeOf(span, size);
        }
    for (const TextLayout::Line& line : layout.m_lines) layout.m_textWidth = std::max(layout.m_textWidth, line.width);
    const bool isFilled = width != kUnlimited && (m_style.wrap || m_style.align != TextAlign::Left);
    layout.m_size = {isFilled ? width : std::ceil(layout.m_textWidth), height};
    for (size_t i = 0; i < plans.size(); ++i) {
        TextLayout::Line& line = layout.m_lines[i];
        line.bottom += height;
        line.baseline += height;
        const unsigned span = plans[i].first < m_clusters.size() ? m_clusters[plans[i].first].span
                                                                 : static_cast<unsigned>(m_marked.spans.size() - 1);
        const TextSpan& look = m_marked.spans[span];
        const float spare = layout.m_size.x - line.width;
        line.left = look.align == TextAlign::Left     ? look.margin * size
                    : look.align == TextAlign::Centre ? spare / 2
                                                      : spare;
        PlaceLine(layout, plans[i], line, size);
    }
}

void TextLayoutBuilder::PlaceLine(TextLayout& layout, const LinePlan& plan, const TextLayout::Line& line,
                                  float size) const {
    float x = line.left;
    std::vector<TextLayout::Stop>& stops = layout.m_stops.emplace_back();
    stops.reserve(plan.end - plan.first + 1);
    const TextSpan* look = &m_marked.spans.front();
    int linkOfBox = -1;
    bool isUnderlined = false;
    for (size_t i = plan.first; i < plan.end; ++i) {
        const Cluster& cluster = m_clusters[i];
        look = &m_marked.spans[cluster.span];
        const float fontSize = SizeOf(*look, size), advance = Advance(cluster, size);
        // A ligature has room for the caret between its characters.
        const unsigned end =
            i + 1 < m_clusters.size() ? m_clusters[i + 1].first : static_cast<unsigned>(m_marked.text.size());
        unsigned characters = 0;
        for (unsigned at = cluster.first; at < end; ++at) characters += (m_marked.text[at] & 0xC0) != 0x80;
        unsigned passed = 0;
        for (unsigned at = cluster.first; at < end; ++at)
            if ((m_marked.text[at] & 0xC0) != 0x80)
                stops.push_back({at, x + advance * static_cast<float>(passed++) / static_cast<float>(characters)});
        float pen = x;
        for (unsigned k = cluster.glyph; k < cluster.glyph + cluster.glyphCount; ++k) {
            const auto& [face, glyph] = m_glyphs[k];
            if (!cluster.isSpace)
                layout.m_glyphs.push_back({face,
                                           glyph.glyph,
                                           fontSize,
                                           {pen + glyph.x * fontSize, line.baseline + glyph.y * fontSize},
                                           look->colour});
            pen += glyph.advance * fontSize;
        }
        if (look->underline && !cluster.isLineFeed) {
            const FontMetrics& metrics = m_family.normal->Metrics();
            const float width = std::max(1.0f, metrics.underlineWidth * fontSize);
            const Box stroke{x, line.baseline + metrics.underline * fontSize - width / 2, advance, width};
            if (isUnderlined && layout.m_underlines.back().colour == look->colour)
                layout.m_underlines.back().box = layout.m_underlines.back().box.Joined(stroke);
            else
                layout.m_underlines.push_back({stroke, look->colour});
        }
        isUnderlined = look->underline && !cluster.isLineFeed;
        if (look->link >= 0) {
            std::vector<Box>& boxes = layout.m_links[look->link].boxes;
            const Box box{x, line.bottom, advance, line.height};
            if (linkOfBox == look->link)
                boxes.back().width = x + advance - boxes.back().x;
            else
                boxes.push_back(box);
        }
        linkOfBox = look->link;
        x += advance;
    }
    stops.push_back({line.end, x});
    if (!plan.hasMore) return;
    FontFace* face = m_family.Face(look->bold, look->italic).get();
    layout.m_glyphs.push_back(
        {face, face->Shape(kEllipsis).front().glyph, SizeOf(*look, size), {x, line.baseline}, look->colour});
}

std::shared_ptr<const TextLayout> LayOutText(std::string_view text, const TextStyle& style, float width, float height) {
    return TextLayoutBuilder(text, style).Build(width, height);
}

}  // namespace engine
