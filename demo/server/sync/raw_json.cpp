#include "demo/server/sync/raw_json.h"

namespace ostrel::server {

namespace {

size_t EndOfText(std::string_view json, size_t at) {
    for (++at; at < json.size() && json[at] != '"'; ++at)
        if (json[at] == '\\') ++at;
    return at + 1;
}

size_t EndOfValue(std::string_view json, size_t at) {
    int depth = 0;
    while (at < json.size()) {
        const char c = json[at];
        if (c == '"') {
            at = EndOfText(json, at);
            if (depth == 0) return at;
            continue;
        }
        if (depth == 0 && (c == ',' || c == '}')) return at;
        if (c == '{' || c == '[') ++depth;
        if (c == '}' || c == ']') --depth;
        ++at;
        if (depth == 0 && (c == '}' || c == ']')) return at;
    }
    return at;
}

}  // namespace

std::string_view RawField(std::string_view object, std::string_view key) {
    const auto skip = [object](size_t at, std::string_view characters) {
        return std::min(object.find_first_not_of(characters, at), object.size());
    };
    size_t at = skip(0, " \t\r\n{");
    while (at < object.size() && object[at] == '"') {
        const size_t keyEnd = EndOfText(object, at);
        const std::string_view name = object.substr(at + 1, keyEnd - at - 2);
        const size_t value = skip(keyEnd, " \t\r\n:");
        const size_t end = EndOfValue(object, value);
        if (name == key) {
            const std::string_view text = object.substr(value, end - value);
            return text.substr(0, text.find_last_not_of(" \t\r\n") + 1);
        }
        at = skip(end, " \t\r\n,");
    }
    return {};
}

std::string WithRawField(std::string_view object, std::string_view key, std::string_view value) {
    std::string text(object);
    if (const std::string_view old = RawField(object, key); !old.empty())
        text.replace(static_cast<size_t>(old.data() - object.data()), old.size(), value);
    return text;
}

}  // namespace ostrel::server
