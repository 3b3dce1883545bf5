#include "demo/server/call.h"

#include <strings.h>

#include "engine/core/files/files.h"

namespace ostrel::server {

namespace {

int HexValue(char c) {
    if (c >= '0' && c <= '9') return c - '0';
    c |= 0x20;
    return c >= 'a' && c <= 'f' ? c - 'a' + 10 : -1;
}

std::string_view ValueOf(const engine::HttpFields& fields, std::string_view name) {
    for (const auto& [key, value] : fields)
        if (key.size() == name.size() && strncasecmp(key.data(), name.data(), name.size()) == 0) return value;
    return {};
}

engine::HttpFields ParseForm(std::string_view text) {
    engine::HttpFields fields;
    while (!text.empty()) {
        const std::string_view pair = text.substr(0, text.find('&'));
        text.remove_prefix(std::min(text.size(), pair.size() + 1));
        const size_t equals = std::min(pair.find('='), pair.size());
        fields.emplace_back(PercentDecoded(pair.substr(0, equals), true),
                            PercentDecoded(pair.substr(std::min(pair.size(), equals + 1)), true));
    }
    return fields;
}

}  // namespace

std::string PercentDecoded(std::string_view text, bool plusIsBlank) {
    std::string out;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '%' && i + 2 < text.size() && HexValue(text[i + 1]) >= 0 && HexValue(text[i + 2]) >= 0) {
            out += static_cast<char>(HexValue(text[i + 1]) * 16 + HexValue(text[i + 2]));
            i += 2;
        } else {
            out += plusIsBlank && text[i] == '+' ? ' ' : text[i];
        }
    }
    return out;
}

Call::Call(HttpRequest request) : method(std::move(request.method)), headers(std::move(request.headers)) {
    std::string_view rest = request.address;
    if (size_t scheme = rest.find("://"); scheme != std::string_view::npos) {
        rest.remove_prefix(scheme + 3);
        rest.remove_prefix(std::min(rest.find('/'), rest.size()));
    }
    rest = rest.substr(0, rest.find('#'));
    if (size_t mark = rest.find('?'); mark != std::string_view::npos) {
        query = rest.substr(mark + 1);
        rest = rest.substr(0, mark);
    }
    while (!rest.empty()) {
        const std::string_view part = rest.substr(0, rest.find('/'));
        rest.remove_prefix(std::min(rest.size(), part.size() + 1));
        if (!part.empty()) path.push_back(PercentDecoded(part));
    }

    if (auto* bytes = std::get_if<engine::HttpBytes>(&request.body)) {
        body = std::move(bytes->bytes);
        if (bytes->contentType.starts_with("application/x-www-form-urlencoded")) form = ParseForm(body);
    } else if (auto* fields = std::get_if<engine::HttpUrlForm>(&request.body)) {
        form = std::move(fields->fields);
    } else if (auto* parts = std::get_if<engine::HttpMultipart>(&request.body)) {
        form = std::move(parts->fields);
    } else if (auto* file = std::get_if<engine::HttpFile>(&request.body)) {
        body = engine::ReadFileOrEmpty(file->path.string());
    }
}

std::string_view Call::Header(std::string_view name) const {
    return ValueOf(headers, name);
}

std::string_view Call::Field(std::string_view name) const {
    return ValueOf(form, name);
}

std::string_view Call::Bearer() const {
    const std::string_view value = Header("Authorization");
    return value.starts_with("Bearer ") ? value.substr(7) : std::string_view();
}

HttpReply Bytes(std::string body, std::string contentType) {
    HttpReply reply = HttpReply::Answer(200, std::move(body));
    reply.headers.emplace_back("Content-Type", std::move(contentType));
    return reply;
}

HttpReply Json(std::string body) {
    return Bytes(std::move(body), "application/json; charset=utf-8");
}

HttpReply Refused(int status) {
    return HttpReply::Answer(status);
}

}  // namespace ostrel::server
