#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace ostrel::server {

/// A colour with its name; without a value where the service does not know it.
struct Swatch {
    std::string text;
    std::optional<uint32_t> colour;
};

/// What the service adds to the document's own texts, in the document's language.
class BrochureWords {
public:
    explicit BrochureWords(const std::string& language);

    std::string operator()(const char* english, const char* italian) const { return m_isItalian ? italian : english; }
    std::string Area(const std::string& id) const;  // "FRONT_HEART": "Left chest"
    std::string Category(int category, int number) const;
    std::string Extra(const std::string& code) const;
    std::string Size(const std::string& width, const std::string& height) const;  // letterings have only a height
    /// Of a line as the application writes them: "Body: (02)", "Body: Red (02)", "186 C".
    Swatch SwatchOf(const std::string& line, const std::string& hex = {}) const;

private:
    bool m_isItalian;
    std::map<std::string, Swatch> m_palette;  // by ID
};

std::string Joined(const std::vector<std::string>& parts, std::string_view separator);  // those that are not empty
double AmountOf(const std::string& price);  // "27.40 €"; 0 for an unknown one

}  // namespace ostrel::server
