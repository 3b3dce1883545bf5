#pragma once
#include <string_view>
#include <utility>

// Steps through UTF-8 text as a caret takes them, in bytes. A word is letters and digits with what joins them, as in
// "46.08" and "L'Aquila"; signs that follow each other are one, too. The end of a line is a step of its own.
namespace engine {

size_t NextCharacter(std::string_view text, size_t at);
size_t PreviousCharacter(std::string_view text, size_t at);

// The start of the next word, and of this or the one before.
size_t NextWord(std::string_view text, size_t at);
size_t PreviousWord(std::string_view text, size_t at);

// Beginning and end of what a character belongs to; behind a word or a line, of the word before.
std::pair<size_t, size_t> WordAround(std::string_view text, size_t at);
std::pair<size_t, size_t> LineAround(std::string_view text, size_t at);

}  // namespace engine
