#pragma once
#include "engine/core/component.h"
#include "engine/core/fields.h"
#include "engine/ui/controls/badge.h"
#include "engine/ui/controls/image.h"
#include "foundation/widgets/built_in_pictures.h"

namespace ostrel {

struct ProductScreenshotHolder;
struct SavedataUniform;

// A product of the open kit: its front, with its back behind it where it has one, and the mark of its copies.
class ProductPictures : public engine::Component {
public:
    void Show(const SavedataUniform& uniform);
    void OnWake() override;

private:
    void ShowScreenshots();

    UI_PARTS(engine::Image, centerImage, leftImage, rightImage);
    UI_PARTS(FadingPicture, missingScreenshotPlaceholder);
    UI_PARTS(engine::Badge, duplicateIcon);

    std::shared_ptr<const ProductScreenshotHolder> m_screenshots;
    std::string m_filler;
};

}  // namespace ostrel
