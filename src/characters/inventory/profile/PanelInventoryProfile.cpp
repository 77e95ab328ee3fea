/*
 * Fills the profile with the player's name and avatar, the commanders, and the other characters
 * found so far. Show does all three, and UpdatePlayer also follows an event of the UI. Commander
 * items are made once and afterwards only updated, whereas the others are gathered anew each time.
 * A press on either kind opens the popup with that character's portraits.
 */
#include "characters/inventory/profile/PanelInventoryProfile.h"

#include <algorithm>

#include "accounts/UserManager.h"
#include "backend/AssetBundleManager.h"
#include "characters/CharacterManager.h"
#include "characters/CharacterPictures.h"
#include "economy/player/PlayerManager.h"
#include "hidden_object/meta/CommanderManager.h"
#include "menus/UIManager.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(PanelInventoryProfile)

static constexpr int VoiceID = 1164;  // speaks in stories, but is nobody to meet

void PanelInventoryProfile::Awake() {
    // Has to be ready before Show, which counts the pool's active items.
    _poolCommanderItem.Init("ButtonCommanderItem", commanderPrefab, commanderContainer);
    G::UI()->OnUpdatePanelStatusPlayer += {this, &PanelInventoryProfile::UpdatePlayer};
    if (G::Player().NFTActive()) MakeRoomForWallet();
}

void PanelInventoryProfile::MakeRoomForWallet() {
    wallet->SetActive(true);
    // Works from the present height, so it may run only once; Awake sees to that. With heights of
    // 600 and 200 the view shrinks to 600 - 200 - 12 = 388, and a second call would take off
    // another 212.
    characters->SetHeight(characters->Size().y - wallet->Size().y - 12);
}

void PanelInventoryProfile::OnDisable() {
    avatarPanel->Reset();
}

void PanelInventoryProfile::Show() {
    UpdatePlayer();
    InitCommanders();
    InitNPC();
}

void PanelInventoryProfile::UpdatePlayer() {
    TableLocalizationManager::SetPlainText(playerNameText, G::User().Save().DisplayName);
    const CharExpression* avatar = G::Player().Avatar();
    if (avatar) {
        ShowPortrait(playerImage, avatar);
        ShowCircle(playerTypeImage, avatar->Character());
    } else {
        playerImage->sprite = G::AssetBundle()->GetSprite("avatar_placeholder");
    }
}

// ---- Commanders

void PanelInventoryProfile::InitCommanders() {
    // Active items mean that the list was built before, so only their status is refreshed and
    // nobody appears twice.
    if (_poolCommanderItem.CountActiveObject() > 0) return UpdateCommanders();
    std::vector<CommanderData*> commanders;
    for (const auto& commander : G::CommanderManager().GetAllCommander())
        commanders.push_back(commander.get());
    // Stable, so commanders of the same chapter keep the manager's order: chapters 3, 0, 3 become
    // 0, 3, 3 with the two 3s as they were.
    std::ranges::stable_sort(commanders, {}, &CommanderData::UnlockAtChapterID);
    for (CommanderData* commander : commanders) {
        Character* character = G::Character().GetCharacter(commander->ID());
        // Checked before an item is taken from the pool, which would otherwise stay there
        // unfilled.
        if (!character) continue;
        ChooseAvatarItem* item = _poolCommanderItem.GetNewObject();
        item->object->SetActive(true);
        item->InitCommander(this, *commander, *character);
    }
}

void PanelInventoryProfile::UpdateCommanders() {
    _poolCommanderItem.Iterate([](ChooseAvatarItem& item) { item.UpdateCommanderStatus(); }, true);
}

// ---- Everybody else

static bool IsToBeMet(const Character& character) {
    // Commanders are left out because they have a list of their own on this page. Somebody without
    // a first name isn't listed either.
    return !character.FirstName().empty() && character.IsFound() && character.ID() != VoiceID &&
           !G::CommanderManager().GetCommander(character.ID());
}

void PanelInventoryProfile::InitNPC() {
    std::vector<Character*> met;
    for (const auto& character : G::Character().Characters)
        if (IsToBeMet(*character)) met.push_back(character.get());
    // The same order as on the page of collected characters.
    CharacterComparer().Sort(met);
    npcContainer->ShowAll(avatarPrefab, met, [this](ChooseAvatarItem& item, Character& character) {
        item.InitChar(this, character);
    });
    noneYetGO->SetActive(met.empty());
}

// ---- Their portraits

void PanelInventoryProfile::OnClickAvatar(const ChooseAvatarItem& item) {
    // The item calls this only when it has a character, so the pointer isn't null here.
    avatarPanel->Show(*item.GetCharacter(), item.isCommander);
}
