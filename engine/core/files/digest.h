#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/random.h"

namespace engine {

// Hexadecimal digests; empty for no bytes at all and for a file that is missing or empty.
std::string Md5Upper(std::string_view bytes);
std::string Md5UpperOfFile(const std::string& path);
std::string Sha256Lower(std::string_view bytes);
std::string Sha256LowerOfFile(const std::string& path);

std::string NewGuid(Random& random = Random::Shared());  // version 4, 36 characters, lower case

std::string ToBase64(std::string_view bytes);
std::optional<std::string> FromBase64(std::string_view text);  // white space is skipped

}  // namespace engine
