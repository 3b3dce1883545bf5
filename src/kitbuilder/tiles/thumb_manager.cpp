#include "kitbuilder/tiles/thumb_manager.h"

#include "accounts/users/ostrel_user_manager.h"
#include "central/manager/gameplay_manager.h"
#include "engine/core/log.h"
#include "engine/gfx/codecs.h"
#include "kitbuilder/tiles/kit_builder_subkit_behaviour.h"
#include "kitbuilder/tiles/kitbuilder_kit_product_behaviour.h"

namespace ostrel {

void KitBuilderProductCustomThumbManager::LoadThumb(const SavedataKit& kit, const SavedataUniform& uniform,
                                                    Answer answer) {
    const std::string& file = uniform.ScreenshotFrontFileName;
    if (const Thumb thumb = GetThumb(uniform.ID); thumb || file.empty()) return answer(thumb);
    if (const auto loading = m_loading.find(uniform.ID); loading != m_loading.end())
        return loading->second->push_back(std::move(answer));
    GameplayManager& saves = *GameplayManager::Self();
    if (!saves.FileExists(kit, file)) {
        engine::Log("The picture " + file + " of " + uniform.SKU + " is missing");
        return answer({});
    }

    const auto waiting = m_loading[uniform.ID] = std::make_shared<Waiting>(1, std::move(answer));
    auto decode = [bytes = saves.ReadFile(kit, file).bytes, size = OstrelUserManager::Self()->KitBuilderThumbSize()] {
        auto picture = engine::DecodePicture(bytes);
        const bool isRight = picture && picture->Width() == size && picture->Height() == size;
        if (picture && size > 0 && !isRight) picture = engine::Resized(*picture, size, size);
        return picture;
    };
    m_background.Run(std::move(decode), [this, id = uniform.ID, isWanted = std::weak_ptr(waiting)](auto picture) {
        const auto answers = isWanted.lock();
        if (!answers) return;
        m_loading.erase(id);
        const engine::TextureOptions options{.mipmaps = true};
        if (picture) Thumbs_Dict[id] = engine::MakeShared<engine::Texture>(std::move(*picture), options);
        for (const Answer& each : *answers) each(GetThumb(id));
    });
}

KitBuilderProductCustomThumbManager::Thumb KitBuilderProductCustomThumbManager::GetThumb(
    const std::string& uniformID) const {
    const auto found = Thumbs_Dict.find(uniformID);
    return found == Thumbs_Dict.end() ? Thumb() : found->second;
}

void KitBuilderProductCustomThumbManager::AddThumb(const std::string& uniformID, Thumb thumb) {
    m_loading.erase(uniformID);  // that file is older
    Thumbs_Dict[uniformID] = std::move(thumb);
    RedrawTilesOf(uniformID);
}

void KitBuilderProductCustomThumbManager::ClearAll() {
    m_background.DropWaiting();
    Thumbs_Dict.clear();
    m_loading.clear();
    m_tiles.clear();
    UniformToUpdate.clear();
}

void KitBuilderProductCustomThumbManager::AddProductButton(KitbuilderKitProductBehaviour& tile) {
    std::erase_if(m_tiles, [&](const auto& known) { return !known || known == &tile; });
    m_tiles.emplace_back(&tile);
}

void KitBuilderProductCustomThumbManager::AddUniformToUpdate(const std::string& uniformID) {
    if (std::ranges::count(UniformToUpdate, uniformID) == 0) UniformToUpdate.push_back(uniformID);
}

void KitBuilderProductCustomThumbManager::UpdateEditedThumbs() {
    for (const std::string& id : UniformToUpdate)
        if (!RedrawTilesOf(id)) return;
    UniformToUpdate.clear();
}

void KitBuilderProductCustomThumbManager::UpdateAllThumbs() {
    for (const auto& tile : m_tiles)
        if (tile) tile->DisplayProductImage();
}

bool KitBuilderProductCustomThumbManager::RedrawTilesOf(const std::string& uniformID) {
    bool hasTiles = false;
    for (const auto& tile : m_tiles) {
        if (!tile || !tile->IsAddedToKit() || tile->item.uniform->ID != uniformID) continue;
        tile->DisplayProductImage();
        hasTiles = true;
    }
    return hasTiles;
}

}  // namespace ostrel
