/*
 * Lets a developer browse products and templates, load the model of a product, and move or resize
 * its areas by buttons. Browsing changes just an index and a label; EditProduct starts the load,
 * and InstantiateShirt_Completed puts the model on the stage and hands its areas to the
 * LogoManagerOLD given to Init. wantedProdIt is the product shown in the label, currentProdId the
 * one loaded, or -1 while there is none. The changed areas leave as text through
 * GetAreasProjectorsData.
 */
#include "devtools/old_editor/item_area_editor.h"

#include "configurator3d/core/bundle_use.h"
#include "devtools/old_editor/area_rows.h"
#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "engine/gfx/stage/cloth_look.h"
#include "refdata/tables/database_dictionaries_helper.h"
#include "startup/content/asset_bundle_manager.h"

namespace ostrel {
namespace {

// The next one that passes in that direction; without one it stays.
int NextPassing(int from, int step, size_t count, const std::function<bool(int)>& passes) {
    // The start itself is not tested, and the search does not wrap round: from 4 in a list of 5, a
    // step of 1 stays at 4. The step must not be 0.
    for (int index = from + step; index >= 0 && index < int(count); index += step)
        if (passes(index)) return index;
    return from;
}

}  // namespace

void ItemAreaEditor::Init(LogoManagerOLD& editor, engine::Object& stage) {
    m_editor = &editor;
    m_stage = &stage;
    editor.isEditorPresent = true;
    editor.onLoading.Add(this, [this](bool isLoading) { areaTool->SetInteractive(!isLoading); });
    engine::ClothLook().Apply();
    magliaCam->Show(stage);
    magliaCam->camera = {.position = {0, 0, 2}, .fieldOfView = 25};
    // OnFrame copies the slider into the projector's opacity, so the slider has to hold the
    // starting value before the first frame.
    sliderAlpha->SetValueWithoutNotify(opacity);
    productsDB = DatabaseDictionariesHelper::ProductsDictionary().Rows();
    templatesDB = DatabaseDictionariesHelper::TemplatesDictionary().Rows();
    // Fills the label alone; no model is loaded until the edit button is pressed.
    SelectProduct(0);
    ConnectButtons(*this, {{"nextProduct", [this] { NextProduct(); }},
                           {"prevProduct", [this] { PrevProduct(); }},
                           {"nextTemplate", [this] { NextTemplate(); }},
                           {"prevTemplate", [this] { PrevTemplate(); }},
                           {"btnEdit", [this] { EditProduct(); }},
                           {"btnLeft", [this] { MoveArea(-areaMoveInc, 0); }},
                           {"btnRight", [this] { MoveArea(areaMoveInc, 0); }},
                           {"btnUp", [this] { MoveArea(0, areaMoveInc); }},
                           {"btnDown", [this] { MoveArea(0, -areaMoveInc); }},
                           {"btnWP", [this] { ResizeArea(areaSizeInc, 0); }},
                           {"btnWM", [this] { ResizeArea(-areaSizeInc, 0); }},
                           {"btnHP", [this] { ResizeArea(0, areaSizeInc); }},
                           {"btnHM", [this] { ResizeArea(0, -areaSizeInc); }},
                           {"copyValues", [this] { GetAreasProjectorsData(); }}});
}

void ItemAreaEditor::OnFrame() {
    // Frames may come before Init has set the editor.
    if (!m_editor) return;
    // The whole slider is two turns: a value of 0.25 gives -180 degrees.
    if (currentItem) currentItem->GetTransform().SetEulerDegrees({0, sliderRot->Value() * -720, 0});
    m_editor->logoProjectorMain.opacity = sliderAlpha->Value();
    areaButtons->SetActive(m_editor->Selected());
}

// --- browsing

bool ItemAreaEditor::IsProductSportOk(int index) const {
    return std::ranges::count(sportFilter, productsDB[index].SportID) > 0;
}

// Goes by the loaded product, not by the one in the label. During a load no template passes, so
// browsing stays where it is. The template's ID must contain both the sport's name and the
// product's ID.
bool ItemAreaEditor::IsTemplateValidForItem(int index) const {
    if (currentProdId < 0) return false;
    const OstrelProductDescriptor& product = productsDB[currentProdId];
    const std::string& id = templatesDB[index].ProductIDTemplateID;
    return engine::Contains(id, engine::MemberName(product.SportID)) && engine::Contains(id, product.ProductID);
}

void ItemAreaEditor::BrowseProducts(int step) {
    wantedProdIt = NextPassing(wantedProdIt, step, productsDB.size(), [this](int i) { return IsProductSportOk(i); });
    SelectProduct(wantedProdIt);
}

void ItemAreaEditor::BrowseTemplates(int step) {
    currentTemplateId =
        NextPassing(currentTemplateId, step, templatesDB.size(), [this](int i) { return IsTemplateValidForItem(i); });
    SelectTemplate(currentTemplateId);
}

void ItemAreaEditor::SelectProduct(int index) {
    // Also covers an empty table, for which Init still asks for product 0.
    if (index >= std::ssize(productsDB)) return;
    const OstrelProductDescriptor& product = productsDB[index];
    lblProduct->SetText(engine::Format("[{0}] {1} {2} - {3}  ({4})", index, engine::MemberName(product.SportID),
                                       engine::MemberName(product.TypeID), product.ProductID,
                                       engine::MemberName(product.Gender)));
}

void ItemAreaEditor::SelectTemplate(int index) {
    if (index < std::ssize(templatesDB))
        lblTemplate->SetText(engine::Format("[{0}] {1}", index, templatesDB[index].ProductIDTemplateID));
}

// --- loading

void ItemAreaEditor::ShowLoading(bool isLoading) {
    btnEdit->SetText(isLoading ? "Loading..." : "Edit");
    btnEdit->SetInteractable(!isLoading);
}

void ItemAreaEditor::EditProduct() {
    // The product already on the stage is not loaded again, which would throw away the changes to
    // its areas.
    if (wantedProdIt == currentProdId || productsDB.empty()) return;
    ShowLoading(true);
    if (currentItem) currentItem->Destroy();
    // Stays -1 if the load fails, so the same product can be tried again.
    currentProdId = -1;
    m_editor->ResetItemFromScratch(true);

    AssetBundleManager& bundles = *AssetBundleManager::Self();
    const OstrelProductDescriptor& product = productsDB[wantedProdIt];
    const std::string url = bundles.Get3DProductAssetBundleURLByDescriptor(product);
    // The index is captured by value, because the user can browse on during the load and
    // wantedProdIt may then mean another product.
    const auto show = engine::Guard(this, [this, index = wantedProdIt](const ModelPtr& model) {
        ShowLoading(false);
        model ? InstantiateShirt_Completed(*model, index)
              : engine::LogError("Failed to load " + productsDB[index].ProductID);
    });
    // Runs for a model and for a failure alike: first the result is shown, then the use of the
    // bundle is ended for this URL, which is copied because the answer may come after EditProduct
    // has returned.
    const auto answer = [show, url](const ModelPtr& model) {
        show(model);
        BundleUse::EndFailed(url);
    };
    CatalogProduct named;  // bundles know a model by its product's id; the table's rows ask by name
    named.productID = product.ProductID;
    named.productName = product.Name;
    named.sportID = product.SportID;
    // The failure callback sends a null model down the same path, so the button is released and
    // the error logged there too.
    bundles.GetCustomPrefab(named, answer, [answer] { answer(nullptr); });
}

void ItemAreaEditor::InstantiateShirt_Completed(const engine::Model& model, int index) {
    currentProdId = index;
    const OstrelProductDescriptor& product = productsDB[index];
    currentItem = engine::AddModel(*m_stage, product.ProductID, model);
    DressModel(*currentItem);
    // Brings the middle of the model to the camera's height: with the camera at 0 and the middle
    // at 1.2, the model goes to -1.2.
    currentItem->GetTransform().position.y = magliaCam->camera.position.y - model.GetBounds().Middle().y;

    const std::string pictures =
        product.TypeID == OstrelType::SHORTS ? "builtin/pictures/filler_shorts_" : "builtin/pictures/filler_shirt_";
    m_editor->InitializeItem(*currentItem, product.TypeID,
                             AreasOfProduct(product.ProductID, DatabaseDictionariesHelper::AreasDictionary().Rows()),
                             ShippedTexture(pictures + "front.png"), ShippedTexture(pictures + "back.png"), true,
                             nullptr);
    m_editor->ResetLogoPlanePositionAndScale(true, true);
    for (ProjectedArea& area : m_editor->Item()->areas) {
        // The first area of 0 by 0 ends the loop, so the areas behind it get no grid here either.
        if (area.rect.width == 0 && area.rect.height == 0) break;
        RegenAreaTexture(area);
    }
    m_editor->dirtyLogos = 2;
}

// Gives the area a grid in its own proportions as if it were a placed logo, so that its position
// and size can be judged on the model. The picture is set first, because the snapshot and the
// plane are made from logoTexOriginal.
void ItemAreaEditor::RegenAreaTexture(ProjectedArea& area) {
    area.SetPicture(GridPicture(area.Aspect(), gridFillColor, gridLineColor));
    area.snapshot = {
        engine::MakeShared<engine::Texture>(area.logoTexOriginal->Full(), engine::TextureOptions{.mipmaps = true})};
    area.pose = {.scale = {WindowSize(area.Aspect()), 1}};
    area.hasLogoGenerated = area.isLogoPositioned = area.isLogoModified = true;
    area.hasTextGenerated = false;
    // The plane of a selected area is what it shows: there it keeps its size.
    m_editor->UpdateLogoPlaneSizeToTexture(area, area.logoTexOriginal, Enums::PatchTypeEnum::logo,
                                           !m_editor->Selected());
}

// --- the selected area

void ItemAreaEditor::MoveArea(float x, float y) {
    // Only the position changes, so the grid still fits and is not drawn again.
    if (ProjectedArea* area = m_editor->Selected())
        m_editor->UpdateAreaRect(*area, {area->rect.x + x, area->rect.y + y, area->rect.width, area->rect.height});
}

void ItemAreaEditor::ResizeArea(float x, float y) {
    ProjectedArea* area = m_editor->Selected();
    if (!area) return;
    const engine::Box grown{area->rect.x, area->rect.y, area->rect.width + x, area->rect.height + y};
    // Refused before anything is changed, so shrinking stops at the last rectangle that is not
    // empty.
    if (grown.IsEmpty()) return;
    m_editor->UpdateAreaRect(*area, grown);
    // The proportions may have changed, and the old grid would appear stretched; it is redrawn
    // after the update so that it fits the new rectangle.
    RegenAreaTexture(*area);
}

void ItemAreaEditor::GetAreasProjectorsData() {
    // Without an item the columns are empty, which clears the three fields instead of leaving
    // values of an earlier product.
    const AreaColumns columns = m_editor->Item() ? ColumnsOf(m_editor->Item()->areas) : AreaColumns();
    areasInputField->SetText(columns.areas);
    projsInputField->SetText(columns.projectors);
    areaNamesInputField->SetText(columns.names);
}

}  // namespace ostrel
