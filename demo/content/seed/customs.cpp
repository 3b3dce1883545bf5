// Bundles as the 3D configurator and the custom flow leave them.
#include "demo/content/seed/draft.h"
#include "demo/content/seed/portraits.h"
#include "demo/content/work.h"
#include "engine/core/files/digest.h"
#include "engine/core/random.h"

namespace ostrel::content {
namespace {

// One product of a design.
class ProductDesigner {
public:
    ProductDesigner(SavedataCustom& design, const std::string& id, const SeedRow& row, Stock& stock, SeedFiles& files,
                    engine::Random& random)
        : m_design(design),
          m_row(row),
          m_stock(stock),
          m_files(files),
          m_random(random),
          m_isEarlier(row.Has("archived-catalog")),
          m_product(stock.GetProduct(id, m_isEarlier)),
          m_type(m_product.productType) {}

    void Design() {
        m_design.SetProductID(m_type, m_product.productID);
        m_design.SetProductVersioningData(std::make_shared<CustomProductVersioningDataEntry>(
            m_product, m_stock.BundleHash(m_product), m_stock.CatalogHash(m_isEarlier)));
        AddOrder();
        ChooseTemplate(m_product.Templates[size_t(m_row.code) % m_product.Templates.size()]->ID);
        for (const auto& area : m_product.AreeColore)
            m_design.AddAreaColore(m_type, std::make_shared<AreaColore>(area->Name, ColourOf(*area)));
        for (const auto& area : m_product.AreePatch) m_design.AddAreaPatch(m_type, area->Name);
        AddPatches();
        if (m_isEarlier) UseWhatHasGoneSince();
        for (const auto& hero : m_product.GetHeroesMeta(m_design.GetTemplateID(m_type)))
            if (hero->DefaultActive) AddHero(hero->Name, TeamColour(1, hero->DefaultColorID));
    }

private:
    // The row's three colours; each further design of the bundle begins one later.
    std::string TeamColour(size_t rank, const std::string& otherwise) const {
        if (!m_row.Has("colours")) return otherwise;
        const auto colours = Pieces(m_row.with.at("colours"), '+');
        return colours[(rank + size_t(m_design.category) - 1) % colours.size()];
    }

    std::string ColourOf(const CustomMetadata_AreaColore& area) const {
        if (!area.IsConfigurable) return area.DefaultColorID;
        const bool isMain = area.Category == Enums::AreaColoreCategory::MAIN;
        const bool isTrim = area.Category == Enums::AreaColoreCategory::INSERTS;
        return TeamColour(isTrim ? 2 : isMain == (m_type == CustomProductType::SHORTS), area.DefaultColorID);
    }

    void ChooseTemplate(const std::string& id) {
        m_design.SetTemplateID(m_type, id);
        const auto& colours = m_product.GetTemplateMeta(id)->DefaultColors;
        for (size_t slot = 0; slot < colours.size(); ++slot)
            m_design.SetTemplateColor(m_type, int(slot), TeamColour(slot + 1, colours[slot]));
    }

    void AddHero(const std::string& name, const std::string& colour) {
        m_design.AddHero(m_type, std::make_shared<HeroData>(name, colour));
    }

    void AddOrder() {
        auto order = std::make_shared<CustomProductInfo>(m_type, m_product.cartamodelloSizeMM);
        if (!m_row.Has("no-quantity") || m_row.with.at("no-quantity") != m_product.productID)
            order->SetProductQuantity(CustomProductOrderQuantity::TIER2);
        if (m_type == CustomProductType::SHIRT) order->SetSleeveType(CustomProductSleeveType::SHORT_SLEEVE);
        if (m_type == CustomProductType::SOCKS) order->SetSocksType(CustomProductSocksType::STANDARD);
        m_design.GetCustomFlowInfo()->AddProductInfo(order);
    }

    void AddPatches() {
        const std::string ink = TeamColour(2, "01"), outline = TeamColour(1, "09");
        if (m_type == CustomProductType::SHORTS && m_row.Has("number")) AddLettering("FrontNumber", ink, "");
        if (m_type != CustomProductType::SHIRT) return;
        if (m_row.Has("logo")) AddLogo("FrontHeart", m_row.Number("logo"), 8);
        if (m_row.Has("sponsor")) AddLogo("FrontSponsor", m_row.Number("sponsor"), 9);
        if (m_row.Has("name")) AddLettering("BackName", ink, "");
        if (m_row.Has("number")) AddLettering("BackNumber", ink, outline);
    }

    // See EarlierCatalog. Between them the two shirts need every repair that today's products can call for.
    void UseWhatHasGoneSince() {
        if (m_product.productID == "SH101") {
            ChooseTemplate("SPLIT");
            AddLettering("BackName", "02", "01", OstrelFontType::BARCA);
        }
        if (m_product.productID != "SH102") return;
        m_design.SetTemplateColor(m_type, 0, kWithdrawnColour);
        for (const char* hero : {"HERO_CHEVRON_bar", "HERO_DEFAULT_yoke", "HERO_DEFAULT_wing"}) AddHero(hero, "01");
        AddHero("HERO_DEFAULT_cuff", kWithdrawnColour);
        AddLettering("BackNumber", kWithdrawnColour, kWithdrawnColour);
        AddLogo("FrontSponsor", 47, 12);
        for (const char* area : {"FrontNumber", "BackTop"}) AddLogo(area, 46, 4);
    }

    CustomPatchInfo& AddPatch(const std::string& area, float heightCM) {
        const auto patch = std::make_shared<CustomPatchInfo>();
        patch->ID = engine::NewGuid(m_random);
        patch->AreaName = area;
        patch->ProductType = m_type;
        patch->SetLogoHeightCM(heightCM);
        m_design.AddPatch(m_type, patch);
        return *patch;
    }

    void AddLogo(const std::string& area, int code, float heightCM) {
        const Stock::Logo& logo = m_stock.GetLogo(code);
        heightCM = std::min(heightCM, m_product.GetAreaPatchMeta(area)->SizeMM.x / 10 / logo.widthByHeight);
        CustomPatchInfo& patch = AddPatch(area, heightCM);
        patch.LogoFileName = m_files.Add(logo.picture);
        patch.VectorFileName = m_files.Add(logo.drawing, logo.extension);
        patch.OriginalVectorFileName = logo.name + "." + logo.extension;
        patch.GeneratedFromVectorFile = patch.GeneratedFromLogoLibrary = true;
        patch.LogoLibraryID = std::to_string(code);
        patch.SetLogoWidthCM(heightCM * logo.widthByHeight);
        patch.SetOriginalAspectRatio({logo.widthByHeight, 1});
        if (!m_row.IsSubmitted()) return;
        for (const auto& colour : logo.colours)
            patch.AddColor({colour.pantoneID, colour.color, colour.pantoneHex, colour.pantoneRgb, false, true});
    }

    // A text is as high as its area.
    void AddLettering(const std::string& areaName, const std::string& colour, const std::string& outline,
                      OstrelFontType font = OstrelFontType::LIBEL) {
        const auto area = m_product.GetAreaPatchMeta(areaName);
        const bool isName = area->PatchType == Enums::PatchTypeEnum::text;
        CustomPatchInfo& patch = AddPatch(areaName, area->SizeMM.y / 10);
        patch.LogoType = Enums::PatchTypeEnum::text;
        patch.TextPatchType = isName ? Enums::PatchTextTypeEnum::Name : Enums::PatchTextTypeEnum::Numbers;
        patch.FontID = font;
        patch.FontColorID = colour;
        patch.HasOutline = !outline.empty();
        patch.OutlineColor = outline;
        if (patch.HasOutline) patch.OutlineThicknessMM = isName ? 2.5f : 5;
        patch.SetLogoWidthCM(std::min(WidthOfLettering(patch, m_stock), area->SizeMM.x / 10));
    }

    SavedataCustom& m_design;
    const SeedRow& m_row;
    Stock& m_stock;
    SeedFiles& m_files;
    engine::Random& m_random;
    const bool m_isEarlier;
    const CustomMetadata& m_product;
    const CustomProductType m_type;
};

void Attach(SavedataCustomBundle& bundle, const std::string& name, const std::string& bytes, SeedFiles& files) {
    auto attachment = std::make_shared<AttachmentInfo>();
    attachment->attachmentOriginalFileName = name;
    attachment->attachmentFileName = files.Add(bytes, name.substr(name.rfind('.') + 1));
    attachment->attachmentHash = engine::Md5Upper(bytes);
    attachment->attachmentDetails = {"anna.shop", "2026-11-29T09:00:00.0000000Z", "Demo Sport Parma",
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
        for (const std::string& product : Pieces(look, '+'))
            ProductDesigner(*custom, product, row, stock, files, random).Design();
        AddPortraits(*custom, row.Has("archived-catalog"), stock, files);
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
