#include "startup/content/csv_database.h"

#include "engine/core/files/files.h"
#include "engine/core/files/shipped.h"
#include "engine/platform/application.h"
#include "foundation/configuration/build_settings.h"
#include "startup/content/csv_text.h"

namespace ostrel {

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

std::string CSVDatabase::Fill(std::string text) const {
    dataObject->ClearDatabase();
    const CsvText csv(std::move(text), CSVType);
    if (csv.columns.empty() || csv.lines.empty()) return "there is no header";
    if (!csv.columns.contains(KeyColumn)) return "there is no column " + KeyColumn;
    if (SaveLines) dataObject->SaveDatabaseLines(csv.lines);
    if (!NeedToParse) return {};
    for (size_t line = 1; line < csv.lines.size(); ++line)
        if (!dataObject->Parse(csv.Cells(line), csv.columns)) return "line " + std::to_string(line + 1) + " is refused";
    return {};
}

std::string CSVDatabase::FillFromShippedRows() const {
    const auto file = engine::ReadFile(engine::JoinPath(engine::ShippedPath("reference"), serverFileName));
    return file ? Fill(file.bytes) : file.message;
}

}  // namespace ostrel
