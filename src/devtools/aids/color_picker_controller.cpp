#include "devtools/aids/color_picker_controller.h"

#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/core/text/pattern.h"
#include "engine/core/text/text.h"
#include "engine/platform/application.h"

namespace ostrel {
namespace {

std::optional<std::string> ReadTable(const std::string& name) {
    const auto path = engine::SafeJoin(engine::Application::Current().FilesFolder(), name + ".csv");
    if (path && engine::FileExists(*path)) return engine::ReadFileOrEmpty(*path);
    engine::LogError("There is no table " + path.value_or(name));
    return std::nullopt;
}

std::shared_ptr<ColorData> MakeColor(Enums::PatchColorPalette palette, const std::string& id, const std::string& hex,
                                     const std::string& rgb) {
    return std::make_shared<ColorData>(
        ColorData{palette, id, engine::Colour::FromHex("#" + hex).value_or(engine::kTransparent), hex, rgb});
}

}  // namespace

void ColorPickerController::OnStart() {
    if (compilePantoneSO) SetupPantoneCsv(pantoneCFileName);
    if (compileOstrelSO) SetupOstrelCsv(ostrelColorFileName);
}

void ColorPickerController::SetupPantoneCsv(const std::string& fileName) {
    if (const auto text = ReadTable(fileName)) StartReadingPantone(*text);
}

void ColorPickerController::SetupOstrelCsv(const std::string& fileName) {
    if (const auto text = ReadTable(fileName)) StartReadingOstrel(*text);
}

void ColorPickerController::StartReadingPantone(const std::string& text) {
    const std::vector<std::string> lines = engine::Split(text, "\n");
    if (!pantoneCDone) {
        for (const std::string& line : lines)
            if (const auto fields = engine::Split(engine::TrimEnd(line), "|"); fields.size() >= 3)
                pantoneCColorsList.push_back(
                    MakeColor(Enums::PatchColorPalette::PantoneC, fields[0], fields[1], fields[2]));
        pantoneCDone = true;
        return SetupPantoneCsv(pantoneMadeiraFileName);
    }
    for (const auto& color : pantoneCColorsList)
        for (const std::string& line : lines) {
            if (engine::Trim(line) != color->pantoneId) continue;
            color->colorPalette = Enums::PatchColorPalette::Madeira;
            pantoneMadeiraColorsList.push_back(color);
        }
    pantoneMadeiraDone = true;
}

void ColorPickerController::StartReadingOstrel(const std::string& text) {
    auto rows = SplitCsvGrid(text);
    rows.erase(rows.begin());
    std::erase_if(rows, [](const auto& row) { return row.size() < 4; });
    engine::Log(std::to_string(rows.size()));
    for (const auto& row : rows) {
        engine::Log(engine::Join(row, ","));
        ostrelColorsList.push_back(MakeColor(Enums::PatchColorPalette::OstrelColor, row[0], row[2], row[3]));
    }
    ostrelColorsDone = true;
}

std::vector<std::string> ColorPickerController::SplitCsvLine(const std::string& line) {
    static const engine::Pattern field(R"x((?|()(?=,)|"((?:[^"]|"")*)"|([^,\r\n]+)),?)x");
    std::vector<std::string> fields;
    for (const engine::PatternMatch& match : field.FindAll(line)) fields.push_back(match.groups[1]);
    return fields;
}

std::vector<std::vector<std::string>> ColorPickerController::SplitCsvGrid(const std::string& text) {
    std::vector<std::vector<std::string>> grid;
    for (const std::string& line : engine::Split(text, "\n"))
        for (std::string& cell : grid.emplace_back(SplitCsvLine(line))) cell = engine::Replace(cell, "\"\"", "\"");
    return grid;
}

}  // namespace ostrel
