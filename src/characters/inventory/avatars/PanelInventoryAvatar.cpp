#include "characters/inventory/avatars/PanelInventoryAvatar.h"

#include "characters/CharacterManager.h"
#include "ui/menus/status/UIStatus.h"

REGISTER_CLASS(PanelInventoryAvatar)

// Who changes the face may want another name as well.
void PanelInventoryAvatar::OnEnable() {
    UIStatus* status = G::StatusBar();
    if (!status) return;
    couldEditName = status->editNameButton->object->IsActiveSelf();
    status->ShowHideEditButton(true);
}

void PanelInventoryAvatar::OnDisable() {
    if (UIStatus* status = G::StatusBar()) status->ShowHideEditButton(couldEditName);
}

void PanelInventoryAvatar::UpdateUI() {
    Load();
    textNotification->object->SetActive(worn.empty());
}

void PanelInventoryAvatar::Load() {
    // It is filled before it shows.
    if (!std::exchange(isSetUp, true))
        avatarContainer->SetUp<AvatarItem>(prefabAvatarItem, [this](AvatarItem& tile, int place) {
            tile.Init(*this, place < int(worn.size()) ? worn[size_t(place)] : nullptr);
        });
    refreshNotifBadge();
    worn = G::Character().GetExpressions(0, 0);
    std::erase_if(worn, [](const CharExpression* portrait) { return !portrait->Used(); });
    avatarContainer->Show(int(worn.size()) + 1);  // the last one leads to the gallery
}

void PanelInventoryAvatar::ShowAppearance(const Character& character) {
    Load();
    auto place = std::ranges::find(worn, character.ID(), &CharExpression::CharID);
    avatarContainer->ScrollTo(int(place - worn.begin()));
}

void PanelInventoryAvatar::refreshNotifBadge() {
    _notifBadge->SetValue(
        int(std::ranges::count_if(G::Character().GetExpressions(0, 0), &CharExpression::IsNew)));
}

void PanelInventoryAvatar::RefreshSelectedStatus() {
    refreshNotifBadge();
    avatarContainer->Refresh();
}
