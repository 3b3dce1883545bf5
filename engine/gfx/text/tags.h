#pragma once
#include <string>
#include <string_view>

namespace engine {

// For other people's words on their way into a text with tags: they then show as they were written.
std::string EscapeTags(std::string_view text);

// The text without its tags, as a reader sees it.
std::string PlainText(std::string_view text);

}  // namespace engine
