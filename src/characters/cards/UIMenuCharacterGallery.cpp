/*
 * Shows the unlocked characters of the story as sorted cards and narrows them down by name. Start
 * draws the full list with an empty search, and later changes of the search field go through the
 * same FindCharacter.
 */
#include "characters/cards/UIMenuCharacterGallery.h"

#include "accounts/ThirdPartyManager.h"
#include "accounts/TrackingManager.h"
#include "characters/CharacterManager.h"
#include "menus/UIManager.h"
#include "story/screens/FetchPicture.h"

REGISTER_CLASS(UIMenuCharacterGallery)

void UIMenuCharacterGallery::Awake() {
    textTitle->SetText("UIMenuCharacterGallery_TitlePage");
    // Story 3 loads bg_menu_inventory-3; with 0 the background stays as the scene has it.
    if (int story = G::UI()->currentStoryID())
        FetchPicture(imageBackground, "bg_menu_inventory-" + std::to_string(story));
}

void UIMenuCharacterGallery::Start() {
    FindCharacter("");
    shareBtn->OnClick += {this, &UIMenuCharacterGallery::ClickShareBtn};
    inputTextFind->OnValueChanged += {this, &UIMenuCharacterGallery::ChangedValueSearchBar};
}

// ---- The cards

void UIMenuCharacterGallery::FindCharacter(const std::string& partOfName) {
    std::vector<Character*> found = G::Character().FindByStory(partOfName);
    // The vector is this method's own, so removing and sorting here does not touch the manager's
    // list.
    std::erase_if(found, [](const Character* character) { return !character->Unlocked(); });
    CharacterComparer().Sort(found);
    ShowCards(containerCharacterGallery, prefabButtonCharacterGallery, found);

    // Appears for a name without a match, and also when nobody is unlocked yet.
    textNotification->object->SetActive(found.empty());
}

void UIMenuCharacterGallery::ChangedValueSearchBar(std::string text) {
    FindCharacter(text);
    // Tracked per change of the text, not per finished search.
    G::Tracking()->DoTrack("UICharacterSearch");
}

void UIMenuCharacterGallery::ClickShareBtn() {
    if (!G::UI()->IsBlocked()) G::ThirdParty()->ShareSocial.ShareGameScreenshot("CharGallery");
}
