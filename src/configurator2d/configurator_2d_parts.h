#pragma once
#include "configurator2d/configurator_behaviour_2d.h"
#include "configurator2d/editor/logo_manager_2d.h"
#include "configurator2d/editor/logo_tab_2d.h"
#include "configurator2d/editor/product_view_2d.h"
#include "configurator2d/product_info_tab_2d.h"
#include "configurator3d/ui/swipe_next_product.h"
#include "engine/ui/group.h"

namespace ostrel {

struct ConfiguratorBehaviour2D::Parts : engine::HasParts {
    UI_PARTS(LogoManager2D, editor);
    UI_PARTS(ProductView2D, productView);
    UI_PARTS(ProductInfoTab2D, mainTab);
    UI_PARTS(LogoTab2D, logoTab);
    UI_PARTS(TextColorTab, textColorTab);
    UI_PARTS(SwipeNextProduct, arrows);
    UI_PARTS(engine::Group, content, productGroup, mainTools, mainTabGroup, loadingLabel);
    UI_PARTS(engine::Object, SideTabPanel, noPicture, thumbnails, editorBar, colorPicker);
    UI_PARTS(UI_Button, backButton, frontThumbnail, backThumbnail, flipItemButton, addFreeAreaButton);
    UI_PARTS(engine::Image, frontImageThumbnail, backImageThumbnail);
};

}  // namespace ostrel
