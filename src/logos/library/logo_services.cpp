#include "logos/library/logo_services.h"

#include "logos/library/image_picker_manager.h"
#include "logos/library/logo_library_manager.h"
#include "logos/library/vector_to_image_converter.h"

namespace ostrel {

void AddLogoManagers(engine::Object& scene) {
    scene.AddChild("LogoLibrary")->Add<LogoLibraryManager>();
    scene.AddChild("VectorConversion")->Add<VectorToImageConverter>();
    scene.AddChild("ImageImport")->Add<ImagePickerManager>();
}

}  // namespace ostrel
