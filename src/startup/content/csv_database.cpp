#include "startup/content/csv_database.h"

#include "engine/core/files/files.h"
#include "engine/core/files/shipped.h"
#include "engine/core/log.h"
#include "engine/core/records/json.h"
#include "engine/core/text/text.h"
#include "engine/platform/application.h"
#include "foundation/configuration/build_settings.h"
#include "startup/content/csv_text.h"

namespace ostrel {

namespace {

struct UnreadNames {
    std::vector<std::string> unread;
    JSON_FIELDS(unread)
};

}  // namespace

std::string CSVDatabase::GetURL(const std::string& middlePath, CSVDatabaseType type) const {
    switch (type) {
        case CSVDatabaseType::SERVER: {
            const std::string base =
                serverbaseURL.empty() ? BuildSettings::Self().ContentServer + "/pkgs" : serverbaseURL;
            return base + "/" + middlePath + "/" + serverFileName;
        }
        case CSVDatabaseType::GOOGLESHEET:
            return serverbaseURL + "/spreadsheets/d/" + gsheetKey + "/gviz/tq?tqx=out:csv&sheet=" + gsheetTab;
    }
    return {};
}

std::string CSVDatabase::GetFilePath() const {
    return engine::JoinPath(engine::Application::Current().FilesFolder(), JsonFileName + ".json");
}

std::string CSVDatabase::ToCache() const {
    std::string text = Write();
    if (dataObject->unread.empty()) return text;
    text.back() = ',';
    return text + engine::json::Write(UnreadNames{dataObject->unread}).substr(1);
}

bool CSVDatabase::FromCache(std::string_view text, std::string* error) const {
    UnreadNames names;
    if (!Overwrite(text, error) || !engine::json::Overwrite(names, text, error)) return false;
    dataObject->unread = std::move(names.unread);
    return true;
}

std::string CSVDatabase::Fill(std::string text) const {
    dataObject->ClearDatabase();
    dataObject->unread.clear();
    const CsvText csv(std::move(text), CSVType);
    if (csv.columns.empty() || csv.lines.empty()) return "there is no header";
    if (!csv.columns.contains(KeyColumn)) return "there is no column " + KeyColumn;
    if (SaveLines) dataObject->SaveDatabaseLines(csv.lines);
    if (!NeedToParse) return {};
    const auto key = static_cast<size_t>(csv.columns.at(KeyColumn));
    bool hasRows = false;
    for (size_t line = 1; line < csv.lines.size(); ++line) {
        if (engine::Trim(csv.lines[line]).empty()) continue;
        const std::vector<std::string> cells = csv.Cells(line);
        const bool mayNameAnything = line + 1 == csv.lines.size() && cells.size() <= key + 1;  // the text may end early
        if (!mayNameAnything && dataObject->TellsNothing(cells, csv.columns)) continue;
        const bool isRead = dataObject->Parse(cells, csv.columns), isCut = cells.size() < csv.columns.size();
        hasRows |= isRead;
        if (isRead && !isCut) continue;
        engine::LogWarning(engine::Format("{0}: line {1} cannot be read", Name, line + 1));
        dataObject->unread.push_back(isCut ? "" : engine::Trim(cells[key]));
    }
    return hasRows || dataObject->unread.empty() ? "" : "none of its lines can be read";
}

std::string CSVDatabase::FillFromShippedRows() const {
    const auto file = engine::ReadFile(engine::JoinPath(engine::ShippedPath("reference"), serverFileName));
    return file ? Fill(file.bytes) : file.message;
}

}  // namespace ostrel
