#include "engine/gfx/text/text_layout.h"

namespace engine {

const TextLayout::Line* TextLayout::LineOf(size_t character) const {
    for (const Line& line : m_lines)
        if (character < line.end || &line == &m_lines.back()) return &line;
    return nullptr;
}

Box TextLayout::CaretAt(size_t character) const {
    const Line* line = LineOf(character);
    if (!line) return {};
    const std::vector<Stop>& stops = m_stops[line - m_lines.data()];
    auto stop = std::lower_bound(stops.begin(), stops.end(), character,
                                 [](const Stop& a, size_t wanted) { return a.character < wanted; });
    if (stop == stops.end()) --stop;
    return {stop->x, line->bottom, 0, line->height};
}

size_t TextLayout::CharacterAt(glm::vec2 point) const {
    if (m_lines.empty()) return 0;
    size_t index = 0;
    while (index + 1 < m_lines.size() && point.y < m_lines[index].bottom) ++index;
    const std::vector<Stop>& stops = m_stops[index];
    const Stop* best = &stops.front();
    for (const Stop& stop : stops) {
        // Behind the line feed or the blank at a line's end the caret would already stand in the next line.
        if (stop.character == m_lines[index].end && index + 1 < m_lines.size() && stops.size() > 1) break;
        if (std::abs(stop.x - point.x) < std::abs(best->x - point.x)) best = &stop;
    }
    return best->character;
}

std::vector<Box> TextLayout::BoxesOf(size_t first, size_t end) const {
    std::vector<Box> boxes;
    for (size_t i = 0; i < m_lines.size(); ++i) {
        const Line& line = m_lines[i];
        const size_t from = std::max<size_t>(first, line.first), to = std::min<size_t>(end, line.end);
        if (from >= to) continue;
        const auto place = [&](size_t character) {
            float x = line.left;
            for (const Stop& stop : m_stops[i])
                if (stop.character <= character) x = stop.x;
            return x;
        };
        boxes.push_back({place(from), line.bottom, place(to) - place(from), line.height});
    }
    return boxes;
}

std::string_view TextLayout::LinkAt(glm::vec2 point) const {
    for (const Link& link : m_links)
        for (const Box& box : link.boxes)
            if (box.Contains(point)) return link.id;
    return {};
}

}  // namespace engine
