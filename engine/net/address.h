#pragma once
#include <string>
#include <string_view>

namespace engine {

// For one part of an address: a segment of its path, or a value in its query. Letters, digits and the characters of
// `plain` stay as they are.
std::string PercentEncoded(std::string_view text, std::string_view plain = "-._~");

}  // namespace engine
