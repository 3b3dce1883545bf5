#include "engine/ui/controls/text_steps.h"

#include "engine/core/text/text.h"

namespace engine {
namespace {

enum class Part { None, Letter, Digit, Sign, Blank, LineEnd };

bool IsOfWord(Part part) {
    return part == Part::Letter || part == Part::Digit;
}

Part PartOf(std::string_view character) {
    if (character.empty()) return Part::None;
    if (character == "\n") return Part::LineEnd;
    if (IsBlank(character)) return Part::Blank;
    const char32_t point = ToCodePoints(character).front();
    const bool isAccent = point >= 0x300 && point < 0x370;  // that follows its letter
    if (IsLetter(point) || isAccent || point == U'_') return Part::Letter;
    return IsNumeric(point) ? Part::Digit : Part::Sign;
}

Part PartBefore(std::string_view text, size_t at) {
    const size_t first = PreviousCharacter(text, at);
    return PartOf(text.substr(first, at - first));
}

Part PartBehind(std::string_view text, size_t at) {
    return PartOf(text.substr(at, NextCharacter(text, at) - at));
}

// Whether a mark stands between two letters or two digits that it joins.
bool Joins(std::string_view text, size_t at) {
    const size_t end = NextCharacter(text, at);
    const std::string_view mark = text.substr(at, end - at);
    const Part before = PartBefore(text, at);
    if (!IsOfWord(before) || PartBehind(text, end) != before) return false;
    return before == Part::Digit ? mark == "." || mark == "," : mark == "'" || mark == "’";
}

// Whether the characters before and behind that place belong together.
bool IsInside(std::string_view text, size_t at) {
    if (at == 0 || at >= text.size()) return false;
    const Part before = PartBefore(text, at), behind = PartBehind(text, at);
    if (IsOfWord(before) && IsOfWord(behind)) return true;
    if (IsOfWord(before)) return Joins(text, at);
    if (IsOfWord(behind)) return Joins(text, PreviousCharacter(text, at));
    return before == behind && before != Part::LineEnd;
}

size_t StartOf(std::string_view text, size_t at) {
    do at = PreviousCharacter(text, at);
    while (IsInside(text, at));
    return at;
}

size_t EndOf(std::string_view text, size_t at) {
    do at = NextCharacter(text, at);
    while (IsInside(text, at));
    return at;
}

}  // namespace

size_t NextCharacter(std::string_view text, size_t at) {
    if (at >= text.size()) return text.size();
    do ++at;
    while (at < text.size() && (text[at] & 0xC0) == 0x80);
    return at;
}

size_t PreviousCharacter(std::string_view text, size_t at) {
    if (at == 0) return 0;
    do --at;
    while (at > 0 && (text[at] & 0xC0) == 0x80);
    return at;
}

size_t NextWord(std::string_view text, size_t at) {
    const bool isLineEnd = PartBehind(text, at) == Part::LineEnd;
    at = EndOf(text, at);
    return !isLineEnd && PartBehind(text, at) == Part::Blank ? EndOf(text, at) : at;
}

size_t PreviousWord(std::string_view text, size_t at) {
    if (PartBefore(text, at) == Part::LineEnd) return at - 1;
    if (PartBefore(text, at) == Part::Blank) at = StartOf(text, at);
    return PartBefore(text, at) == Part::LineEnd ? at : StartOf(text, at);
}

std::pair<size_t, size_t> WordAround(std::string_view text, size_t at) {
    const auto [line, lineEnd] = LineAround(text, at);
    if (line == lineEnd) return {at, at};
    const size_t first = std::max(line, PreviousWord(text, at < lineEnd ? NextCharacter(text, at) : lineEnd));
    return {first, EndOf(text, first)};
}

std::pair<size_t, size_t> LineAround(std::string_view text, size_t at) {
    const size_t before = at == 0 ? text.npos : text.rfind('\n', at - 1);
    return {before + 1, std::min(text.find('\n', at), text.size())};
}

}  // namespace engine
