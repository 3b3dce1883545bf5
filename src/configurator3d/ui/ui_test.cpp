// The panels of the 3D configurator, used as a person would, over the real core with small products.
#include "configurator3d/core/configurator_test.h"
#include "configurator3d/ui/add_product_tab.h"
#include "configurator3d/ui/colors_tab.h"
#include "configurator3d/ui/custom_product_button_behaviour.h"
#include "configurator3d/ui/product_selection_panel.h"
#include "configurator3d/ui/services.h"
#include "configurator3d/ui/template_tab.h"
#include "configurator3d/ui/template_template_behaviour.h"
#include "engine/ui/interface.h"
#include "engine/ui/panels/panels.h"
#include "foundation/widgets/built_in_pictures.h"
#include "refdata/reference_data.h"

namespace ostrel {
namespace {

using testing::ElementsAre;
using SideTab = ConfiguratorSideTab;

struct ConfiguratorPanels : ConfiguratorTest {
    engine::Interface interface{machine.world};
    CustomConfiguratorUIManager* root = nullptr;

    ConfiguratorPanels() {
        RegisterReferencePanels();
        RegisterConfiguratorPanels();
        root = engine::Panels::Self().Load<CustomConfiguratorUIManager>("Configurator",
                                                                        interface.AddCanvas(machine.scene, "Panels"));
    }
    template <class T>
    T& Part(const char* name) {
        return *root->GetObject().FindDeep(name)->Get<T>();
    }
    template <class T>
    std::vector<T*> Below(const engine::Object& object) {
        std::vector<T*> found;
        if (!object.IsActive()) return found;
        if (T* own = object.Get<T>()) found.push_back(own);
        for (int i = 0; i < object.ChildCount(); ++i)
            for (T* below : Below<T>(*object.Child(i))) found.push_back(below);
        return found;
    }
    CustomConfigurator_TabBase& Tab(const char* name) { return Part<CustomConfigurator_TabBase>(name); }
    // The colours that the colour tab offers, and those of what is coloured.
    std::vector<ColorButtonBehaviour*> Offered() {
        return Below<ColorButtonBehaviour>(*root->GetObject().FindDeep("availableColorButtonContaier"));
    }
    std::vector<ColorButtonBehaviour*> Targets() {
        return Below<ColorButtonBehaviour>(*root->GetObject().FindDeep("sectionColorButtonsContainer"));
    }
    void Pick(const std::string& colorID) {
        for (auto* swatch : Offered())
            if (swatch->MyColorData()->pantoneId == colorID) return swatch->Click();
        FAIL() << colorID << " is not offered";
    }
    void EditColors(const char* area) {
        const auto collections = CustomMetadataManager::Self()->GetProductAllAreaColoreMetaCollectionsByCategory("S1");
        root->OnAreaColoreEditColorButtonPressed.Raise(collections.front(),
                                                       area ? Record().GetAreaColore(Type::SHIRT, area) : nullptr);
    }
};

TEST_F(ConfiguratorPanels, ATapColoursOneAreaOrAllOfThem) {
    ASSERT_TRUE(Open("S1"));
    EXPECT_TRUE(Tab("SideTab_Product").IsActive());
    EditColors("Body");
    EXPECT_TRUE(Tab("SideTab_Colors").IsActive());
    Pick("02");
    EXPECT_EQ(Shown("Body"), Colour("02"));
    EXPECT_THAT((std::vector{ColorOf("Body"), ColorOf("Collar")}), ElementsAre("02", "01"));

    Targets()[1]->Click();
    Pick("05");
    EXPECT_THAT((std::vector{ColorOf("Body"), ColorOf("Collar")}), ElementsAre("02", "05"));

    EditColors(nullptr);
    Pick("07");
    EXPECT_THAT((std::vector{ColorOf("Body"), ColorOf("Collar")}), ElementsAre("07", "07"));

    Part<engine::DropDown>("colorPaletteDropdown").SetIndex(1);
    Part<engine::InputField>("searchInputField").SetText("123 c");
    ASSERT_EQ(Offered().size(), 1u);
    Offered()[0]->Click();
    EXPECT_EQ(ColorOf("Body"), "123 C");
}

TEST_F(ConfiguratorPanels, AProductOfBrandColoursIsOfferedNoOthers) {
    Add("S3", "Zeta", Type::SHIRT)->designLimit = DesignRules::ONLYFIXED;
    CustomMetadataManager::Self()->CompileDictionaries(range);
    ASSERT_TRUE(Open("S3"));
    EditColors("Body");
    Targets()[1]->Click();
    EXPECT_FALSE(root->GetObject().FindDeep("paletteRow")->IsActive());
}

// Also where the brand's table has no such palette. Else the next opening would replace what was just chosen.
TEST_F(ConfiguratorPanels, AnAreaIsOfferedWhatTheChecksOfOldDesignsLetPass) {
    range->customProducts[0]->metadata->AreeColore[0]->ColorPaletteID = "03";
    ASSERT_TRUE(Open("S1"));
    EditColors("Body");
    std::vector<std::string> offered;
    for (const auto* swatch : Offered()) offered.push_back(swatch->MyColorData()->pantoneId);
    EXPECT_THAT(offered, ElementsAre("01", "02", "05", "06", "09", "11", "14"));
}

// What is open for one product must not colour another.
TEST_F(ConfiguratorPanels, AnotherProductClosesTheTabsOfTheFirst) {
    ASSERT_TRUE(Open("S1"));
    ASSERT_TRUE(AddProduct("H1"));
    configurator->SetCurrentVisualizedProduct(Type::SHIRT);
    EditColors("Body");
    Part<ProductViewButton>("shortsAddOrViewButton").OnButtonPressed();
    EXPECT_EQ(configurator->GetCurrentVisualizedProductType(), Type::SHORTS);
    EXPECT_FALSE(Tab("SideTab_Colors").IsActive());
    EXPECT_TRUE(Tab("SideTab_Product").IsActive());
}

TEST_F(ConfiguratorPanels, TheButtonsFollowTheProductsOfTheCustom) {
    const auto state = [&] {
        std::string text;
        for (const char* name : {"shirtAddOrViewButton", "shortsAddOrViewButton", "socksAddOrViewButton"}) {
            auto& button = Part<ProductViewButton>(name);
            const bool canAdd = button.GetHasProductState() == ProductViewButton::HasProductState::CAN_ADD_PRODUCT;
            const bool isSelected = button.CurrentButtonState() == ProductViewButton::ButtonState::SELECTED;
            text += canAdd ? "+" : isSelected ? "*" : "o";
            if (button.DeleteButton->GetObject().IsActive()) text += "x";
        }
        return text + (root->GetObject().FindDeep("completeView")->IsActive() ? " all" : "");
    };
    ASSERT_TRUE(Open("S1"));
    EXPECT_EQ(state(), "*++") << "the last product cannot be removed";
    Part<ProductViewButton>("shortsAddOrViewButton").OnButtonPressed();
    ASSERT_TRUE(Tab("SideTab_AddProduct").IsActive());
    Below<CustomProductButtonBehaviour>(Tab("SideTab_AddProduct").GetObject()).front()->OnProductPressed();
    Wait();
    EXPECT_EQ(state(), "o*x+ all");
    Part<ProductViewButton>("shortsAddOrViewButton").DeleteButton->Click();
    Answer(true);
    EXPECT_EQ(state(), "*++");
}

TEST_F(ConfiguratorPanels, AProductThatCannotBeLoadedIsToldAndLeavesNothing) {
    ASSERT_TRUE(Open("S1"));
    pages.erase("gamma");
    Part<ProductViewButton>("shortsAddOrViewButton").OnButtonPressed();
    Below<CustomProductButtonBehaviour>(Tab("SideTab_AddProduct").GetObject()).front()->OnProductPressed();
    EXPECT_TRUE(root->IsLoading());
    Wait();
    EXPECT_FALSE(root->IsLoading());
    EXPECT_TRUE(texts.Has("LOADING_ERROR"));
    EXPECT_FALSE(Record().HasProduct(Type::SHORTS));
}

// Each picture holds its bundle, and gives it back.
TEST_F(ConfiguratorPanels, PicturesOfTemplatesGiveTheirBundleBack) {
    pages["templateicons"] =
        engine::WriteBundle("products3d/templateicons.bundle",
                            {{{"STRIPE_TEMPLATE_ICON.png", "texture", "", "stripe.png"}, engine::EncodePng({2, 2})}});
    const std::string url = bundles->Get3DProductTemplateIconsAssetBundleURL();
    ASSERT_TRUE(Open("S1"));
    root->OnProductEditTemplateButtonPressed.Raise();
    Wait();
    EXPECT_TRUE(bundles->LoadedBundleContainsURL(url));
    const auto buttons = Below<TemplateTemplateBehaviour>(*root->GetObject().FindDeep("SideTab_Template"));
    EXPECT_TRUE(buttons.empty()) << "the categories are closed at first";
    root->OnTemplateChanged.Raise("STRIPE");
    Wait();
    Tab("SideTab_Template").OnBackButtonPressed();
    Wait();
    EXPECT_TRUE(bundles->LoadedBundleContainsURL(url)) << "the product tab shows the chosen template";
    configurator->CloseConfigurator(false);
    Wait();
    EXPECT_FALSE(bundles->LoadedBundleContainsURL(url));
}

TEST_F(ConfiguratorPanels, AStarIsExplainedBelowTheTemplatesThatHaveOne) {
    using Section = CustomConfiguratorUI_TemplatesSection;
    ASSERT_TRUE(Open("S1"));
    configurator->GetCurrentCustomMetadata()->GetTemplateMeta("STRIPE")->FrontBackWarning = true;
    root->OnProductEditTemplateButtonPressed.Raise();
    std::vector<bool> areExplained;
    for (Section* section : Below<Section>(*root->GetObject().FindDeep("SideTab_Template"))) {
        section->SetState(Section::STATE::EXPANDED);
        areExplained.push_back(section->GetObject().FindDeep("frontBackHint")->IsActive());
    }
    EXPECT_THAT(areExplained, ElementsAre(true, false));
}

TEST_F(ConfiguratorPanels, PicturesOfProductsGiveTheirBundleBack) {
    const std::string url = bundles->Get3DProductIconsAssetBundleURLBySport(OstrelSport::FOOTBALL);
    const size_t start = url.rfind('/') + 1;
    const std::string name = url.substr(start, url.find(".bundle") - start);
    pages[name] = engine::WriteBundle("products3d/" + name + ".bundle",
                                      {{{"H1_ICON.png", "texture", "", "alfa.png"}, engine::EncodePng({2, 2})}});
    ASSERT_TRUE(Open("S1"));
    root->OnAddProductButtonPressed.Raise(Type::SHORTS);
    Wait();
    EXPECT_TRUE(bundles->LoadedBundleContainsURL(url));
    configurator->CloseConfigurator(false);
    Wait();
    EXPECT_FALSE(bundles->LoadedBundleContainsURL(url));
}

struct AppAtWork : IAppMode {
    Enums::AppMode mode = Enums::AppMode::CUSTOM;
    Enums::AppMode GetAppMode() override { return mode; }
};

struct KitAtWork : IProductSwiper2D {
    std::string said;
    bool isLoading = false;
    bool IsLoading() override { return isLoading; }
    void ShowNextProduct() override { said += "next "; }
    void ShowPreviousProduct() override { said += "previous "; }
};

TEST_F(ConfiguratorPanels, ASwipeAtTheArrowsLeadsToTheNeighbours) {
    AppAtWork app;
    KitAtWork kit;
    ASSERT_TRUE(Open("S1"));
    machine.Run(0.5);
    const auto asked = root->OnNextPreviousProductButtonPressed.Subscribe(
        [&](bool next) { kit.said += next ? "next in 3D " : "previous in 3D "; });
    // From the empty place beside an arrow.
    const auto swipe = [&](const char* place, glm::vec2 way) {
        const engine::Rect& rect = root->GetObject().FindDeep(place)->GetRect();
        const engine::Box box = rect.Local();
        const glm::vec2 start = rect.ToCanvas() * glm::vec2(box.x + 8, box.y + box.height / 2);
        using Kind = engine::InputEvent::Kind;
        for (const auto& [kind, position] :
             {std::pair(Kind::PointerMove, start), std::pair(Kind::PointerDown, start),
              std::pair(Kind::PointerMove, start + way * 0.5f), std::pair(Kind::PointerMove, start + way),
              std::pair(Kind::PointerUp, start + way)}) {
            engine::Interface::Of(machine.world).GetInput().Add({.kind = kind, .position = position});
            machine.Step();
        }
        Wait();
        return std::exchange(kit.said, {});
    };
    EXPECT_EQ(swipe("swipeLeft1", {200, 10}), "next in 3D ");
    EXPECT_EQ(swipe("swipeRight1", {-200, 10}), "previous in 3D ");
    EXPECT_EQ(swipe("swipeLeft1", {40, 0}), "") << "too short";
    EXPECT_EQ(swipe("swipeLeft1", {100, 200}), "") << "upwards";
    root->SetLoading(true);
    EXPECT_EQ(swipe("swipeLeft1", {200, 0}), "");
    root->SetLoading(false);

    app.mode = Enums::AppMode::UNIFORMS;
    EXPECT_EQ(swipe("swipeLeft1", {200, 0}), "next ");
    EXPECT_EQ(swipe("swipeRight1", {-200, 0}), "previous ");
    kit.isLoading = true;
    EXPECT_EQ(swipe("swipeLeft1", {200, 0}), "");
    Part<SwipeNextProduct>("swipeProductBehaviour").SwipeRightUpdate({PanGesture::State::Executing, 200});
    EXPECT_EQ(kit.said, "");
}

TEST_F(ConfiguratorPanels, ProductsAndToolsWaitForASwap) {
    ASSERT_TRUE(Open("S1") && AddProduct("H1"));
    machine.Run(1);
    configurator->SetCurrentVisualizedProduct(Type::SHIRT);
    configurator->ChangeProduct(true);
    EXPECT_FALSE(Part<UI_Button>("saveButton").IsUsable() || Part<UI_Button>("VideoButton").IsUsable());
    configurator->RemoveProductFromCurrentEditingCustom(Type::SHIRT);
    Wait();
    EXPECT_EQ(Record().GetProductID(Type::SHIRT), "S2");
    EXPECT_TRUE(Part<UI_Button>("saveButton").IsUsable());
}

TEST_F(ConfiguratorPanels, LoadsAreCounted) {
    for (int i = 0; i < 150; ++i) root->SetLoading(true);
    for (int i = 0; i < 98; ++i) root->SetLoading(false);
    EXPECT_TRUE(root->IsLoading());
    root->SetLoading(false);
    EXPECT_FALSE(root->IsLoading());
    root->SetLoading(false);
    root->SetLoading(true);
    EXPECT_TRUE(root->IsLoading()) << "a release too many counts for nothing";
}

}  // namespace
}  // namespace ostrel
