#pragma once
#include "engine/core/fields.h"
#include "engine/ui/controls/image.h"
#include "engine/ui/controls/label.h"
#include "engine/ui/controls/recycling_list.h"

namespace ostrel {

class ICloudSave;

struct SentProduct {
    std::string name;
    // Read when the product comes into view: its front, then its back.
    std::function<std::vector<engine::Shared<engine::Texture>>()> loadScreenshots;
};
std::vector<SentProduct> SentProductsOf(const std::shared_ptr<ICloudSave>& save);
std::string SentProductsCountOf(const ICloudSave& save);

// One product of the save that is sent.
class STSProducts : public engine::ListCell {
public:
    void Compile(const SentProduct& product);

private:
    UI_PARTS(engine::Label, nameText);
    UI_PARTS(engine::Image, centerImage, leftImage, rightImage);
};

}  // namespace ostrel
