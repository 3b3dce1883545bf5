#pragma once
#include <glm/vec2.hpp>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Ends a command of the driver.
struct DriverFailure {
    std::string reason;
};

// A line of the driver, read from the left. Taking what is not there fails the command; `what` says what was expected.
class Words {
public:
    explicit Words(std::string_view line);

    bool IsEmpty() const { return m_next == m_words.size(); }
    std::string Take(std::string_view what);      // as written
    std::string TakeText(std::string_view what);  // without its quotes
    float TakeNumber(std::string_view what);
    std::string TakeTarget();            // with the "#2" that may follow it
    std::optional<glm::vec2> TakeWay();  // "+100,-50"; nothing when something else comes next

private:
    std::vector<std::string> m_words;
    size_t m_next = 0;
};

}  // namespace engine
