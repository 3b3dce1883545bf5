#include "engine/driver/words.h"

#include "engine/core/text/numbers.h"
#include "engine/core/text/text.h"

namespace engine {

Words::Words(std::string_view line) {
    for (size_t i = 0; i < line.size();) {
        if (line[i] == ' ' || line[i] == '\t') {
            ++i;
            continue;
        }
        size_t end = i;
        bool isQuoted = false;
        for (; end < line.size() && (isQuoted || (line[end] != ' ' && line[end] != '\t')); ++end)
            if (line[end] == '"') isQuoted = !isQuoted;
        m_words.emplace_back(line.substr(i, end - i));
        i = end;
    }
}

std::string Words::Take(std::string_view what) {
    if (IsEmpty()) throw DriverFailure{"it needs " + std::string(what)};
    return m_words[m_next++];
}

std::string Words::TakeText(std::string_view what) {
    const std::string word = Take(what);
    const bool isQuoted = word.size() >= 2 && word.front() == '"' && word.back() == '"';
    return isQuoted ? Replace(word.substr(1, word.size() - 2), "\\n", "\n") : word;
}

float Words::TakeNumber(std::string_view what) {
    const auto number = ParseFloat(Take(what));
    if (!number) throw DriverFailure{"it needs " + std::string(what)};
    return *number;
}

std::string Words::TakeTarget() {
    std::string target = Take("a target");
    if (!IsEmpty() && m_words[m_next][0] == '#') target += m_words[m_next++];
    return target;
}

std::optional<glm::vec2> Words::TakeWay() {
    if (IsEmpty() || (m_words[m_next][0] != '+' && m_words[m_next][0] != '-')) return std::nullopt;
    const std::string& word = m_words[m_next++];
    const auto way = Split(word, ",");
    const auto x = ParseFloat(way[0]), y = way.size() > 1 ? ParseFloat(way[1]) : std::optional(0.0f);
    if (!x || !y) throw DriverFailure{"\"" + word + "\" is no way such as +100,-50"};
    return glm::vec2(*x, *y);
}

}  // namespace engine
