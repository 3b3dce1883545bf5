#include "demo/server/pdf/brochure_words.h"

#include <charconv>

#include "engine/core/files/files.h"
#include "engine/core/files/shipped.h"
#include "engine/core/records/json.h"
#include "engine/core/text/numbers.h"
#include "engine/core/text/text.h"

namespace ostrel::server {

namespace {

struct Term {
    const char *id, *english, *italian;
};
constexpr Term areaTerms[] = {{"FRONT_HEART", "Left chest", "Lato cuore"},
                              {"FRONT_SPONSOR", "Front sponsor", "Sponsor davanti"},
                              {"FRONT_INITIALS", "Front initials", "Iniziali davanti"},
                              {"FRONT_NUM", "Front number", "Numero davanti"},
                              {"FRONT_LEG", "Leg", "Gamba"},
                              {"FRONT_SHIN", "Shin", "Stinco"},
                              {"BACK_TOP", "Upper back", "Retro in alto"},
                              {"BACK_MID", "Middle of the back", "Retro al centro"},
                              {"BACK_NAME", "Back name", "Nome sul retro"},
                              {"BACK_NUM", "Back number", "Numero sul retro"},
                              {"LEFT_SLEEVE", "Left sleeve", "Manica sinistra"},
                              {"RIGHT_SLEEVE", "Right sleeve", "Manica destra"}};
constexpr Term extraTerms[] = {{"AM-0669", "Inner print", "Stampa interna"},
                               {"AM-0671", "Name", "Nome"},
                               {"AM-0757", "Neck label", "Etichetta al collo"},
                               {"AM-0758", "Number", "Numero"}};
constexpr Term categoryTerms[] = {{"0", "Design", "Divisa"},       {"1", "Home", "Casa"},
                                  {"2", "Away", "Trasferta"},      {"3", "Third", "Terza"},
                                  {"4", "Goalkeeper", "Portiere"}, {"5", "Libero", "Libero"}};

std::string Translated(const BrochureWords& words, std::span<const Term> terms, const std::string& id,
                       std::string otherwise) {
    const auto term = std::ranges::find(terms, id, &Term::id);
    return term == terms.end() ? otherwise : words(term->english, term->italian);
}

struct PaletteFile {
    struct Entry {
        std::string id, hex;
        JSON_FIELDS(id, hex)
    };
    std::vector<Entry> pantone;
    JSON_FIELDS(pantone)
};

std::optional<uint32_t> FromHex(const std::string& hex) {
    uint32_t colour = 0;
    const char* end = hex.data() + hex.size();
    if (hex.size() != 6 || std::from_chars(hex.data(), end, colour, 16).ptr != end) return std::nullopt;
    return colour;
}

}  // namespace

BrochureWords::BrochureWords(const std::string& language) : m_isItalian(language == "it") {
    // Number, English name, Italian name, colour.
    for (const auto& row : engine::Split(engine::ReadFileOrEmpty(engine::ShippedPath("reference/Colors.csv")), "\n"))
        if (const auto cells = engine::Split(row, ","); cells.size() > 3)
            m_palette[engine::Replace(cells[0], "*", "")] = {cells[m_isItalian ? 2 : 1], FromHex(cells[3])};
    const auto file =
        engine::json::Read<PaletteFile>(engine::ReadFileOrEmpty(engine::ShippedPath("tables/palettes.json")));
    for (const auto& entry : file.value_or(PaletteFile()).pantone)
        m_palette[entry.id] = {"Pantone", FromHex(entry.hex)};
}

std::string BrochureWords::Area(const std::string& id) const {
    // The user's own areas are numbered.
    if (id.empty() || engine::IsDecimalDigit(id.back())) return (*this)("Free area", "Area libera");
    return Translated(*this, areaTerms, id,
                      engine::TextHead(id, 1) + engine::ToLower(engine::Replace(engine::TextFrom(id, 1), "_", " ")));
}

std::string BrochureWords::Category(int category, int number) const {
    return Joined({Translated(*this, categoryTerms, std::to_string(category), (*this)("Design", "Divisa")),
                   number > 0 ? std::to_string(number) : ""},
                  " ");
}

std::string BrochureWords::Extra(const std::string& code) const {
    return Translated(*this, extraTerms, code, "");
}

std::string BrochureWords::Size(const std::string& width, const std::string& height) const {
    if (height.empty()) return {};
    return engine::Replace(Joined({width, height}, " × ") + " cm", m_isItalian ? "." : ",", m_isItalian ? "," : ".");
}

Swatch BrochureWords::SwatchOf(const std::string& line, const std::string& hex) const {
    const size_t colon = line.find(": ");
    const std::string label = colon == std::string::npos ? "" : line.substr(0, colon + 2);
    std::string id = line.substr(label.size());
    if (const size_t bracket = id.rfind('('); bracket != std::string::npos) id = engine::Trim(id.substr(bracket), "()");
    const auto known = m_palette.find(engine::Replace(id, "*", ""));
    if (known == m_palette.end()) return {line, FromHex(hex)};
    return {label + known->second.text + " " + id, hex.empty() ? known->second.colour : FromHex(hex)};
}

std::string Joined(const std::vector<std::string>& parts, std::string_view separator) {
    std::string joined;
    for (const std::string& part : parts)
        if (!part.empty()) (joined += joined.empty() ? "" : separator) += part;
    return joined;
}

double AmountOf(const std::string& price) {
    std::string number = price;
    std::erase_if(number, [](char c) { return c != '.' && (c < '0' || c > '9'); });
    return engine::ParseDouble(number).value_or(0);
}

}  // namespace ostrel::server
