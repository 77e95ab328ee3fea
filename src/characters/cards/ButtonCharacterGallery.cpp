/*
 * Shows one character as a card and tells listeners when it is pressed. Init stores the character
 * and draws the card through UpdateUI; a press clears the mark for new characters, raises both
 * events and is tracked. ShowCards fills a whole grid this way and makes a press open the
 * character's card.
 */
#include "characters/cards/ButtonCharacterGallery.h"

#include "accounts/TrackingManager.h"
#include "characters/CharacterManager.h"
#include "characters/CharacterPictures.h"
#include "menus/popups/UIPopupManager.h"
#include "ui/localization/TableLocalizationManager.h"
#include "ui/widgets/VirtualizedGrid.h"

REGISTER_CLASS(ButtonCharacterGallery)

void ButtonCharacterGallery::Awake() {
    Super::Awake();
    button->OnClick += {this, &ButtonCharacterGallery::UI_Pressed};
}

void ButtonCharacterGallery::Init(Character& character, bool isShowNewNotification) {
    object->SetActive(true);
    _character = &character;
    isActive = true;
    _isShowNewNotification = isShowNewNotification;
    UpdateUI();
}

void ButtonCharacterGallery::UpdateUI() {
    // UpdateUI can be called without Init, and then there is nobody to draw.
    if (!_character) return CDebug::LogError("Character not set!");
    TableLocalizationManager::SetPlainText(textName, _character->Name());
    ShowCircle(imageCharacterCircle, _character);
    ShowNewSign();
    ShowOwnPortrait();
}

void ButtonCharacterGallery::ShowOwnPortrait() {
    const CharExpression* portrait = _character->Expression();
    ShowPortrait(imageCharacter, portrait, panelLoading);
    if (portrait) return;
    CDebug::LogError("Character Expression Null!");
    // Without a portrait the loading sign is switched on last, so it shows whatever ShowPortrait
    // did with it.
    panelLoading->SetActive(true);
}

void ButtonCharacterGallery::SetCharacterImage(std::shared_ptr<Sprite> sprite) {
    imageCharacter->sprite = std::move(sprite);
    imageCharacter->SetAlpha(1);
}

void ButtonCharacterGallery::ShowNewSign() {
    imageIsNew->object->SetActive(_isShowNewNotification && _character->IsNew());
}

void ButtonCharacterGallery::SetNotNew() {
    // A card that does not show the mark leaves the character's saved state untouched.
    if (!_isShowNewNotification) return;
    _character->Save().IsNew = false;
    ShowNewSign();
}

void ButtonCharacterGallery::UI_Pressed() {
    if (!isActive || !_character) return;
    SetNotNew();
    // Read before the events, so tracking names the pressed character even if a listener fills
    // this card with another.
    int id = _character->ID();
    OnCharacterPressed(id);
    OnCharacterDialoguePressed(indexDialogue);
    G::Tracking()->DoTrack("UICharacterSelect", {{"CharacterId", id}});
}

// ---- All of them

static void OpenCard(int characterID) {
    G::Popup()->ShowCharacterCard(G::Character().GetCharacter(characterID));
}

void ShowCards(VirtualizedGrid* grid, const Ref<ButtonCharacterGallery>& prefab,
               const std::vector<Character*>& characters) {
    grid->ShowAll(prefab, characters, [](ButtonCharacterGallery& card, Character& character) {
        card.Init(character, true);
        // A card may be filled more than once. Without this check OpenCard would be added each
        // time, and one press would open the card repeatedly.
        if (!card.OnCharacterPressed.HasSubscribers()) card.OnCharacterPressed += OpenCard;
    });
}
