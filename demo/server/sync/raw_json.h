#pragma once
#include <string>
#include <string_view>

namespace ostrel::server {

/// The text of a field of a well-formed JSON object, exactly as it stands there; empty when there is none. Saves are
/// stored and returned without being understood.
std::string_view RawField(std::string_view object, std::string_view key);
/// The object with that field's text replaced; unchanged when there is none.
std::string WithRawField(std::string_view object, std::string_view key, std::string_view value);

}  // namespace ostrel::server
