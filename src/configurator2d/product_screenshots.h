#pragma once
#include "central/manager/fixable_save_manager.h"
#include "engine/core/background.h"
#include "engine/core/findable.h"

namespace ostrel {

// Composes the front and back of a product from its records, and writes them into its kit's folder; the caller stores
// the kit. Needs no panel and leaves an open one as it is. A picture that cannot be made or written keeps its old name.
class ProductScreenshots : public engine::Component,
                           public engine::Findable<ProductScreenshots>,
                           public IProductScreenshots {
public:
    void SaveProductScreenshots(std::shared_ptr<SavedataUniform> uniform, std::shared_ptr<SavedataKit> kit,
                                std::function<void()> onStored) override;

    bool IsBusy() const { return m_background.Running() > 0; }

private:
    engine::Background m_background{1, 1};  // composing takes longer than a frame may
};

}  // namespace ostrel
