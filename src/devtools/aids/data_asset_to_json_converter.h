#pragma once
#include <variant>

#include "engine/core/component.h"
#include "refdata/colors/color_palettes.h"

namespace ostrel {

struct ColorDataExport {
    std::string color, hex;  // the id, and "#1A2B3C"
    int R = 0, G = 0, B = 0;
    JSON_FIELDS(color, hex, R, G, B)
};

struct ColorPaletteExport {
    std::vector<ColorDataExport> colorsList;
    JSON_FIELDS(colorsList)
};

// Writes a data asset as a JSON file into the persistent data folder.
class DataAssetToJsonConverter : public engine::Component {
public:
    struct Asset {
        std::string name;
        std::variant<ColorPaletteSO, CustomColorPaletteSO, SO_ColorList> data;
    };
    std::optional<Asset> asset;
    std::string fileName;                    // empty: the asset's name
    bool customPaletteExportFormat = false;  // a palette is also written in the simple form

    void SaveIntoJson();
    template <class Record>
    static void ExportToJson(const Record& record, const std::string& name) {
        WriteJsonFile(engine::json::Write(record), name);
    }

    static uint8_t ToByte(float value);  // the fraction is dropped
    static std::string ToRGBHex(const engine::Colour& color);
    static glm::ivec3 ToRGBHexVec(const engine::Colour& color);

private:
    static void WriteJsonFile(const std::string& text, const std::string& name);
};

}  // namespace ostrel
