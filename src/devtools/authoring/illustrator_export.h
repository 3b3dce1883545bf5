#pragma once
#include "engine/core/colour.h"
#include "foundation/singleton.h"
#include "savedata/kit/mask_crop_data.h"

// A design on its way back to the drawing program. The shapes are agreed; nothing fills or writes them yet.
namespace ostrel {

struct TemplateData {
    std::string templateName;
    std::vector<engine::Colour> colors;
};

struct CustomIllustratorExporterData_BodyColor {
    std::string id;  // the colour area
    engine::Colour color;
};

struct CustomIllustratorExporterData_Hero {
    std::string heroLayerName;
    engine::Colour colors;
};

struct CustomIllustratorExporterData_Logo {
    std::string logoFileName;
    glm::vec2 position{0}, size{0};
    MaskCropData mask;
};

struct CustomIllustratorExporterData_TextData {
    std::string text;
    glm::vec2 position{0}, size{0};
    std::string fontName;
    engine::Colour fillColor;
    bool hasStroker = false;
    engine::Colour strokeColor;
    float strokeWeight = 0;
};

struct CustomIllustratorExporterData {
    std::string cartamodelloFilename;  // the paper pattern
    glm::vec2 sheetSize{0};
    TemplateData templateData;
    std::vector<CustomIllustratorExporterData_BodyColor> bodyColors;
    std::vector<CustomIllustratorExporterData_Logo> logos;
    std::vector<CustomIllustratorExporterData_Hero> heros;
    std::vector<CustomIllustratorExporterData_TextData> textToAdds;
};

class CustomTemplateScreenshotManager : public engine::Component {};
class CustomToIllustratorExporterManager : public Singleton<CustomToIllustratorExporterManager> {};

}  // namespace ostrel
