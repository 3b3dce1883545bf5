#pragma once
#include <functional>
#include <memory>

#include "engine/core/service.h"

namespace ostrel {

struct SavedataUniform;

// Where a product of the kit in the kit builder gets its logos, names and numbers. Its panel is built when it is first
// opened. Every edit is stored with the kit at once; the product's pictures are made when the user leaves it.
// Pictures alone, of any kit and without the panel: IProductScreenshots.
class IConfigurator2D : public engine::Service<IConfigurator2D> {
public:
    using Action = std::function<void()>;
    virtual ~IConfigurator2D() = default;

    // Answers false for a product that the catalogue lacks. `onClose` runs when a temporary kit is left.
    virtual void CompileNewProductFromSaveData(std::shared_ptr<SavedataUniform> uniform,
                                               std::function<void(bool)> onLoaded, Action onClose) = 0;
    virtual void ShowHideConfigurator(bool show, bool immediate, Action onComplete) = 0;
    virtual bool IsOpen() = 0;
    virtual void SetLoading(bool isLoading, bool resetCounter, bool showLabel) = 0;

    // Both leave at once, with all tabs and tools, and make no pictures. Only the second leads to the kit builder.
    virtual void ClosePanelWithoutSaving() = 0;
    virtual void ForceQuitBecauseOfConflict() = 0;
};

}  // namespace ostrel
