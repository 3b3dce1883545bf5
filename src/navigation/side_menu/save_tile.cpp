#include "navigation/side_menu/save_tile.h"

#include "engine/ui/theme.h"
#include "foundation/text_catalog.h"
#include "savedata/base/revision_data.h"

namespace ostrel {

void SaveTile::SetSelected(bool selected) {
    if (selected == IsSelected) return;
    IsSelected = selected;
    btn->SetStyle(selected ? "tile chosen" : "tile");
}

void SaveTile::SetInteractable(bool interactable) {
    IsInteractable = interactable;
    btn->Interactable(interactable);
}

void SaveTile::SetIsEditing(bool editing) {
    isEditingSymbol->SetActive(editing);
    MakeRoomForBadges();
}

void SaveTile::MakeRoomForBadges() {
    constexpr float kTop = 12, kBelowBadge = 32, kSize = 124, kSizeBelowBadge = 104;
    const bool hasBadge =
        isEditingSymbol->IsActive() || notice->GetObject().IsActive() || revisionIcon->GetObject().IsActive();
    pictures->GetRect().SetPosition({0, hasBadge ? -kBelowBadge : -kTop});
    pictures->GetRect().SetScale(glm::vec2(hasBadge ? kSizeBelowBadge / kSize : 1));
}

void SaveTile::ShowNotice(Notice which) {
    struct Look {
        const char *kind, *icon, *text;
    };
    static constexpr Look kLooks[] = {{"quiet", "", ""},
                                      {"quiet", "image", "TILE_NO_PICTURES"},
                                      {"accent", "refresh", "TILE_UPDATE"},
                                      {"warn", "alert", "TILE_OUTDATED"},
                                      {"bad", "alert", "TILE_INCOMPATIBLE"}};
    const Look& look = kLooks[static_cast<int>(which)];
    notice->GetObject().SetActive(which != Notice::None);
    MakeRoomForBadges();
    if (which == Notice::None) return;
    notice->SetKind(look.kind);
    notice->SetIcon(look.icon);
    notice->SetText(TextOf(look.text));
}

void SaveTile::ShowAwaited(const std::string& pictureName) {
    awaited->GetObject().SetActive(true);
    awaited->Show(pictureName);
    picture->Show(pictureName);
    Picture()->SetFillAmount(0, engine::Image::Sweep::Horizontal);
    secondPicture->SetActive(false);
}

void SaveTile::ShowRevision(const RevisionData* revision) {
    revisionIcon->GetObject().SetActive(revision != nullptr);
    MakeRoomForBadges();
    if (revision) revisionIcon->SetText(std::to_string(revision->RevisionNumber));
}

void SaveTile::Appear() {
    engine::Rect& rect = GetRect();
    const auto grow = [&rect](float size) { rect.SetScale(glm::vec2(size)); };
    grow(0);
    const float seconds = engine::Theme::Self().GetNumber("seconds.enter");
    GetWorld().GetTweens().Play(engine::Tween(seconds, grow).SetEase(engine::Ease::BackOut).Of(this).On(&rect));
}

}  // namespace ostrel
