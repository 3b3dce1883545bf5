#include "export/payload/ostrel_pdf.h"

#include "engine/core/log.h"
#include "engine/core/records/json.h"
#include "engine/platform/application.h"
#include "export/payload/conversion.h"
#include "foundation/texts/catalog_manager.h"
#include "savedata/custom/savedata_custom_bundle.h"
#include "savedata/kit/savedata_kit.h"
#include "savedata/services.h"
#include "startup/content/connection.h"

namespace ostrel {
namespace {

// As large as the user chose it: it is printed, and LoadImage() gives no more than a screen shows.
void AddLogo(OstrelPDF& document, const ICloudSave& save, const std::string& fileName, const std::string& name) {
    if (fileName.empty() || std::ranges::count(document.Logos, name, &PatchLogos::patchLogoFileName) > 0) return;
    const std::string bytes = ISaveFolders::Find()->ReadFile(save, fileName).bytes;
    const auto picture = bytes.empty() ? std::nullopt : engine::DecodePicture(bytes);
    if (!picture) return;
    document.Logos.push_back({name, document.getFilesFromServer ? "" : AsPngText(*picture)});
}

engine::Routine AddSaves(OstrelPDF* document, IBrochurePanel::Request contents) {
    const ConversionOptions options{document->getFilesFromServer, contents.finalOrTotalPrice};
    for (const auto& kit : contents.kits) {
        co_await ToPDFKit(kit, options, &document->Kits.emplace_back());
        for (const auto& uniform : kit->GetAllUniforms())
            for (const auto& area : uniform->areas)
                if (ShowsPicture(*area)) AddLogo(*document, *kit, area->logoFileName, area->logoFileName);
    }
    for (const auto& bundle : contents.customBundles) {
        for (const auto& custom : bundle->Customs)
            for (const std::string& fileName : custom->GetAssignedLogoFilenames())
                AddLogo(*document, *bundle, fileName, SavedataCustom::RemoveDateFromFilename(fileName));
        co_await ToPDFSetup(bundle, contents.customs, options, &document->Setups.emplace_back());
    }
}

}  // namespace

engine::Routine GenerateJsonString(OstrelPDF document, IBrochurePanel::Request contents, std::string* json) {
    // The service knows no other platform.
    document.MadeByVersion = engine::Format("{0} | {1} | Android", engine::Application::Current().version,
                                            Connection::Self().CurrentDatabaseVersion);
    document.Language = engine::MemberName(CatalogManager::currentLanguage());
    document.ShowPrices = contents.showPrices;
    document.PDFVersion = contents.version;
    document.PriceInfo = {contents.priceType, contents.priceType == IBrochurePanel::PriceTypeEnum::PRICE_TYPE_UPAY};
    try {
        co_await AddSaves(&document, contents);
    } catch (const std::exception& failure) {
        co_return engine::LogError(std::string("No brochure can be made: ") + failure.what());
    }
    document.IsDraft = std::ranges::any_of(document.Kits, &PDFKit::isDraft);
    *json = engine::json::Write(document);
}

}  // namespace ostrel
