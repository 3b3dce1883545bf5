#include "devtools/aids/debug_aids.h"

#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/core/text/dates.h"
#include "engine/core/text/text.h"
#include "engine/gfx/codecs.h"
#include "engine/gfx/render_target.h"
#include "engine/gfx/stage/scene_view.h"
#include "engine/platform/application.h"
#include "engine/platform/pace.h"
#include "engine/ui/interface.h"
#include "refdata/tables/database_dictionaries_helper.h"
#include "startup/content/asset_bundle_manager.h"

namespace ostrel {
namespace {

bool ClearBundleCache() {
    const auto* bundles = AssetBundleManager::Self();
    if (bundles && bundles->IsBusy()) return false;
    const std::string& data = engine::Application::Current().DataFolder();
    return bool(engine::DeleteFolder(data, engine::JoinPath(data, "cache/bundles")));
}

engine::Routine ShowLater(engine::Ref<engine::Label> label, std::string text) {
    constexpr double kSeconds = 5;
    const engine::Clock& clock = label->GetWorld().GetClock();
    for (const double end = clock.RealTime() + kSeconds; clock.RealTime() < end;) co_await engine::NextFrame();
    if (label) label->SetText(text);
}

}  // namespace

void DebugInfo::OnFrame() {
    textBox->SetText(engine::kRunsInBackground ? "Yes" : "No");
}

void DebugColorFinder::OnFrame() {
    const std::pair asked(ColorPaletteSO, ColorPaletteName);  // each search is a line in the log
    if (ColorPaletteSO && std::exchange(m_asked, asked) != asked)
        resultIndex = ColorPaletteSO->FindColorIndexByColorID(ColorPaletteName);
}

void BasicScreenShot::OnFrame() {
    auto& interface = engine::Interface::Of(GetWorld());
    if (!interface.GetInput().WasPressed(engine::Key::Tab)) return;
    engine::SceneView::FinishAll();
    engine::RenderTarget target(interface.Screen().x, interface.Screen().y);
    target.Clear(engine::kWhite);
    interface.Draw(&target);
    const std::string path = engine::JoinPath(engine::Application::Current().FilesFolder(), "ScreenShot.png");
    const auto written = engine::WriteFileAtomically(path, engine::EncodePng(target.ReadBack()));
    written ? engine::Log("The screen is in " + path) : engine::LogError(written.message);
}

void CatalogSKUUpdate_Test::SKUUpdateCheck() const {
    const auto* entry = DatabaseDictionariesHelper::CatalogSKUUpdatesDictionary().Find(SKU);
    if (!entry) return engine::Log("Lo SKU [" + SKU + "] non è presente nel DB.");
    bool isObsolete = false;
    SKUUpdateHandler::GetUpdatedVariantSKU(SKU, isObsolete);
    engine::Log("Lo SKU [" + SKU + "] è presente nel DB " +
                engine::Format(isObsolete ? "ed è obsoleto dal {0}. Il nuovo SKU è [{1}]"
                                          : "ed è ancora valido. A partire dal {0} sarà sostituito da [{1}]",
                               entry->UpdateDate, entry->NewSKU));
}

void CatalogSKUUpdate_Test::DateParsingCheck() const {
    const std::string format = DateUtils::GetDateFormatFromDateString(date, '/');
    if (const auto parsed = format.empty() ? std::nullopt : engine::ParseDateExact(date, format))
        engine::Log(engine::Format("<color=green>La stringa [{0}] ha formato [{1}]. Data estratta: {2}</color>", date,
                                   format, engine::FormatDate(*parsed, "yyyy-MM-dd")));
    else
        engine::Log("<color=red>La stringa [" + date + "] non può essere parsata col formato [" + format +
                    "].</color>");
}

void DeleteCache::OnWake() {
    text->SetText("CLEARING");
    const bool hasFailed = deleteCache && !ClearBundleCache();
    if (deletePreferences) engine::Application::Current().GetPreferences().DeleteAll();
    Start(ShowLater(text, hasFailed ? "ERROR CACHE IN USE" : "CLEAR"));
}

}  // namespace ostrel
