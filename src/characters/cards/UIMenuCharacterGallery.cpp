#include "characters/cards/UIMenuCharacterGallery.h"

#include "accounts/ThirdPartyManager.h"
#include "accounts/TrackingManager.h"
#include "story/screens/FetchPicture.h"
#include "ui/framework/UIManager.h"
#include "ui/popups/UIPopupManager.h"

REGISTER_CLASS(UIMenuCharacterGallery)

void UIMenuCharacterGallery::Awake() {
    textTitle->SetText("UIMenuCharacterGallery_TitlePage");
    if (int story = G::UI()->currentStoryID())
        FetchPicture(imageBackground, "bg_menu_inventory-" + std::to_string(story));
}

void UIMenuCharacterGallery::Start() {
    containerCharacterGallery->SetUp<ButtonCharacterGallery>(
        prefabButtonCharacterGallery,
        [this](ButtonCharacterGallery& card, int place) { FillCard(card, place); });
    FindCharacter("");
    shareBtn->OnClick += {this, &UIMenuCharacterGallery::ClickShareBtn};
    inputTextFind->OnValueChanged += {this, &UIMenuCharacterGallery::ChangedValueSearchBar};
}

// ---- The cards

void UIMenuCharacterGallery::FindCharacter(const std::string& partOfName) {
    std::vector<Character*> found = G::Character().FindByStory(partOfName);
    std::erase_if(found, [](const Character* character) { return !character->Unlocked(); });
    comparer.Sort(found);
    shown.assign(found.begin(), found.end());
    containerCharacterGallery->Show(int(shown.size()));

    textNotification->object->SetActive(shown.empty());
    textNotification->SetText(partOfName.empty() ? "UIMenuCharacterGallery_Notification_NewChar"
                                                 : "UIMenuCharacterGallery_Notification_NoResult");
}

void UIMenuCharacterGallery::FillCard(ButtonCharacterGallery& card, int place) {
    if (!shown[place]) return;
    if (!card.OnCharacterPressed.HasSubscribers())  // cards are used again
        card.OnCharacterPressed += {this, &UIMenuCharacterGallery::OnCharacterPressed};
    card.Init(*shown[place], true);
}

void UIMenuCharacterGallery::OnCharacterPressed(int id) {
    G::Popup()->ShowCharacterCard(G::Character().GetCharacter(id));
}

// ---- The other controls

void UIMenuCharacterGallery::ChangedValueSearchBar(std::string text) {
    FindCharacter(text);
    G::Tracking()->DoTrack("UICharacterSearch");
}

void UIMenuCharacterGallery::ClickShareBtn() {
    if (!G::UI()->IsBlocked()) G::ThirdParty()->ShareSocial.ShareGameScreenshot("CharGallery");
}
