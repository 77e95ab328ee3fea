/*
 * Lists the portraits whose saved row is marked as used, followed by one tile that leads to the
 * gallery. Load gathers them and tells the grid how many tiles to show, and the grid asks for each
 * tile by its place. UpdateUI and ShowAppearance both go through Load, which sets the grid up the
 * first time.
 */
#include "characters/inventory/avatars/PanelInventoryAvatar.h"

#include <set>

#include "characters/CharacterManager.h"
#include "core/records/save/UserData.h"
#include "economy/player/PlayerManager.h"
#include "menus/status/UIStatus.h"
#include "saves/DataManager.h"

REGISTER_CLASS(PanelInventoryAvatar)

// Who changes the avatar may want another name as well.
void PanelInventoryAvatar::OnEnable() {
    if (UIStatus* status = G::StatusBar()) status->ShowHideEditButton(true);
}

void PanelInventoryAvatar::OnDisable() {
    if (UIStatus* status = G::StatusBar()) status->ShowHideEditButton(false);
}

void PanelInventoryAvatar::UpdateUI() {
    // Without an avatar the grid is not loaded here; until a first Load, the notification shows in
    // its place.
    if (G::Player().Avatar()) Load();
    buttonMoods->SetActive(G::Player().Avatar());
    textNotification->object->SetActive(!isSetUp);
}

// From the rows that the save has: asking each portrait would add thousands more.
static std::set<std::string> FindSaved(bool ExpressionSave::*flag) {
    std::set<std::string> ids;
    for (const auto& row : G::Data().UserData->Expressions)
        if ((*row).*flag) ids.insert(row->Id);
    return ids;
}

void PanelInventoryAvatar::Load() {
    // It is filled before it shows.
    if (!std::exchange(isSetUp, true))
        avatarContainer->SetUp<AvatarItem>(prefabAvatarItem, [this](AvatarItem& tile, int place) {
            // Reads the list when a tile is filled, so one setup serves later loads too. With
            // three portraits, places 0 to 2 get one each and place 3 gets null, the way to the
            // gallery.
            tile.Init(*this, place < int(used.size()) ? used[size_t(place)] : nullptr);
        });
    refreshNotifBadge();
    used = G::Character().GetExpressions(0, 0);
    // The saved IDs are collected once, in the capture, and not again for each portrait.
    std::erase_if(used, [ids = FindSaved(&ExpressionSave::Used)](const CharExpression* portrait) {
        return !ids.contains(portrait->ID());
    });
    avatarContainer->Show(int(used.size()) + 1);  // the last one leads to the gallery
}

void PanelInventoryAvatar::ShowAppearance(const Character& character) {
    Load();
    // Finds the character's first portrait. If there is none, the place equals the size of the
    // list, which is that of the gallery tile.
    auto place = std::ranges::find(used, character.ID(), &CharExpression::CharID);
    avatarContainer->ScrollTo(int(place - used.begin()));
}

void PanelInventoryAvatar::refreshNotifBadge() {
    _notifBadge->SetValue(int(FindSaved(&ExpressionSave::IsNew).size()));
}

void PanelInventoryAvatar::RefreshSelectedStatus() {
    refreshNotifBadge();
    avatarContainer->Refresh();
}
