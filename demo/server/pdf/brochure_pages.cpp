#include "demo/server/pdf/brochure_pages.h"

#include "engine/core/text/pattern.h"
#include "engine/core/text/text.h"
#include "engine/gfx/codecs.h"

namespace ostrel::server {

namespace {

constexpr uint32_t white = 0xFFFFFF;

/// Where the parts of a decoration's row begin.
namespace row {
constexpr float side = 30, place = BrochurePages::left + 40, facts = BrochurePages::left + 160,
                colours = BrochurePages::left + 312, gap = 10;
constexpr size_t mostNoteLines = 6;
}  // namespace row

BrochureTheme ThemeOf(int id) {
    const auto theme = std::ranges::find(BrochureThemes(), id, &BrochureTheme::id);
    return theme == BrochureThemes().end() ? BrochureThemes().front() : *theme;
}

// Without the empty ground around it, so that a pair of socks fills its place as a jacket does.
engine::Picture Trimmed(const engine::Picture& picture) {
    constexpr int nearlyWhite = 245;
    const bool isOnWhite = picture.IsOpaque();
    int left = picture.Width(), right = -1, low = picture.Height(), high = -1;
    for (int y = 0; y < picture.Height(); ++y)
        for (int x = 0; x < picture.Width(); ++x) {
            const engine::Pixel pixel = picture.At(x, y);
            if (isOnWhite ? std::min({pixel.r, pixel.g, pixel.b}) > nearlyWhite : pixel.a < 8) continue;
            left = std::min(left, x), right = std::max(right, x), low = std::min(low, y), high = std::max(high, y);
        }
    return right < 0 ? picture : engine::Cropped(picture, left, low, right - left + 1, high - low + 1);
}

// Pictures in the document have no transparency.
engine::Picture LaidOn(uint32_t colour, engine::Picture picture) {
    const engine::Pixel ground{uint8_t(colour >> 16), uint8_t(colour >> 8), uint8_t(colour), 255};
    const auto mixed = [](int above, int below, int opacity) {
        return uint8_t((above * opacity + below * (255 - opacity) + 127) / 255);
    };
    for (engine::Pixel& pixel : picture.Pixels())
        pixel = {mixed(pixel.r, ground.r, pixel.a), mixed(pixel.g, ground.g, pixel.a),
                 mixed(pixel.b, ground.b, pixel.a), 255};
    return picture;
}

}  // namespace

BrochurePages::BrochurePages(const BrochureDocument& document, const PictureSource& pictures)
    : document(document), words(document.Language), theme(ThemeOf(document.ThemeId)), m_pictures(pictures) {}

// --- pages

void BrochurePages::Begin(std::string kicker, std::string title) {
    m_kicker = std::move(kicker);
    m_title = std::move(title);
    TurnPage();
}

void BrochurePages::Need(float height) {
    if (y + height > bottom) TurnPage();
}

void BrochurePages::TurnPage() {
    constexpr float roomForTotal = 130, foot = pageHeight - 38;
    m_page = m_pages.size();
    m_pages.emplace_back();
    Box(0, 0, pageWidth, pageHeight, theme.paper);
    Text(left, 40, width - roomForTotal, styles::kicker, m_kicker);
    Text(left, 50, width - roomForTotal, styles::title, m_title);
    Slant(left, 93, 44, 4, theme.accent);
    const std::string draft = document.IsDraft ? words("DRAFT", "BOZZA") : "";
    Text(left, foot, width - 40, styles::caption, Joined({draft, document.TeamName, document.Email}, "  ·  "));
    TextToTheRight(right, foot, styles::caption, std::to_string(PageNumber()));
    y = 114;
}

void BrochurePages::GoToCover() {
    m_page = 0;
}

std::string BrochurePages::Finish() {
    for (const std::string& page : m_pages) m_writer.AddPage(int(pageWidth), int(pageHeight), page);
    return m_writer.Finish();
}

// --- texts

uint32_t BrochurePages::ColourOf(TextStyle::Ink ink) const {
    using enum TextStyle::Ink;
    return ink == White ? white : ink == Accent ? theme.accent : ink == Quiet ? theme.quietText : theme.text;
}

std::vector<std::string> BrochurePages::Wrap(const std::string& text, const TextStyle& style, float room,
                                             size_t mostLines) {
    return text.empty() ? std::vector<std::string>() : m_writer.Wrap(text, style.font, style.size, room, mostLines);
}

float BrochurePages::Text(float x, float top, float room, const TextStyle& style, const std::string& text,
                          size_t mostLines) {
    std::vector<std::string> lines = Wrap(text, style, room, mostLines + 1);
    if (lines.size() > mostLines) {
        const std::string rest = lines[mostLines - 1] + " " + lines[mostLines];
        lines.resize(mostLines);
        lines.back() = engine::TrimEnd(Wrap(rest, style, room - style.size, 1).front()) + "…";
    }
    for (const std::string& line : lines) {
        Draw(PdfWriter::Fill(ColourOf(style.ink)) +
             m_writer.Text(x, pageHeight - top - style.size * 1.05f, style.font, style.size, line));
        top += style.Leading();
    }
    return top;
}

float BrochurePages::TextToTheRight(float end, float top, const TextStyle& style, const std::string& text) {
    return Text(end - m_writer.TextWidth(text, style.font, style.size), top, pageWidth, style, text);
}

void BrochurePages::Paragraph(const std::string& text, const TextStyle& style) {
    for (const std::string& line : Wrap(text, style, width, std::string::npos)) {
        Need(style.Leading());
        Text(left, y, pageWidth, style, line);
        y += style.Leading();
    }
    if (!text.empty()) y += 12;
}

float BrochurePages::Colour(float x, float top, float room, const Swatch& swatch) {
    if (swatch.colour) {
        Box(x, top + 1, 9, 9, theme.quietText, 2.5f);
        Box(x + 0.4f, top + 1.4f, 8.2f, 8.2f, *swatch.colour, 2.1f);
    }
    return Text(x + 14, top, room - 14, styles::small, swatch.text) + 1;
}

// --- shapes and pictures

void BrochurePages::Box(float x, float top, float boxWidth, float height, uint32_t colour, float radius) {
    const float low = pageHeight - top - height;
    Draw(PdfWriter::Fill(colour) + (radius > 0 ? PdfWriter::RoundedRectangle(x, low, boxWidth, height, radius)
                                               : PdfWriter::Rectangle(x, low, boxWidth, height)));
}

void BrochurePages::Slant(float x, float top, float boxWidth, float height, uint32_t colour) {
    const float high = pageHeight - top, low = high - height, lean = height / 4;
    Draw(PdfWriter::Fill(colour) +
         PdfWriter::Polygon({{x, low}, {x + boxWidth, low}, {x + boxWidth + lean, high}, {x + lean, high}}));
}

PdfWriter::Image BrochurePages::ImageOf(const std::string& saveId, const std::string& field, uint32_t ground) {
    constexpr int largest = 800;
    const auto [known, isNew] = m_images.try_emplace({field, ground});
    if (!isNew || field.empty()) return known->second;
    const auto decoded = engine::DecodePicture(m_pictures(saveId, field));
    if (!decoded) return {};
    const engine::Picture picture = Trimmed(*decoded);
    int columns = picture.Width(), rows = picture.Height();
    engine::FitInto(columns, rows, largest, largest);
    return known->second = m_writer.AddImage(
               LaidOn(ground, columns < picture.Width() ? engine::Resized(picture, columns, rows) : picture));
}

// What most of its picture shows, whatever the garment and its design: the middle alone can be all sash.
uint32_t BrochurePages::ColourOfCloth(const std::string& saveId, const std::string& garmentPicture) const {
    const auto decoded = engine::DecodePicture(garmentPicture.empty() ? "" : m_pictures(saveId, garmentPicture));
    if (!decoded) return white;
    std::map<int, std::array<uint64_t, 4>> shades;  // similar ones together: their sums, and how many there are
    for (const engine::Pixel& pixel : decoded->Pixels()) {
        if (pixel.a < 128 || std::min({pixel.r, pixel.g, pixel.b}) == 255) continue;  // the ground around it
        auto& [red, green, blue, count] = shades[pixel.r / 64 * 16 + pixel.g / 64 * 4 + pixel.b / 64];
        red += pixel.r, green += pixel.g, blue += pixel.b, ++count;
    }
    if (shades.empty()) return white;
    const auto countOf = [](const auto& shade) { return shade.second[3]; };
    const auto& [red, green, blue, count] = std::ranges::max_element(shades, {}, countOf)->second;
    return uint32_t(red / count << 16 | green / count << 8 | blue / count);
}

void BrochurePages::Pictures(const std::string& saveId, const std::vector<Picture>& pictures, float x, float top,
                             float cardWidth, float height, uint32_t card) {
    struct Placed {
        PdfWriter::Image image;
        float size;
        float Width() const { return size * float(image.width) / float(image.height); }
    };
    std::vector<Placed> placed;
    for (const Picture& picture : pictures) {
        const auto image = ImageOf(saveId, picture.field, card);
        const auto isSame = [&](const Placed& other) { return other.image.number == image.number; };
        if (image.number > 0 && std::ranges::none_of(placed, isSame)) placed.push_back({image, picture.size});
    }
    if (placed.empty()) return;
    const float padding = std::min(height / 10, 14.0f), radius = std::min(height / 6, 9.0f);
    Box(x, top, cardWidth, height, theme.line, radius);
    Box(x + 0.5f, top + 0.5f, cardWidth - 1, height - 1, card, radius - 0.5f);
    // All get the same height, but for their sizes: a side view is narrower than the front.
    float widths = 0;
    for (const Placed& picture : placed) widths += picture.Width();
    const float gaps = float(placed.size() + 1),
                common = std::min(height - 2 * padding, (cardWidth - gaps * padding) / widths);
    const float gap = (cardWidth - common * widths) / gaps;
    for (const Placed& picture : placed) {
        const float own = common * picture.size;
        Draw(PdfWriter::Place(picture.image, x + gap, pageHeight - top - (height + own) / 2, common * picture.Width(),
                              own));
        x += gap + common * picture.Width();
    }
}

// --- what is on a product

// The document lists a design's logo without the time in its file's name.
std::string BrochurePages::FieldOfLogo(const std::string& fileName) const {
    if (document.getFilesFromServer) return fileName;
    const std::string undated = engine::Pattern(R"(_\d{14}(?=\.\w+$))").Replace(fileName, "");
    for (const auto& logo : document.Logos)
        if (logo.patchLogoFileName == fileName || logo.patchLogoFileName == undated) return logo.patchLogoFileData;
    return {};
}

void BrochurePages::NeedWith(float height, const std::vector<Decoration>& decorations) {
    constexpr size_t mostRows = 4;
    for (size_t row = 0; row < std::min(decorations.size(), mostRows); ++row) height += HeightOf(decorations[row]);
    Need(height);
}

void BrochurePages::Decorations(const std::string& saveId, const std::vector<Decoration>& decorations,
                                const std::string& garmentPicture) {
    const uint32_t cloth = decorations.empty() ? white : ColourOfCloth(saveId, garmentPicture);
    for (const Decoration& decoration : decorations) DecorationRow(saveId, decoration, cloth);
    y += 18;
}

float BrochurePages::HeightOf(const Decoration& decoration) {
    const size_t noteLines =
        Wrap(decoration.note, styles::caption, row::facts - row::place - row::gap, row::mostNoteLines).size();
    const size_t lines = std::max({noteLines + 1, decoration.facts.size(), decoration.colours.size()});
    return std::max(row::side, float(lines) * 12.2f + 3) + 12;
}

void BrochurePages::DecorationRow(const std::string& saveId, const Decoration& decoration, uint32_t cloth) {
    using namespace row;
    const float height = HeightOf(decoration);
    Need(height);
    const float top = y + 6;
    if (decoration.sample.empty()) {
        Pictures(saveId, {FieldOfLogo(decoration.logo)}, left, top, side, side, cloth);
    } else {
        Box(left, top, side, side, theme.line, 5);
        Text(left + 7.5f, top + 5, side, {styles::figures, 14}, decoration.sample);
    }
    Text(place, Text(place, top + 2, facts - place - gap, styles::label, decoration.place), facts - place - gap,
         styles::caption, decoration.note, mostNoteLines);
    float line = top + 2;
    for (const std::string& fact : decoration.facts)
        line = Text(facts, line, colours - facts - gap, styles::small, fact) + 1;
    line = top + 2;
    for (const Swatch& swatch : decoration.colours) line = Colour(colours, line, right - colours - 44, swatch);
    TextToTheRight(right, top + 2, styles::label, decoration.price);
    y += height;
    Rule();
}

}  // namespace ostrel::server
