#include "accounts/users/ostrel_user_manager.h"
#include "engine/core/awaited.h"
#include "engine/core/log.h"
#include "export/payload/conversion.h"
#include "savedata/custom/custom_descriptions.h"
#include "savedata/custom/savedata_custom_bundle.h"
#include "startup/content/downloader_manager.h"

namespace ostrel {
namespace {

using ConvertedCustom = std::shared_ptr<SavedataCustom>;

constexpr std::pair<CustomProductType, PDFProduct PDFcustom::*> kProductsOfCustom[] = {
    {CustomProductType::SHIRT, &PDFcustom::Shirt},
    {CustomProductType::SHORTS, &PDFcustom::Shorts},
    {CustomProductType::SOCKS, &PDFcustom::Socks}};

std::string NameOfShop(const OstrelStoreListUtilities::AreaList& list, const std::string& shopID) {
    for (const auto& continent : list._Continents)
        for (const auto& country : continent._Countries)
            for (const auto& region : country._Regions)
                for (const auto& shop : region.Shop)
                    if (shop.ShopID == shopID) return shop.ShopName;
    return {};
}

// The shop at work; for everybody else the one that owns the bundle.
engine::Routine FindCustomer(std::string ownerID, std::string* customer) {
    *customer = OstrelUserManager::Self()->GetOwnStoreName();
    if (!customer->empty() || ownerID.empty()) co_return;  // a guest's bundle belongs to no shop
    const engine::Awaited<std::optional<OstrelStoreListUtilities::AreaList>> answer;
    DownloaderManager::Self()->GetOstrelStoreListForSTS(answer.Receiver());
    const std::optional<OstrelStoreListUtilities::AreaList> list = co_await answer;
    if (list) *customer = NameOfShop(*list, ownerID);
    if (customer->empty()) engine::LogError("USER NOT FOUND IN STORE LIST");
}

// As the product was when the design was made; as it is today where the design does not say when that was.
engine::Routine FindDescription(ConvertedCustom custom, CustomProductType type, CustomMetadataPtr* description) {
    const std::string productID = custom->GetProductID(type);
    if (custom->GetProductVersioningData(type)) {
        const engine::Awaited<CustomMetadataPtr> answer;
        CustomDescriptions::GetCustomMetadata(custom, productID, answer.Receiver())
            ->CatchAll(answer.Receiver(nullptr))
            ->Execute();
        *description = co_await answer;
    } else {
        *description = CustomMetadataManager::Self()->GetCustomLiveMetadata(productID);
    }
    Required(*description, "description of product", productID);
}

// Of one product, or with NONE of all together; one a frame.
engine::Routine AddViews(ConvertedCustom custom, CustomProductType type, bool isLightweight, PDFViews* views) {
    using enum ScreenshotPosition;
    static constexpr std::pair<ScreenshotPosition, std::string PDFViews::*> kViews[] = {
        {FRONT, &PDFViews::front}, {BACK, &PDFViews::back}, {SIDE, &PDFViews::side}, {OTHERSIDE, &PDFViews::otherSide}};
    for (const auto& [position, view] : kViews) {
        if (type == CustomProductType::SOCKS && position == OTHERSIDE) continue;
        const std::string fileName = custom->GetScreenshotName(type, position);
        if (const auto picture = fileName.empty() ? nullptr : ISavePictures::Find()->LoadImage(*custom, fileName))
            views->*view = isLightweight ? fileName : AsPngText(picture->Pixels());
        co_await engine::NextFrame();
    }
}

engine::Routine AddPictures(ConvertedCustom custom, bool isLightweight, PDFcustom* result) {
    for (const auto& [type, product] : kProductsOfCustom)
        if (custom->HasProduct(type)) co_await AddViews(custom, type, isLightweight, &(result->*product).views);
    if (custom->HasProductShirt() + custom->HasProductShorts() + custom->HasProductSocks() > 1)
        co_await AddViews(custom, CustomProductType::NONE, isLightweight, &result->Complete);
}

engine::Routine ToPDFCustom(ConvertedCustom custom, PDFcustom* result) {
    result->category = custom->category;
    result->numberByCategory = custom->numberByCategory;
    result->savedataVersion = custom->savedataVersion;
    const engine::Awaited<bool> isOutdated;
    custom->IsOutdated(isOutdated.Receiver());
    result->isOutdated = co_await isOutdated;

    DescriptionsByType descriptions;
    for (const auto& [type, product] : kProductsOfCustom) {
        if (!custom->HasProduct(type)) continue;
        if (!custom->IsOldVersion()) co_await FindDescription(custom, type, &descriptions[type]);
        const CustomMetadata* madeWith = custom->IsOldVersion() ? nullptr : descriptions[type].get();
        result->*product = DescribeProduct(*custom, type, madeWith);
        std::ranges::move(DescribeLettering(*custom, type), std::back_inserter(result->NumberAndTextLogoInfos));
    }
    result->CustomFlowInfo = CopyOrderDataForPrint(*custom, descriptions);
}

}  // namespace

engine::Routine ToPDFSetup(std::shared_ptr<SavedataCustomBundle> bundle, std::vector<ConvertedCustom> selection,
                           ConversionOptions options, PDFSetup* result) {
    const engine::Awaited<bool> isOutdated;
    bundle->ContainsOutdatedCustom(isOutdated.Receiver(), false);
    result->IsOutdated = co_await isOutdated;
    result->ID = bundle->ID;
    result->Name = bundle->GetName(true);
    result->CodeFormatted = bundle->GetSaveCodeToShow();
    result->Details = bundle->Details;
    result->CFStatus = bundle->WFStatus;
    co_await FindCustomer(bundle->OwnerID, &result->Customer);

    const auto customs = bundle->Customs;
    for (const ConvertedCustom& custom : customs) {
        if (!selection.empty() && std::ranges::count(selection, custom) == 0) continue;
        PDFcustom& converted = result->Customs.emplace_back();
        co_await ToPDFCustom(custom, &converted);
        co_await AddPictures(custom, options.isLightweight, &converted);
    }
}

}  // namespace ostrel
