#pragma once
#include <optional>

#include "engine/core/component.h"
#include "engine/core/fields.h"
#include "engine/gfx/texture.h"
#include "engine/ui/controls/image.h"
#include "engine/ui/controls/shape.h"
#include "foundation/enums.h"
#include "foundation/widgets/ui_text.h"

namespace ostrel {

// The patch itself, on its card. A lettering without a picture shows a sample.
class PatchPicture : public engine::Component {
public:
    struct Content {
        Enums::PatchTypeEnum type = Enums::PatchTypeEnum::logo;
        engine::Shared<engine::Texture> texture;
        bool isFromVector = false, isFromLibrary = false;
        std::optional<engine::Colour> cloth;  // of the product on which it lies
    };
    void Show(const Content& content);
    static const char* SampleOfLettering(Enums::PatchTypeEnum type);

private:
    UI_PARTS(engine::Image, patchImage);
    UI_PARTS(engine::Shape, cloth);
    UI_PARTS(UI_Text, patchSample);
    UI_PARTS(engine::Object, missingImage, vectorTagInfo, logoLibraryTagInfo);
};

}  // namespace ostrel
