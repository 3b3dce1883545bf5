#include "engine/core/records/scanner.h"

#include <charconv>

namespace engine::json {
namespace {

void AppendCharacter(std::string& out, unsigned code) {
    if (code < 0x80) {
        out += char(code);
    } else if (code < 0x800) {
        out += char(0xC0 | code >> 6);
        out += char(0x80 | (code & 63));
    } else if (code < 0x10000) {
        out += char(0xE0 | code >> 12);
        out += char(0x80 | (code >> 6 & 63));
        out += char(0x80 | (code & 63));
    } else {
        out += char(0xF0 | code >> 18);
        out += char(0x80 | (code >> 12 & 63));
        out += char(0x80 | (code >> 6 & 63));
        out += char(0x80 | (code & 63));
    }
}

}  // namespace

bool Scanner::AtEmptyObject() const {
    Scanner ahead(std::string_view(m_at, m_end - m_at));
    return ahead.Take('{') && ahead.Next() == '}';
}

std::string_view Scanner::Key() {
    if (Next() != '"') Fail("expected a key");
    const char* const start = m_at + 1;
    const char* end = start;
    while (end != m_end && *end != '"' && *end != '\\') ++end;
    std::string_view key(start, end - start);
    if (end != m_end && *end == '"') {
        m_at = end + 1;
    } else {
        Text(m_scratch);
        key = m_scratch;
    }
    Expect(':', "expected :");
    return key;
}

void Scanner::Text(std::string& out) {
    ++m_at;
    out.clear();
    for (;;) {
        const char* const start = m_at;
        while (m_at != m_end && *m_at != '"' && *m_at != '\\') ++m_at;
        out.append(start, m_at);
        if (m_at == m_end) Fail("text not closed");
        if (*m_at++ == '"') return;
        Unescape(out);
    }
}

void Scanner::SkipText() {
    ++m_at;
    for (;;) {
        while (m_at != m_end && *m_at != '"' && *m_at != '\\') ++m_at;
        if (m_at == m_end) Fail("text not closed");
        if (*m_at++ == '"') return;
        m_scratch.clear();
        Unescape(m_scratch);
    }
}

void Scanner::Unescape(std::string& out) {
    if (m_at == m_end) Fail("text not closed");
    switch (const char character = *m_at++) {
        case 'n':
            out += '\n';
            return;
        case 't':
            out += '\t';
            return;
        case 'r':
            out += '\r';
            return;
        case 'b':
            out += '\b';
            return;
        case 'f':
            out += '\f';
            return;
        case '"':
        case '\\':
        case '/':
            out += character;
            return;
        case 'u':
            break;
        default:
            Fail("unknown escape");
    }
    unsigned code = HexDigits();
    if (code >= 0xD800 && code < 0xDC00 && Take("\\u")) {
        const unsigned low = HexDigits();
        code = low >= 0xDC00 && low < 0xE000 ? 0x10000 + ((code - 0xD800) << 10) + (low - 0xDC00) : 0xFFFD;
    } else if (code >= 0xD800 && code < 0xE000) {
        code = 0xFFFD;  // half a character
    }
    AppendCharacter(out, code);
}

unsigned Scanner::HexDigits() {
    unsigned code = 0;
    if (m_end - m_at < 4 || std::from_chars(m_at, m_at + 4, code, 16).ptr != m_at + 4) Fail("bad escape");
    m_at += 4;
    return code;
}

std::string_view Scanner::Number() {
    const char* const start = m_at;
    if (*m_at == '-') ++m_at;
    SkipDigits();
    if (m_at != m_end && *m_at == '.') {
        ++m_at;
        SkipDigits();
    }
    if (m_at != m_end && (*m_at == 'e' || *m_at == 'E')) {
        ++m_at;
        if (m_at != m_end && (*m_at == '+' || *m_at == '-')) ++m_at;
        SkipDigits();
    }
    return {start, size_t(m_at - start)};
}

void Scanner::SkipValue() {
    if (Next() == '"') {
        SkipText();
    } else if (AtNumber()) {
        Number();
    } else if (Take('{')) {
        Enter();
        if (!Take('}')) {
            do {
                Key();
                SkipValue();
            } while (Take(','));
            Expect('}', "expected , or }");
        }
        Leave();
    } else if (Take('[')) {
        Enter();
        if (!Take(']')) {
            do SkipValue();
            while (Take(','));
            Expect(']', "expected , or ]");
        }
        Leave();
    } else if (!Take("true") && !Take("false") && !Take("null")) {
        Fail(m_at == m_end ? "unexpected end" : "unexpected character");
    }
}

std::string_view Scanner::WholeValue() {
    const bool isRecord = Next() == '{';
    const char* const start = m_at;
    if (!isRecord) SkipValue();
    int open = 0;
    while (isRecord && (open > 0 || m_at == start)) {
        const char mark = Next();
        if (m_at == m_end) Fail("unexpected end");
        if (mark == '"') {
            SkipText();
            continue;
        }
        open += (mark == '{' || mark == '[') - (mark == '}' || mark == ']');
        ++m_at;
    }
    return {start, size_t(m_at - start)};
}

}  // namespace engine::json
