#include "demo/server/pdf/brochure.h"

#include "demo/server/pdf/pdf_writer.h"
#include "engine/core/text/numbers.h"
#include "engine/gfx/codecs.h"

namespace ostrel::server {

namespace {

constexpr int pageWidth = 595, pageHeight = 842;  // A4
constexpr float margin = 48, innerWidth = pageWidth - 2 * margin;
constexpr float top = pageHeight - 104, rowHeight = 137, pictureSide = 126;
constexpr int largestPicture = 700;

std::string Joined(std::initializer_list<std::string_view> parts, std::string_view separator) {
    std::string out;
    for (std::string_view part : parts)
        if (!part.empty()) (out += out.empty() ? "" : separator) += part;
    return out;
}

class Brochure {
public:
    Brochure(const BrochureDocument& document, const std::string& date, const PictureSource& pictures)
        : m_document(document), m_date(date), m_pictures(pictures), m_theme(BrochureThemes().front()) {
        for (const BrochureTheme& theme : BrochureThemes())
            if (theme.id == document.ThemeId) m_theme = theme;
    }

    std::string Make() {
        Cover();
        for (const BrochureKit& kit : m_document.Kits)
            for (const BrochureSection& section : kit.SubKits) Section(kit, section);
        for (const BrochureBundle& bundle : m_document.Setups)
            for (const BrochureCustom& custom : bundle.Customs) Custom(bundle, custom);
        return m_writer.Finish();
    }

private:
    std::string Text(float x, float y, float size, std::string_view text, bool bold = false) const {
        return PdfWriter::Fill(m_theme.text) + PdfWriter::Text(x, y, size, text, bold);
    }
    std::string Bar(float x, float y, float width, float height) const {
        return PdfWriter::Fill(m_theme.accent) + PdfWriter::Rectangle(x, y, width, height);
    }
    std::string Paper() const {
        return PdfWriter::Fill(m_theme.paper) + PdfWriter::Rectangle(0, 0, pageWidth, pageHeight);
    }
    // Pictures have no transparency: they lie on white cards.
    std::string Picture(const std::string& saveId, const std::string& field, float x, float y, float width,
                        float height) {
        const auto decoded = field.empty() ? std::nullopt : engine::DecodePicture(m_pictures(saveId, field));
        if (!decoded) return {};
        int w = decoded->Width(), h = decoded->Height();
        engine::FitInto(w, h, largestPicture, largestPicture);
        const auto image = m_writer.AddImage(w < decoded->Width() ? engine::Resized(*decoded, w, h) : *decoded);
        return PdfWriter::Fill(0xFFFFFF) + PdfWriter::Rectangle(x, y, width, height) +
               PdfWriter::Place(image, x + 4, y + 4, width - 8, height - 8);
    }
    std::string Lines(float x, float& y, float size, std::string_view text, float width, size_t most) const {
        std::string out;
        const auto lines = PdfWriter::Wrap(text, size, width);
        for (size_t i = 0; i < lines.size() && i < most; ++i, y -= size * 1.35f)
            out += Text(x, y, size, i + 1 == most && lines.size() > most ? lines[i] + "…" : lines[i]);
        return out;
    }

    void Cover() {
        std::string page = Paper() + Bar(0, pageHeight - 260, pageWidth, 260);
        page += PdfWriter::Fill(0xFFFFFF);
        float size = 40;
        while (size > 16 && PdfWriter::TextWidth(m_document.TeamName, size) * 1.06f > innerWidth) size -= 2;
        page += PdfWriter::Text(margin, pageHeight - 190, size, m_document.TeamName, true);
        page += PdfWriter::Text(margin, pageHeight - 220, 14, m_date + "  ·  " + m_theme.name);
        if (m_document.IsDraft) page += PdfWriter::Text(margin, pageHeight - 70, 22, "DRAFT", true);
        page += Picture("", m_document.TeamLogo, pageWidth - margin - 130, pageHeight - 320, 130, 130);
        float y = pageHeight - 370;
        page += Lines(margin, y, 13, m_document.TeamInfo, innerWidth, 8);
        y -= 12;
        page += Lines(margin, y, 11, m_document.pdfNote, innerWidth, 14);
        y = margin + 44;
        page += Lines(margin, y, 10, Joined({m_document.Email, m_document.Phone, m_document.Address}, "  ·  "),
                      innerWidth, 2);
        page += Lines(margin, y, 10, m_document.Signature, innerWidth, 1);
        m_writer.AddPage(pageWidth, pageHeight, page);
    }

    std::string Header(std::string_view title, std::string_view subtitle, std::string_view price) {
        std::string page = Paper() + Bar(margin, pageHeight - 84, 40, 4);
        page += Text(margin, pageHeight - 60, 20, title, true) + Text(margin + 50, pageHeight - 86, 11, subtitle);
        if (m_document.ShowPrices && !price.empty())
            page += Text(pageWidth - margin - PdfWriter::TextWidth(price, 16), pageHeight - 60, 16, price);
        ++m_pageNumber;
        page += Text(margin, 28, 9, m_document.TeamName) +
                Text(pageWidth - margin - 10, 28, 9, engine::ToText(m_pageNumber));
        return page;
    }

    void Section(const BrochureKit& kit, const BrochureSection& section) {
        std::string page;
        float y = 0;
        for (const BrochureProduct& product : section.Uniforms) {
            if (page.empty()) {
                page = Header(section.Name, kit.Name, section.SubkitTotalPrice);
                y = top;
            }
            page += Product(kit.ID, product, y - rowHeight);
            y -= rowHeight;
            if (y - rowHeight < margin) m_writer.AddPage(pageWidth, pageHeight, std::exchange(page, {}));
        }
        if (section.Uniforms.empty()) page = Header(section.Name, kit.Name, section.SubkitTotalPrice);
        if (!page.empty()) m_writer.AddPage(pageWidth, pageHeight, page);
    }

    std::string Product(const std::string& kitId, const BrochureProduct& product, float y) {
        std::string out = Picture(kitId, product.ScreenshotFRONT, margin, y, pictureSide, pictureSide) +
                          Picture(kitId, product.ScreenshotBACK, margin + pictureSide + 6, y, pictureSide, pictureSide);
        const float x = margin + 2 * pictureSide + 20, width = pageWidth - margin - x;
        const bool ownName = m_document.useUserDefinedNames && !product.UserDefinedName.empty();
        float line = y + pictureSide - 14;
        out += Text(x, line, 12, PdfWriter::Wrap(ownName ? product.UserDefinedName : product.Name, 12, width)[0], true);
        line -= 15;
        out += Text(x, line, 9, product.SKU);
        if (m_document.ShowPrices) {
            line -= 15;
            const std::string_view total = product.TotalPrice.empty() ? product.Price : product.TotalPrice;
            out += Text(x, line, 11, Joined({total, product.TotalPriceJR}, " / "));
        }
        line -= 14;
        for (const auto& area : product.Areas) {
            if (area.IsEmpty || line < y) continue;
            const std::string what = Joined({area.PatchData.patchProcessingType, area.AreaNote}, ", ");
            out += Lines(x, line, 8, Joined({area.AreaName, what}, ": "), width, 1);
        }
        return out;
    }

    void Custom(const BrochureBundle& bundle, const BrochureCustom& custom) {
        const std::string names =
            Joined({custom.ShirtProductNAME, custom.ShortsProductNAME, custom.SocksProductNAME}, " + ");
        std::string page = Header(names, Joined({bundle.CodeFormatted, bundle.Name, bundle.Customer}, " - "), "");
        const std::string* views[] = {&custom.SetupScreenshotFRONTCOMPLETE, &custom.SetupScreenshotBACKCOMPLETE,
                                      &custom.SetupScreenshotSIDECOMPLETE, &custom.SetupScreenshotOTHERSIDECOMPLETE};
        constexpr float width = (innerWidth - 10) / 2, height = 290;
        for (int i = 0; i < 4; ++i)
            page += Picture(bundle.ID, *views[i], margin + static_cast<float>(i % 2) * (width + 10),
                            top - height - static_cast<float>(i / 2) * (height + 10), width, height);
        float y = top - 2 * height - 32;
        page += Lines(margin, y, 10, custom.Details, innerWidth, 4);
        m_writer.AddPage(pageWidth, pageHeight, page);
    }

    const BrochureDocument& m_document;
    const std::string& m_date;
    const PictureSource& m_pictures;
    BrochureTheme m_theme;
    PdfWriter m_writer;
    int m_pageNumber = 1;
};

}  // namespace

const std::vector<BrochureTheme>& BrochureThemes() {
    static const std::vector<BrochureTheme> themes{{222, "Classic", 0xFFFFFF, 0x14284B, 0x14284B, true, ""},
                                                   {301, "Dark", 0x14284B, 0xFFFFFF, 0x1F4FA3, false, "night"},
                                                   {302, "Club", 0xFFFFFF, 0x222222, 0xC8102E, true, ""}};
    return themes;
}

std::string MakeBrochure(const BrochureDocument& document, const std::string& date, const PictureSource& pictures) {
    return Brochure(document, date, pictures).Make();
}

}  // namespace ostrel::server
