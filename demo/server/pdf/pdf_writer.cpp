#include "demo/server/pdf/pdf_writer.h"

#include "engine/core/text/numbers.h"
#include "engine/core/text/text.h"
#include "engine/gfx/codecs.h"

namespace ostrel::server {

namespace {

// The first objects are always the same.
constexpr int catalogue = 1, pageTree = 2, plainFont = 3, boldFont = 4, resources = 5;

// Widths of the printable ASCII characters of the standard font, in thousandths of its size.
constexpr short widths[] = {278,  278, 355, 556, 556, 889, 667, 191, 333, 333, 389, 584, 278, 333, 278, 278,
                            556,  556, 556, 556, 556, 556, 556, 556, 556, 556, 278, 278, 584, 584, 584, 556,
                            1015, 667, 667, 722, 722, 667, 611, 778, 722, 278, 500, 667, 556, 833, 722, 778,
                            667,  778, 722, 667, 611, 722, 667, 944, 667, 667, 611, 278, 278, 278, 469, 556,
                            333,  556, 556, 500, 556, 556, 278, 556, 556, 222, 222, 500, 222, 833, 556, 556,
                            556,  556, 333, 500, 278, 556, 500, 722, 500, 500, 500, 334, 260, 334, 584};
constexpr short usualWidth = 556;

std::string Number(float value) {
    return engine::ToText(engine::RoundHalfAway(value, 2));
}
std::string Reference(int object) {
    return engine::ToText(object) + " 0 R";
}

// The standard fonts know the letters of western Europe; others become question marks.
std::string Encoded(std::string_view text) {
    constexpr std::pair<char32_t, unsigned char> special[] = {{U'€', 0x80}, {U'…', 0x85}, {U'‘', 0x91}, {U'’', 0x92},
                                                              {U'“', 0x93}, {U'”', 0x94}, {U'•', 0x95}, {U'–', 0x96},
                                                              {U'—', 0x97}, {U'™', 0x99}};
    std::string out;
    for (char32_t point : engine::ToCodePoints(text)) {
        unsigned char code = point < 256 && !(point >= 0x7F && point < 0xA0) ? static_cast<unsigned char>(point) : '?';
        for (const auto& [known, place] : special)
            if (known == point) code = place;
        if (code < ' ') code = ' ';
        if (code == '(' || code == ')' || code == '\\') out += '\\';
        out += static_cast<char>(code);
    }
    return out;
}

std::string Stream(const std::string& entries, const std::string& bytes) {
    return "<<" + entries + "/Length " + engine::ToText(static_cast<int64_t>(bytes.size())) + ">>\nstream\n" + bytes +
           "\nendstream";
}

}  // namespace

PdfWriter::PdfWriter() : m_objects(resources) {
    const auto font = [](const char* name) {
        return std::string("<</Type/Font/Subtype/Type1/Encoding/WinAnsiEncoding/BaseFont/") + name + ">>";
    };
    m_objects[catalogue - 1] = "<</Type/Catalog/Pages " + Reference(pageTree) + ">>";
    m_objects[plainFont - 1] = font("Helvetica");
    m_objects[boldFont - 1] = font("Helvetica-Bold");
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

std::string PdfWriter::Finish() {
    std::string pages, images;
    for (int page : m_pages) pages += Reference(page) + ' ';
    for (int image : m_images) images += "/I" + engine::ToText(image) + ' ' + Reference(image);
    m_objects[pageTree - 1] =
        "<</Type/Pages/Count " + engine::ToText(static_cast<int64_t>(m_pages.size())) + "/Kids[" + pages + "]>>";
    m_objects[resources - 1] =
        "<</Font<</F1 " + Reference(plainFont) + "/F2 " + Reference(boldFont) + ">>/XObject<<" + images + ">>>>";

    std::string out = "%PDF-1.4\n%\xE2\xE3\xCF\xD3\n", places;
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

std::string PdfWriter::Text(float x, float y, float size, std::string_view text, bool bold) {
    return std::string("BT /") + (bold ? "F2 " : "F1 ") + Number(size) + " Tf " + Number(x) + ' ' + Number(y) +
           " Td (" + Encoded(text) + ") Tj ET\n";
}

std::string PdfWriter::Place(const Image& image, float x, float y, float width, float height) {
    if (image.number == 0) return {};
    const float scale = std::min(width / static_cast<float>(image.width), height / static_cast<float>(image.height));
    const float w = static_cast<float>(image.width) * scale, h = static_cast<float>(image.height) * scale;
    return "q " + Number(w) + " 0 0 " + Number(h) + ' ' + Number(x + (width - w) / 2) + ' ' +
           Number(y + (height - h) / 2) + " cm /I" + engine::ToText(image.number) + " Do Q\n";
}

float PdfWriter::TextWidth(std::string_view text, float size) {
    int sum = 0;
    for (char32_t point : engine::ToCodePoints(text))
        sum += point >= 32 && point < 127 ? widths[point - 32] : usualWidth;
    return static_cast<float>(sum) * size / 1000;
}

std::vector<std::string> PdfWriter::Wrap(std::string_view text, float size, float width) {
    std::vector<std::string> lines;
    for (const std::string& paragraph : engine::Split(text, "\n")) {
        lines.emplace_back();
        for (const std::string& word : engine::Split(paragraph, " ")) {
            const std::string longer = lines.back().empty() ? word : lines.back() + ' ' + word;
            if (lines.back().empty() || TextWidth(longer, size) <= width)
                lines.back() = longer;
            else
                lines.push_back(word);
        }
    }
    return lines;
}

}  // namespace ostrel::server
