#include "demo/server/pdf/pdf_writer.h"

#include "engine/core/text/numbers.h"
#include "engine/core/text/text.h"
#include "engine/gfx/codecs.h"

namespace ostrel::server {

namespace {

// The first objects are always the same.
constexpr int catalogue = 1, pageTree = 2, resources = 3;

std::string Number(float value) {
    return engine::ToText(engine::RoundHalfAway(value, 2));
}
std::string Reference(int object) {
    return engine::ToText(object) + " 0 R";
}

std::string Point(float x, float y) {
    return Number(x) + ' ' + Number(y) + ' ';
}

std::string Stream(const std::string& entries, const std::string& bytes) {
    return "<<" + entries + "/Length " + engine::ToText(static_cast<int64_t>(bytes.size())) + ">>\nstream\n" + bytes +
           "\nendstream";
}

}  // namespace

PdfWriter::PdfWriter() : m_objects(resources) {
    m_objects[catalogue - 1] = "<</Type/Catalog/Pages " + Reference(pageTree) + ">>";
}

int PdfWriter::AddObject(const std::string& text) {
    m_objects.push_back(text);
    return static_cast<int>(m_objects.size());
}

PdfWriter::Image PdfWriter::AddImage(const engine::Picture& picture) {
    if (picture.IsEmpty()) return {};
    const int width = picture.Width(), height = picture.Height();
    const std::string size = "/Width " + engine::ToText(width) + "/Height " + engine::ToText(height);
    m_images.push_back(AddObject(
        Stream("/Type/XObject/Subtype/Image" + size + "/ColorSpace/DeviceRGB/BitsPerComponent 8/Filter/DCTDecode",
               engine::EncodeJpeg(picture, 88))));
    return {m_images.back(), width, height};
}

void PdfWriter::AddPage(int width, int height, const std::string& content) {
    const int stream = AddObject(Stream("", content));
    const std::string box = "/MediaBox[0 0 " + engine::ToText(width) + ' ' + engine::ToText(height) + ']';
    m_pages.push_back(AddObject("<</Type/Page/Parent " + Reference(pageTree) + box + "/Resources " +
                                Reference(resources) + "/Contents " + Reference(stream) + ">>"));
}

int PdfWriter::AddFont(const PdfFont& font) {
    const std::string file = font.File();
    const std::string program =
        font.IsTrueType()
            ? "/FontFile2 " + Reference(AddObject(Stream("/Length1 " + std::to_string(file.size()), file)))
            : "/FontFile3 " + Reference(AddObject(Stream("/Subtype/OpenType", file)));
    const int descriptor = AddObject("<</Type/FontDescriptor/FontName/" + font.Name() +
                                     "/Flags 4/FontBBox[-800 -400 2600 1100]/ItalicAngle 0/Ascent 930/Descent -240"
                                     "/CapHeight 720/StemV 80" +
                                     program + ">>");
    const int glyphs =
        AddObject(std::string("<</Type/Font/Subtype/") +
                  (font.IsTrueType() ? "CIDFontType2/CIDToGIDMap/Identity" : "CIDFontType0") + "/BaseFont/" +
                  font.Name() + "/CIDSystemInfo<</Registry(Adobe)/Ordering(Identity)/Supplement 0>>/W" + font.Widths() +
                  "/FontDescriptor " + Reference(descriptor) + ">>");
    const int letters = AddObject(Stream("", font.LettersOfGlyphs()));
    return AddObject("<</Type/Font/Subtype/Type0/Encoding/Identity-H/BaseFont/" + font.Name() + "/DescendantFonts[" +
                     Reference(glyphs) + "]/ToUnicode " + Reference(letters) + ">>");
}

std::string PdfWriter::Finish() {
    std::string pages, images, fonts;
    for (const auto& [file, font] : m_fonts)
        if (font.IsUsed()) fonts += '/' + file + ' ' + Reference(AddFont(font));
    for (int page : m_pages) pages += Reference(page) + ' ';
    for (int image : m_images) images += "/I" + engine::ToText(image) + ' ' + Reference(image);
    m_objects[pageTree - 1] =
        "<</Type/Pages/Count " + engine::ToText(static_cast<int64_t>(m_pages.size())) + "/Kids[" + pages + "]>>";
    m_objects[resources - 1] = "<</Font<<" + fonts + ">>/XObject<<" + images + ">>>>";

    std::string out = "%PDF-1.6\n%\xE2\xE3\xCF\xD3\n", places;
    for (size_t i = 0; i < m_objects.size(); ++i) {
        places += engine::ToPadded(static_cast<int64_t>(out.size()), 10) + " 00000 n \n";
        out += engine::ToText(static_cast<int64_t>(i + 1)) + " 0 obj\n" + m_objects[i] + "\nendobj\n";
    }
    const std::string count = engine::ToText(static_cast<int64_t>(m_objects.size() + 1));
    const std::string table = engine::ToText(static_cast<int64_t>(out.size()));
    return out + "xref\n0 " + count + "\n0000000000 65535 f \n" + places + "trailer\n<</Size " + count + "/Root " +
           Reference(catalogue) + ">>\nstartxref\n" + table + "\n%%EOF\n";
}

std::string PdfWriter::Fill(uint32_t colour) {
    std::string out;
    for (int shift : {16, 8, 0}) out += engine::ToFixed(static_cast<double>(colour >> shift & 255) / 255, 4) + ' ';
    return out + "rg ";
}

std::string PdfWriter::Rectangle(float x, float y, float width, float height) {
    return Number(x) + ' ' + Number(y) + ' ' + Number(width) + ' ' + Number(height) + " re f\n";
}

std::string PdfWriter::RoundedRectangle(float x, float y, float width, float height, float radius) {
    const float right = x + width, top = y + height, bend = radius * 0.448f;  // where the curves' handles end
    return Point(x + radius, y) + "m " + Point(right - radius, y) + "l " + Point(right - bend, y) +
           Point(right, y + bend) + Point(right, y + radius) + "c " + Point(right, top - radius) + "l " +
           Point(right, top - bend) + Point(right - bend, top) + Point(right - radius, top) + "c " +
           Point(x + radius, top) + "l " + Point(x + bend, top) + Point(x, top - bend) + Point(x, top - radius) + "c " +
           Point(x, y + radius) + "l " + Point(x, y + bend) + Point(x + bend, y) + Point(x + radius, y) + "c f\n";
}

std::string PdfWriter::Polygon(std::initializer_list<std::pair<float, float>> corners) {
    std::string path;
    for (const auto& [x, y] : corners) path += Point(x, y) + (path.empty() ? "m " : "l ");
    return path + "f\n";
}

std::string PdfWriter::Text(float x, float y, const char* font, float size, std::string_view text) {
    if (text.empty()) return {};
    std::string shown = "BT " + Point(x, y) + "Td ";
    for (const Run& run : RunsOf(text, font))
        shown += std::string("/") + run.font + ' ' + Number(size) + " Tf " + FontOf(run.font).Show(run.text) + ' ';
    return shown + "ET\n";
}

std::vector<PdfWriter::Run> PdfWriter::RunsOf(std::string_view text, const char* font) {
    std::vector<Run> runs;
    for (const char32_t letter : engine::ToCodePoints(text)) {
        const char* wanted = font;
        if (letter > 0x7E && !FontOf(font).Has(letter))
            for (const char* other : {"Inter-Regular.otf", "MotoyaLCedar.ttf", "Symbola.ttf"})
                if (wanted == font && FontOf(other).Has(letter)) wanted = other;
        if (runs.empty() || runs.back().font != wanted) runs.push_back({wanted, {}});
        runs.back().text += engine::FromCodePoints({&letter, 1});
    }
    return runs;
}

std::string PdfWriter::Place(const Image& image, float x, float y, float width, float height) {
    if (image.number == 0) return {};
    const float scale = std::min(width / static_cast<float>(image.width), height / static_cast<float>(image.height));
    const float w = static_cast<float>(image.width) * scale, h = static_cast<float>(image.height) * scale;
    return "q " + Number(w) + " 0 0 " + Number(h) + ' ' + Number(x + (width - w) / 2) + ' ' +
           Number(y + (height - h) / 2) + " cm /I" + engine::ToText(image.number) + " Do Q\n";
}

float PdfWriter::TextWidth(std::string_view text, const char* font, float size) {
    float width = 0;
    for (const Run& run : RunsOf(text, font)) width += FontOf(run.font).Width(run.text, size);
    return width;
}

std::vector<std::string> PdfWriter::Wrap(std::string_view text, const char* font, float size, float width,
                                         size_t mostLines) {
    std::vector<std::string> lines(1);
    float used = 0;
    for (const char32_t point : engine::ToCodePoints(text)) {
        const bool isBlank = point == ' ', isBreak = point == '\n';
        if (isBlank && lines.back().empty()) continue;
        const std::string letter = isBreak ? "" : engine::FromCodePoints({&point, 1});
        const float wide = TextWidth(letter, font, size);
        if (isBreak || (!isBlank && !lines.back().empty() && used + wide > width)) {
            if (lines.size() == mostLines) break;
            const size_t blank = isBreak ? std::string::npos : lines.back().rfind(' ');
            const std::string begun = blank == std::string::npos ? "" : lines.back().substr(blank + 1);
            lines.back().resize(std::min(blank, lines.back().size()));
            lines.push_back(begun);
            used = TextWidth(begun, font, size);
        }
        lines.back() += letter;
        used += wide;
    }
    return lines;
}

}  // namespace ostrel::server
