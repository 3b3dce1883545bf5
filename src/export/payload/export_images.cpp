#include "export/payload/export_images.h"

#include "foundation/utilities/ostrel_utilities.h"
#include "refdata/products2d/sqlite_database_manager.h"
#include "savedata/custom/savedata_custom_bundle.h"
#include "savedata/kit/savedata_kit.h"

namespace ostrel {
namespace {

struct ImageToExport {
    ExportImages entry;
    std::string fileName;
};

// Products are numbered within their section, also those without pictures. References are left out.
std::vector<ImageToExport> ImagesOf(const SavedataKit& kit) {
    std::vector<ImageToExport> images;
    for (const auto& subkit : kit.GetAllSubkits()) {
        const std::string context = subkit == kit.defaultSubkit ? "default" : subkit->subkitName;
        int number = 0;
        for (const auto& uniform : subkit->uniforms) {
            const auto variant = IVariantDatabase::Find()->getFullVariantWithSKU(uniform->SKU);
            const std::string name = uniform->SKU + "_" + std::to_string(++number);
            const auto add = [&](const std::string& fileName, const char* view) {
                const std::string section = variant ? variant->variantCategoryName : "";
                if (!fileName.empty()) images.push_back({{name + view, uniform->SKU, section, context, {}}, fileName});
            };
            add(uniform->ScreenshotFrontFileName, "_01");
            add(uniform->ScreenshotBackFileName, "_02");
        }
    }
    return images;
}

std::vector<ImageToExport> ImagesOf(const SavedataCustom& custom) {
    using enum ScreenshotPosition;
    using enum CustomProductType;
    std::vector<ImageToExport> images;
    const auto addViews = [&](const std::string& name, const std::string& id, const char* section, auto fileOf) {
        for (const auto& [position, view] : {std::pair(FRONT, "_01"), {SIDE, "_02"}, {BACK, "_03"}, {OTHERSIDE, "_04"}})
            if (const std::string fileName = fileOf(position); position != OTHERSIDE || !fileName.empty())
                images.push_back({{name + view, id, section, "custom", {}}, fileName});
    };
    const std::string label = custom.GetCustomCategoryCatalogKey();
    for (const auto& [type, section] : {std::pair(SHIRT, "shirt"), {SHORTS, "shorts"}, {SOCKS, "socks"}}) {
        if (!custom.HasProduct(type)) continue;
        const std::string id = custom.GetProductID(type);
        addViews(id + label, id, section, [&custom, type = type](ScreenshotPosition position) {
            return type == SOCKS && position == OTHERSIDE ? "" : custom.GetScreenshotName(type, position);
        });
    }
    if (!custom.GetCompleteScreenshotName(FRONT).empty())
        addViews(label + "full", "full", "full",
                 [&](auto position) { return custom.GetCompleteScreenshotName(position); });
    return images;
}

template <class Owner>
engine::Routine AddImagesOf(std::shared_ptr<Owner> owner, std::vector<ExportImages>* images) {
    for (ImageToExport& image : ImagesOf(*owner)) {
        if (!image.fileName.empty())
            image.entry.imageData = OstrelUtilities::getImageBase64Data(*owner, image.fileName);
        images->push_back(std::move(image.entry));
        co_await engine::NextFrame();
    }
}

}  // namespace

engine::Routine ListExportImages(std::shared_ptr<ICloudSave> save, std::vector<ExportImages>* images) {
    if (const auto kit = std::dynamic_pointer_cast<SavedataKit>(save)) co_await AddImagesOf(kit, images);
    if (const auto bundle = std::dynamic_pointer_cast<SavedataCustomBundle>(save)) {
        const auto customs = bundle->Customs;
        for (const auto& custom : customs) co_await AddImagesOf(custom, images);
    }
}

}  // namespace ostrel
