#include "export/xlsx_template.h"

#include <algorithm>

#include "engine/core/files/archive.h"
#include "engine/core/files/shipped.h"
#include "engine/core/text/text.h"

namespace ostrel {
namespace {

using Placeholders = std::map<std::string, std::string>;  // without their first "%"

constexpr size_t kLongestSheetName = 31;
constexpr const char* kWorksheetRelation =
    "http://schemas.openxmlformats.org/officeDocument/2006/relationships/worksheet";

std::string EscapeXml(const std::string& text) {
    std::string escaped;
    for (const char32_t point : engine::ToCodePoints(text)) {
        const bool isAllowed = point >= ' ' ? point != 0xFFFE && point != 0xFFFF : point == '\n' || point == '\t';
        if (point == '&')
            escaped += "&amp;";
        else if (point == '<')
            escaped += "&lt;";
        else if (point == '>')
            escaped += "&gt;";
        else if (point == '"')
            escaped += "&quot;";
        else if (isAllowed)
            engine::AppendCodePoint(escaped, point);
    }
    return escaped;
}

// In one pass, so that a value is never searched for placeholders; of "%size" and "%sizes" the longer one counts.
std::string FillPlaceholders(std::string_view text, const Placeholders& values) {
    std::string filled;
    while (!text.empty()) {
        const auto isHere = [text](const auto& value) { return text.substr(1).starts_with(value.first); };
        const auto found = text[0] == '%' ? std::find_if(values.rbegin(), values.rend(), isHere) : values.rend();
        const bool isPlaceholder = found != values.rend();
        filled += isPlaceholder ? std::string_view(found->second) : text.substr(0, 1);
        text.remove_prefix(isPlaceholder ? 1 + found->first.size() : 1);
    }
    return filled;
}

// Office programs offer to repair a workbook with any other name, and take no notice of case.
std::string ToSheetName(std::string wanted, const std::vector<std::string>& taken) {
    std::erase_if(wanted,
                  [](unsigned char c) { return c < ' ' || std::string_view("[]:*?/\\").find(c) != size_t(-1); });
    wanted = engine::Trim(wanted, "'");
    if (wanted.empty()) wanted = "Sheet";
    for (int number = 1;; ++number) {
        const std::string ending = number == 1 ? "" : engine::Format(" ({0})", number);
        const std::string name =
            engine::TrimEnd(engine::TextHead(wanted, kLongestSheetName - ending.size()), "'") + ending;
        if (std::ranges::none_of(taken, [&](const auto& other) { return engine::EqualIgnoringCase(other, name); }))
            return name;
    }
}

engine::FileBytes NotGenerated(std::string reason) {
    return {{engine::FileError::Failed, "Order sheet: " + std::move(reason)}, {}};
}

}  // namespace

std::string XlsxTemplate::ShippedTemplatePath() {
    return engine::ShippedPath("builtin/xlsx_template.tgz");
}

void XlsxTemplate::AddSheet(const std::string& sheetName, CustomProductType type) {
    const auto same = std::ranges::find(m_sheets, sheetName, &Sheet::name);
    (same == m_sheets.end() ? m_sheets.emplace_back() : *same) = {sheetName, type, {}};
}

void XlsxTemplate::ReplaceProperty(const std::string& sheetName, const std::string& property, std::string value) {
    const auto sheet = std::ranges::find(m_sheets, sheetName, &Sheet::name);
    if (sheet != m_sheets.end() && !property.empty()) sheet->properties[property] = std::move(value);
}

engine::FileBytes XlsxTemplate::GenerateXlsx() {
    if (m_sheets.empty()) return NotGenerated("a workbook needs a sheet");
    engine::ArchiveContent package = engine::ReadArchive(engine::ReadFileOrEmpty(templatePath));
    const auto part = [&package](const char* name) -> std::string* {
        const auto found = std::ranges::find(package.entries, name, &engine::ArchiveEntry::name);
        return found == package.entries.end() ? nullptr : &found->bytes;
    };
    std::string *relations = part("xl/_rels/workbook.xml.rels"), *workbook = part("xl/workbook.xml");
    const std::string *base = part("xl/worksheets/_base_template.xml"),
                      *socks = part("xl/worksheets/_socks_template.xml");
    if (!package || !relations || !workbook || !base || !socks)
        return NotGenerated("no complete template in " + templatePath + " " + package.error);

    std::vector<engine::ArchiveEntry> worksheets;
    std::vector<std::string> names;
    std::string relationList, sheetList;
    for (const Sheet& sheet : m_sheets) {
        const std::string id = "rID" + std::to_string(m_sheetID++);
        Placeholders values = {{"wsid%", id}};
        for (const auto& [property, value] : sheet.properties) values.emplace(property, EscapeXml(value));
        const std::string& form = sheet.productType == CustomProductType::SOCKS ? *socks : *base;
        worksheets.push_back({"xl/worksheets/" + id + ".xml", FillPlaceholders(form, values)});
        names.push_back(ToSheetName(sheet.name, names));
        relationList += engine::Format("<Relationship Id=\"{0}\" Type=\"{1}\" Target=\"worksheets/{0}.xml\"/>\n", id,
                                       kWorksheetRelation);
        sheetList += engine::Format("<sheet name=\"{0}\" sheetId=\"{1}\" r:id=\"{2}\"/>", EscapeXml(names.back()),
                                    names.size(), id);
    }
    *relations = FillPlaceholders(*relations, {{"wbrels%", relationList}});
    *workbook = FillPlaceholders(*workbook, {{"worksheets%", sheetList}});
    package.entries.insert(package.entries.end(), worksheets.begin(), worksheets.end());
    std::string zip = engine::WriteZip(package.entries);
    if (zip.empty()) return NotGenerated("packing failed");
    return {{}, std::move(zip)};
}

}  // namespace ostrel
