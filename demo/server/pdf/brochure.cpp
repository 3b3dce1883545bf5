#include "demo/server/pdf/brochure.h"

#include "demo/server/pdf/brochure_pages.h"

namespace ostrel::server {

namespace {

constexpr size_t mostNoteLinesOnCover = 12;

// A kit or a bundle, as the cover announces it.
struct Chapter {
    std::string name, saveId;
    std::vector<std::string> pictures;
    int page = 0;
};

void AddCoverHead(BrochurePages& pages, const std::string& date) {
    constexpr float high = BrochurePages::pageHeight, logoSide = 124, room = BrochurePages::width - logoSide - 24;
    constexpr auto white = TextStyle::Ink::White;
    const BrochureDocument& document = pages.document;
    pages.Box(0, 0, pages.pageWidth, high, pages.theme.paper);
    pages.Draw(
        PdfWriter::Fill(pages.theme.cover) +
        PdfWriter::Polygon({{0, high}, {pages.pageWidth, high}, {pages.pageWidth, high - 300}, {0, high - 360}}));
    pages.Text(pages.left, 38, room, {styles::leaning, 22, white}, "OSTREL");
    const std::string draft = document.IsDraft ? pages.words("DRAFT", "BOZZA") : "";
    pages.TextToTheRight(pages.right, 42, {styles::figures, 17, white}, draft);
    TextStyle name{styles::leaning, 52, white};
    while (name.size > 24 && pages.Wrap(document.TeamName, name, room).size() > 1) name.size -= 2;
    const float lines = float(std::min<size_t>(pages.Wrap(document.TeamName, name, room).size(), 3));
    float line = pages.Text(pages.left, 208 - lines * name.Leading(), room, name, document.TeamName, 3);
    line = pages.Text(pages.left, line, room, {styles::regular, 13, white}, document.TeamInfo, 3);
    pages.Text(pages.left, line + 8, room, {styles::regular, 9.5f, white}, date);
    pages.Pictures("", {document.TeamLogo}, pages.right - logoSide, 128, logoSide, logoSide);
}

void AddContents(BrochurePages& pages, const std::vector<Chapter>& chapters) {
    constexpr size_t mostPictures = 4, mostRows = 12;
    constexpr float top = 384, side = 148, gap = 12;
    // Few chapters show several pictures each.
    const auto hasPictures = [](const Chapter& chapter) { return !chapter.pictures.empty(); };
    const size_t cards = std::min(size_t(std::ranges::count_if(chapters, hasPictures)), mostPictures);
    for (size_t placed = 0; const Chapter& chapter : chapters) {
        if (!hasPictures(chapter) || placed == cards) continue;
        const float step = (pages.width + gap) / float(cards);
        std::vector<std::string> shown = chapter.pictures;
        shown.resize(mostPictures / cards);
        pages.Pictures(chapter.saveId, shown, pages.left + float(placed++) * step, top, step - gap, side);
    }
    const float column = pages.width / 2 - 16;
    pages.y = pages.Text(pages.left, top + side + 24, column, styles::heading, pages.words("Contents", "Indice"));
    for (size_t i = 0; i < chapters.size() && i < mostRows; ++i) {
        const bool isCut = i + 1 == mostRows && chapters.size() > mostRows;
        pages.Text(pages.left, pages.y, column - 24, styles::body, isCut ? "…" : chapters[i].name);
        pages.y =
            pages.TextToTheRight(pages.left + column, pages.y, styles::body, std::to_string(chapters[i].page)) + 1;
    }
}

void AddCoverFoot(BrochurePages& pages, const std::string& note) {
    constexpr float x = BrochurePages::pageWidth / 2 + 16, column = BrochurePages::right - x;
    const BrochureDocument& document = pages.document;
    if (!note.empty())
        pages.Text(x, pages.Text(x, 556, column, styles::heading, pages.words("Notes", "Note")), column, styles::body,
                   note, mostNoteLinesOnCover);
    pages.y = 768;
    pages.Rule();
    pages.Text(pages.left, pages.Text(pages.left, 778, pages.width, {styles::strong, 10}, document.Signature),
               pages.width, styles::quiet, Joined({document.Email, document.Phone, document.Address}, "  ·  "), 2);
}

}  // namespace

const std::vector<BrochureTheme>& BrochureThemes() {
    static const std::vector<BrochureTheme> themes{
        {222, "Classic", 0xFFFFFF, 0x10151C, 0x626D7C, 0xDFE3E8, 0x1F4DFF, 0x13284B, true, ""},
        {301, "Dark", 0x10151C, 0xFFFFFF, 0xC9D0DA, 0x39424F, 0x8FA8FF, 0x1538C9, false, "night"},
        {302, "Club", 0xFFFFFF, 0x10151C, 0x626D7C, 0xDFE3E8, 0xC8102E, 0xC8102E, true, ""}};
    return themes;
}

std::string MakeBrochure(const BrochureDocument& document, const std::string& date, const PictureSource& pictures) {
    BrochurePages pages(document, pictures);
    std::vector<Chapter> chapters;
    for (const BrochureKit& kit : document.Kits) {
        if (kit.SubKits.empty()) continue;
        Chapter& chapter = chapters.emplace_back(Chapter{kit.Name, kit.ID, {}, pages.PageNumber() + 1});
        for (const BrochureSection& section : kit.SubKits)
            for (const BrochureProduct& product : section.Uniforms) chapter.pictures.push_back(product.ScreenshotFRONT);
        AddKitPages(pages, kit);
    }
    for (const BrochureBundle& bundle : document.Setups) {
        if (bundle.Customs.empty()) continue;
        const BrochureViews views = BestViewsOf(bundle.Customs.front());
        chapters.push_back({Joined({bundle.CodeFormatted, bundle.Name}, " - "),
                            bundle.ID,
                            {views.begin(), views.end()},
                            pages.PageNumber() + 1});
        AddBundlePages(pages, bundle);
    }
    const bool noteFitsCover =
        pages.Wrap(document.pdfNote, styles::body, pages.width / 2 - 16).size() <= mostNoteLinesOnCover;
    if (!noteFitsCover) {
        chapters.push_back({pages.words("Notes", "Note"), "", {}, pages.PageNumber() + 1});
        pages.Begin(document.TeamName, chapters.back().name);
        pages.Paragraph(document.pdfNote, styles::body);
    }
    pages.GoToCover();
    AddCoverHead(pages, date);
    AddContents(pages, chapters);
    AddCoverFoot(pages, noteFitsCover ? document.pdfNote : "");
    return pages.Finish();
}

}  // namespace ostrel::server
