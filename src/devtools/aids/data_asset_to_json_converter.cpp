#include "devtools/aids/data_asset_to_json_converter.h"

#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/core/records/json.h"
#include "engine/platform/application.h"

namespace ostrel {

void DataAssetToJsonConverter::SaveIntoJson() {
    if (!asset) return engine::LogError("No scriptable to convert.");
    if (fileName.empty()) fileName = asset->name;
    if (customPaletteExportFormat) {
        const auto* palette = std::get_if<ColorPaletteSO>(&asset->data);
        if (!palette) return engine::LogError(asset->name + " is no colour palette");
        ColorPaletteExport simple;
        for (const ColorData& color : palette->colorsList) {
            const glm::ivec3 bytes = ToRGBHexVec(color.color);
            simple.colorsList.push_back({color.pantoneId, "#" + color.hex, bytes.r, bytes.g, bytes.b});
        }
        ExportToJson(simple, fileName + "_CustomExport");
    }
    std::visit([this](const auto& data) { ExportToJson(data, fileName); }, asset->data);
}

void DataAssetToJsonConverter::WriteJsonFile(const std::string& text, const std::string& name) {
    const auto path = engine::SafeJoin(engine::Application::Current().FilesFolder(), name + ".json");
    if (!path) return engine::LogError(name + " is no name for a file");
    const auto written = engine::WriteFileAtomically(*path, text);
    written ? engine::Log("json saved at " + *path) : engine::LogError(written.message);
}

uint8_t DataAssetToJsonConverter::ToByte(float value) {
    return uint8_t(std::clamp(value, 0.0f, 1.0f) * 255);
}

glm::ivec3 DataAssetToJsonConverter::ToRGBHexVec(const engine::Colour& color) {
    return {ToByte(color.r), ToByte(color.g), ToByte(color.b)};
}

std::string DataAssetToJsonConverter::ToRGBHex(const engine::Colour& color) {
    const glm::vec3 whole = glm::vec3(ToRGBHexVec(color)) / 255.0f;
    return "#" + engine::Colour{whole.r, whole.g, whole.b, 1}.ToHex();
}

}  // namespace ostrel
