#include "kitbuilder/screenshot_runs.h"

#include "central/manager/kit_screenshots.h"
#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "foundation/dialogs/loading_panel.h"
#include "foundation/dialogs/modal_manager.h"
#include "foundation/text_catalog.h"
#include "savedata/kit/savedata_kit.h"
#include "startup/content/asset_bundle_manager.h"
#include "startup/content/log_time.h"

namespace ostrel {
namespace {

// Each product once; none at all when the list does not belong to the kit.
std::vector<std::shared_ptr<SavedataUniform>> ProductsToMake(const ScreenshotRuns::Run& run) {
    if (!run.kit) {
        engine::LogError("Null KIT in GenerateUniformScreenshots");
        return {};
    }
    std::vector<std::shared_ptr<SavedataUniform>> products;
    for (const auto& uniform : run.uniforms) {
        if (!uniform) {
            engine::LogError("ERROR: null uniform in GenerateUniformScreenshots");
        } else if (!run.kit->ContainsUniformByID(uniform->ID)) {
            engine::LogError("Some Uniforms are not contained in the specified Kit during GenerateUniformScreenshots");
            return {};
        } else if (std::ranges::count(products, uniform) == 0) {
            products.push_back(uniform);
        }
    }
    return products;
}

void ShowProgress(const ScreenshotRuns::Run& run, size_t done) {
    if (run.hasSmallSpinner) {
        if (auto* spinner = LoadingPanel::Self()) spinner->Show();
        return;
    }
    ModalManager& dialogs = *ModalManager::Self();
    if (dialogs.IsUp() && !dialogs.IsLoading()) return;  // a question, such as whether to close the program
    const std::string name = run.kit->GetName(true);
    const std::string count =
        engine::Format("{0}: {1} / {2}", TextOf("GENERATED_SCREENSHOTS"), done, run.uniforms.size());
    dialogs.ShowLoadingPanel("GENERATING_SCREENSHOTS", engine::kBlack,
                             name.empty() ? count : "\"" + name + "\"\n" + count);
}

// A run with the spinner leaves the dialogs alone: one of them may be waiting for its answer.
void HideProgress(const ScreenshotRuns::Run& run) {
    if (!run.hasSmallSpinner && ModalManager::Self()->IsLoading()) ModalManager::Self()->HideLoadingPanel();
    if (auto* spinner = LoadingPanel::Self()) spinner->Hide();
}

}  // namespace

void ScreenshotRuns::Add(Run run) {
    run.uniforms = ProductsToMake(run);
    if (run.uniforms.empty()) {
        if (run.onComplete) run.onComplete();
        return;
    }
    auto* bundles = AssetBundleManager::Self();
    if (bundles && !bundles->ABManifestManager().All2DProductsBundlesDownloaded())
        engine::LogError(LogTime() + " - GENERATING SCREENSHOT BUT 2D PRODUCTS BUNDLES ARE NOT DOWNLOAD");
    // Should the program end before their pictures are made, they have to be due again.
    for (const auto& uniform : run.uniforms) uniform->MakePicturesDue();
    m_runs.push_back(std::move(run));
    if (!std::exchange(m_isWorking, true)) Start(Work());
}

engine::Routine ScreenshotRuns::Work() {
    for (; !m_runs.empty(); m_runs.pop_front()) {
        const Run run = m_runs.front();
        co_await Make(run);
        if (run.onComplete) GetWorld().Protect(run.onComplete);
    }
    m_isWorking = false;
}

engine::Routine ScreenshotRuns::Make(Run run) {
    const auto made = std::make_shared<size_t>(0);
    for (size_t i = 0; i < run.uniforms.size(); ++i) {
        ShowProgress(run, i);
        ProductScreenshotQueue::Self()->Remake(run.uniforms[i], run.kit, [made] { ++*made; });
        while (*made == i) {
            co_await engine::NextFrame();
            if (!run.hasSmallSpinner && !ModalManager::Self()->IsUp()) ShowProgress(run, i);  // it has been answered
        }
    }
    engine::Log("SCREENSHOT GENERATION COMPLETED");
    if (!run.hasSmallSpinner) {
        ShowProgress(run, *made);
        co_await engine::Seconds(0.4);  // the last count can be read
    }
    HideProgress(run);
}

}  // namespace ostrel
