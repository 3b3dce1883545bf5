#include "engine/core/text/pattern.h"

#define PCRE2_CODE_UNIT_WIDTH 8
#include <pcre2.h>

#include "engine/core/log.h"

namespace engine {
namespace {

// Enough for honest texts of some hundred kB; an exploding search ends within about 50 ms.
constexpr uint32_t matchLimit = 2'000'000;
constexpr uint32_t heapLimitKilobytes = 64 * 1024;

std::string ErrorText(int code) {
    PCRE2_UCHAR buffer[256] = {};
    pcre2_get_error_message(code, buffer, sizeof buffer);
    return reinterpret_cast<const char*>(buffer);
}

}  // namespace

struct Pattern::Code {
    std::string expression;
    pcre2_code* code = nullptr;
    pcre2_match_data* data = nullptr;
    pcre2_match_context* context = nullptr;
    ~Code() {
        pcre2_match_context_free(context);
        pcre2_match_data_free(data);
        pcre2_code_free(code);
    }
};

Pattern::Pattern(std::string_view expression) {
    int error = 0;
    size_t position = 0;
    auto code = std::make_unique<Code>();
    code->expression = expression;
    code->code = pcre2_compile(reinterpret_cast<PCRE2_SPTR>(expression.data()), expression.size(),
                               PCRE2_UTF | PCRE2_UCP | PCRE2_MATCH_INVALID_UTF, &error, &position, nullptr);
    if (!code->code) {
        LogError("Faulty pattern " + code->expression + ": " + ErrorText(error));
        return;
    }
    code->data = pcre2_match_data_create_from_pattern(code->code, nullptr);
    code->context = pcre2_match_context_create(nullptr);
    pcre2_set_match_limit(code->context, matchLimit);
    pcre2_set_heap_limit(code->context, heapLimitKilobytes);
    m_code = std::move(code);
}

Pattern::~Pattern() = default;
Pattern::Pattern(Pattern&&) noexcept = default;
Pattern& Pattern::operator=(Pattern&&) noexcept = default;

bool Pattern::Matches(std::string_view text) const {
    return Find(text).has_value();
}

std::optional<PatternMatch> Pattern::Find(std::string_view text, size_t from) const {
    if (!m_code || from > text.size()) return std::nullopt;
    int count = pcre2_match(m_code->code, reinterpret_cast<PCRE2_SPTR>(text.data()), text.size(), from, 0, m_code->data,
                            m_code->context);
    if (count < 0) {
        if (count != PCRE2_ERROR_NOMATCH) LogWarning("Pattern " + m_code->expression + " gave up: " + ErrorText(count));
        return std::nullopt;
    }
    const size_t* ends = pcre2_get_ovector_pointer(m_code->data);
    // \K can put the start behind the end.
    PatternMatch match{ends[0], ends[1] - std::min(ends[0], ends[1]), {}};
    match.groups.resize(pcre2_get_ovector_count(m_code->data));
    for (int i = 0; i < count; ++i) {
        if (ends[2 * i] != PCRE2_UNSET && ends[2 * i] <= ends[2 * i + 1])
            match.groups[i] = text.substr(ends[2 * i], ends[2 * i + 1] - ends[2 * i]);
    }
    return match;
}

std::vector<PatternMatch> Pattern::FindAll(std::string_view text) const {
    std::vector<PatternMatch> matches;
    for (size_t from = 0; from <= text.size();) {
        auto match = Find(text, from);
        if (!match) break;
        from = match->start + match->length;
        if (match->length == 0) {
            // An empty match moves on by one character.
            ++from;
            while (from < text.size() && (text[from] & 0xC0) == 0x80) ++from;
        }
        matches.push_back(std::move(*match));
    }
    return matches;
}

std::string Pattern::Replace(std::string_view text, std::string_view with) const {
    std::string result;
    size_t from = 0;
    for (const PatternMatch& match : FindAll(text)) {
        if (match.start < from) continue;
        result += text.substr(from, match.start - from);
        result += with;
        from = match.start + match.length;
    }
    result += text.substr(from);
    return result;
}

}  // namespace engine
