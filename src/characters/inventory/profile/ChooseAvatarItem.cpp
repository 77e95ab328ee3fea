/*
 * Shows a commander or another character as a button on the profile. InitCommander and InitChar
 * share Init, but a commander's picture and availability come from the commander's data and
 * chapter, while others show their own expression. A press hands the item to the profile, which
 * reads the character and isCommander from it.
 */
#include "characters/inventory/profile/ChooseAvatarItem.h"

#include "characters/Character.h"
#include "characters/CharacterPictures.h"
#include "characters/inventory/profile/PanelInventoryProfile.h"
#include "hidden_object/meta/CommanderData.h"
#include "menus/UIManager.h"
#include "story/managers/ChapterManager.h"
#include "story/screens/FetchPicture.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(ChooseAvatarItem)

void ChooseAvatarItem::Awake() {
    avatarButton->OnClick += {this, &ChooseAvatarItem::OnClickAvatarButton};
}

void ChooseAvatarItem::Init(PanelInventoryProfile* profile, Character& character) {
    _panelInventoryProfile = profile;
    _character = &character;
    TableLocalizationManager::SetPlainText(charName, character.Name());
    ShowCircle(charTypeImage, &character);
}

void ChooseAvatarItem::InitCommander(PanelInventoryProfile* profile, const CommanderData& commander,
                                     Character& character) {
    Init(profile, character);
    isCommander = true;
    _commander = &commander;
    // Reads _commander, so it has to come after the line that sets it. The profile calls it again
    // on later visits.
    UpdateCommanderStatus();
}

void ChooseAvatarItem::InitChar(PanelInventoryProfile* profile, Character& character) {
    Init(profile, character);
    isCommander = false;
    ShowPortrait(charImage, character.Expression());
}

void ChooseAvatarItem::UpdateCharNFT(std::shared_ptr<Sprite> picture, const std::string& name) {
    charImage->sprite = std::move(picture);
    TableLocalizationManager::SetPlainText(charName, name);
    // Comes last, so that the item appears with its picture and name in place.
    object->SetActive(true);
}

void ChooseAvatarItem::UpdateCommanderStatus() {
    FetchPicture(charImage, _commander->ImageName());  // each level may bring another coat
    const Chapter* chapter = G::Chapter().GetChapter(_commander->UnlockAtChapterID());
    // No chapter found means available from the start.
    SetAvailable(!chapter || chapter->Completed());
}

void ChooseAvatarItem::SetAvailable(bool isAvailable) {
    avatarButton->interactable = isAvailable;
    charImage->material = charTypeImage->material = isAvailable ? nullptr : G::UI()->materialGrayScale;
}

void ChooseAvatarItem::OnClickAvatarButton() {
    // Both are null until Init has run, so an item that only got a picture and a name ignores
    // presses.
    if (_panelInventoryProfile && _character) _panelInventoryProfile->OnClickAvatar(*this);
}
