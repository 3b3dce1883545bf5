#include "demo/content/seed/draft.h"
#include "demo/content/work.h"
#include "engine/core/files/digest.h"
#include "engine/core/random.h"

namespace ostrel::content {
namespace {

constexpr ScreenshotPosition kViews[] = {ScreenshotPosition::FRONT, ScreenshotPosition::BACK, ScreenshotPosition::SIDE,
                                         ScreenshotPosition::OTHERSIDE};

// A product as the configurator opens it, with the customer's logo on its first place for one.
void AddProduct(SavedataCustom& custom, const std::string& id, const SeedRow& row, Stock& stock, SeedFiles& files,
                engine::Random& random) {
    const bool isEarlier = row.Has("archived-catalog");
    const CustomMetadata& product = stock.GetProduct(id, isEarlier);
    const CustomProductType type = product.productType;
    custom.SetProductID(type, id);
    const auto design = product.Templates[size_t(row.code) % product.Templates.size()];
    custom.SetTemplateID(type, design->ID);
    for (size_t i = 0; i < design->DefaultColors.size(); ++i)
        custom.SetTemplateColor(type, int(i), design->DefaultColors[i]);
    for (const auto& area : product.AreeColore)
        custom.AddAreaColore(type, std::make_shared<AreaColore>(area->Name, area->DefaultColorID));
    for (const auto& hero : design->HeroOverrides.empty() ? product.DefaultHeroesData : design->HeroOverrides)
        if (hero->DefaultActive) custom.AddHero(type, std::make_shared<HeroData>(hero->Name, hero->DefaultColorID));
    custom.SetProductVersioningData(std::make_shared<CustomProductVersioningDataEntry>(
        product, stock.BundleHash(product), stock.CatalogHash(isEarlier)));

    const std::string icon = files.Add(stock.ReadIcon(product));
    for (const ScreenshotPosition view : kViews) {
        if (type == CustomProductType::SOCKS && view == ScreenshotPosition::OTHERSIDE) continue;
        custom.SetScreenshotName(type, view, icon);
        if (type == CustomProductType::SHIRT) custom.SetCompleteScreenshotName(view, icon);
    }

    auto info = std::make_shared<CustomProductInfo>(type, product.cartamodelloSizeMM);
    if (!row.Has("no-quantity") || row.with.at("no-quantity") != id)
        info->SetProductQuantity(CustomProductOrderQuantity::TIER2);
    if (type == CustomProductType::SHIRT) info->SetSleeveType(CustomProductSleeveType::SHORT_SLEEVE);
    if (type == CustomProductType::SOCKS) info->SetSocksType(CustomProductSocksType::STANDARD);
    custom.GetCustomFlowInfo()->AddProductInfo(info);
    const auto place = std::ranges::find_if(
        product.AreePatch, [](const auto& area) { return area->PatchType == Enums::PatchTypeEnum::logo; });
    if (!row.Has("logo") || place == product.AreePatch.end() || type != CustomProductType::SHIRT) return;
    const Stock::Logo& logo = stock.GetLogo(row.Number("logo"));
    auto patch = std::make_shared<CustomPatchInfo>();
    patch->ID = engine::NewGuid(random);
    patch->AreaName = (*place)->Name;
    patch->ProductType = type;
    patch->LogoFileName = files.Add(logo.picture);
    patch->VectorFileName = files.Add(logo.drawing, logo.extension);
    patch->OriginalVectorFileName = logo.name + "." + logo.extension;
    patch->GeneratedFromVectorFile = patch->GeneratedFromLogoLibrary = true;
    patch->LogoLibraryID = std::to_string(logo.code);
    const float height = std::min(8.0f, (*place)->SizeMM.y / 10);
    patch->SetLogoHeightCM(height);
    patch->SetLogoWidthCM(height * logo.widthByHeight);
    patch->SetOriginalAspectRatio({logo.widthByHeight, 1});
    if (row.IsSubmitted())
        for (const auto& colour : logo.colours)
            patch->AddColor({colour.pantoneID, colour.color, colour.pantoneHex, colour.pantoneRgb, false, true});
    custom.AddAreaPatch(type, patch->AreaName);
    info->AddLogoInfo(patch);
}

void Attach(SavedataCustomBundle& bundle, const std::string& name, const std::string& bytes, SeedFiles& files) {
    auto attachment = std::make_shared<AttachmentInfo>();
    attachment->attachmentOriginalFileName = name;
    attachment->attachmentFileName = files.Add(bytes, name.substr(name.rfind('.') + 1));
    attachment->attachmentHash = engine::Md5Upper(bytes);
    attachment->attachmentDetails = {"anna.shop", "2026-12-05T09:00:00.0000000Z", "Demo Sport Parma",
                                     "Demo Sport Parma", ""};
    bundle.Attachments.push_back(attachment);
}

}  // namespace

std::shared_ptr<SavedataCustomBundle> MakeBundle(const SeedRow& row, Stock& stock, SeedFiles& files) {
    engine::Random random(uint64_t(row.code) * 1000);
    auto bundle = std::make_shared<SavedataCustomBundle>();
    bundle->Name = row.name;
    bundle->FollowSuggestions = !row.Has("no-suggestions");
    int number = 0;
    for (const std::string& look : row.products) {
        auto custom = std::make_shared<SavedataCustom>();
        custom->customID = engine::NewGuid(random);
        custom->category = CustomCategory(std::min(++number, 5));
        if (row.Has("version")) custom->savedataVersion = row.Number("version");
        for (const std::string& product : Pieces(look, '+')) AddProduct(*custom, product, row, stock, files, random);
        bundle->AddCustom(custom);
    }
    if (row.Has("attachments")) {
        const Stock::Logo& logo = stock.GetLogo(42);
        Attach(*bundle, "bozzetto.pdf", logo.drawing, files);
        Attach(*bundle, "stemma.png", logo.picture, files);
    }
    return bundle;
}

}  // namespace ostrel::content
