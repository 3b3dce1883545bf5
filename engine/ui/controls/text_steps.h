#pragma once
#include <string_view>

// Steps through UTF-8 text as a caret takes them, in bytes.
namespace engine {

inline size_t NextCharacter(std::string_view text, size_t at) {
    if (at >= text.size()) return text.size();
    do ++at;
    while (at < text.size() && (text[at] & 0xC0) == 0x80);
    return at;
}

inline size_t PreviousCharacter(std::string_view text, size_t at) {
    if (at == 0) return 0;
    do --at;
    while (at > 0 && (text[at] & 0xC0) == 0x80);
    return at;
}

// The start of the next word, and of this or the one before.
inline size_t NextWord(std::string_view text, size_t at) {
    while (at < text.size() && text[at] != ' ' && text[at] != '\n') ++at;
    while (at < text.size() && (text[at] == ' ' || text[at] == '\n')) ++at;
    return at;
}

inline size_t PreviousWord(std::string_view text, size_t at) {
    while (at > 0 && (text[at - 1] == ' ' || text[at - 1] == '\n')) --at;
    while (at > 0 && text[at - 1] != ' ' && text[at - 1] != '\n') --at;
    return at;
}

}  // namespace engine
