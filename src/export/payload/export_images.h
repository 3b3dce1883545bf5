#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/records/record.h"
#include "engine/core/routine.h"

// What the image export service gets.
namespace ostrel {

class ICloudSave;

struct ExportImages {
    std::string imageName, imageID, sectionName, context;
    std::string imageData;  // PNG in Base64; empty when the file cannot be read
    JSON_FIELDS(imageName, imageID, sectionName, context, imageData)
};

struct OstrelExportLogo {
    std::string clubName, kitName;  // always empty
    std::vector<ExportImages> logos;
    JSON_FIELDS(clubName, kitName, logos)
};

// The pictures of a kit's products, or of a bundle's designs; one a frame.
engine::Routine ListExportImages(std::shared_ptr<ICloudSave> save, std::vector<ExportImages>* images);

}  // namespace ostrel
