/*
 * Fills and opens the popup about one character, and keeps its ratings and avatar button up to
 * date. Show stores the character in _characterData, draws what is known at once and then asks for
 * the ratings, which come back through ShowRates. A new rating, announced by the character
 * manager, leads to the same request. Derived cards add their own content through Fill,
 * OnRateUpdated and LogRate.
 */
#include "characters/cards/CharacterCard.h"

#include "backend/records/RateRequests.h"
#include "characters/AvatarSelection.h"
#include "characters/CharacterManager.h"
#include "characters/CharacterPictures.h"
#include "core/util/GameUtil.h"
#include "economy/player/PlayerManager.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialType.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(CharacterCard)

void CharacterCard::Awake() {
    Super::Awake();
    buttonClose->OnClick += {this, &CharacterCard::Hide};
    buttonSetAvatar->OnClick += {this, &CharacterCard::ButtonPressedSetAvatar};
    G::Character().OnRate += {this, &CharacterCard::OnRate};
}

void CharacterCard::Show(Character* character) {
    if (!character) return;
    // Leaves before _characterData is set, so a refused character does not replace the one on the
    // card.
    if (!character->Expression())
        return CDebug::LogError("character expression is null, need to input the expression data : ",
                                character->Name());
    // Must come before the calls below, because ShowAvatarButton and ShowRates both read it.
    _characterData = character;
    textDescription->SetText(character->Description());
    TableLocalizationManager::SetPlainText(textName, character->FirstName());
    ShowPortrait(imageAvatar, character->Expression(), loadingSG);
    ShowAvatarButton();
    Fill(*character);
    // What was known of them last time, until the server responds.
    ShowRates(character->CharacterRate ? *character->CharacterRate : CharacterRate{character->ID()});

    // Opened only after the texts and the button are set, so the previous character's details are
    // not seen.
    UIPopup::Show();
    FetchRatings();
    CDebug::Log("Rate : ", *character);
    G::Popup()->ShowTutorial(TutorialType::TutorialDialogue_PostCharacterCard);
}

// ---- What players think

void CharacterCard::FetchRatings() {
    G::Character().FetchRateList(*_characterData, {this, &CharacterCard::ShowRates});
}

// Ignores stale responses, for whoever was shown before.
void CharacterCard::ShowRates(CharacterRate summary) {
    if (_characterData && summary.CharacterId == _characterData->ID()) OnRateUpdated(summary);
}

void CharacterCard::OnRateUpdated(const CharacterRate& summary) {
    const std::vector<CharacterUserRate>& rates = summary.CharacterUserRateList;
    // A rating above 2 is a like and the rest are dislikes: 1, 2, 3 and 5 give two of each. An
    // empty list gives 0 and 0.
    auto likes = std::ranges::count_if(rates, [](const CharacterUserRate& rate) { return rate.Rate > 2; });
    textLikes->SetText(GameUtil::FormatNotation(double(likes), 3, 1));
    textDislikes->SetText(GameUtil::FormatNotation(double(rates.size()) - double(likes), 3, 1));
}

void CharacterCard::OnRate(Character& rated, double, bool success) {
    // The manager reports ratings of other characters as well, which do not concern this card.
    if (&rated != _characterData.Get()) return;
    LogRate(success ? " SUCCESS!" : " failed");
    // Fetched after a failure too, so the counts come from the server and not from what the player
    // tried to set.
    FetchRatings();
}

void CharacterCard::LogRate(const char* outcome) const {
    CDebug::Log("set rate ", _characterData->Name(), outcome);
}

// ---- The character as the player's avatar

void CharacterCard::ShowAvatarButton() {
    bool isHome = G::UI()->currentStateMenu == StateMenu::home;
    textButtonSetAvatar->SetText(isHome ? "UIPopupCharacterCard_SetAvatar_Main"
                                        : "UIPopupCharacterCard_SetAvatar_CharAward");
    const CharExpression* avatar = G::Player().Avatar();
    // Compares characters, not portraits: the button is hidden even if the avatar is a different
    // portrait of the same character.
    buttonSetAvatar->object->SetActive(!avatar || avatar->CharID() != _characterData->ID());
}

// The one on the card, or else the last one.
static CharExpression* FindFreePortrait(const Character& character) {
    CharExpression* shown = character.Expression();
    if (shown && shown->Price() == 0) return shown;
    CharExpression* last = nullptr;
    // The loop does not stop at the first match: with prices 0, 5 and 0 it returns the third
    // portrait. If none is free the result is null.
    for (CharExpression* portrait : G::Character().GetExpressions(character.ID(), 0))
        if (portrait->Price() == 0) last = portrait;
    return last;
}

void CharacterCard::ButtonPressedSetAvatar() {
    if (!AcceptsInput()) return;
    // At home the button only leads to the gallery and sets no avatar, which is why
    // ShowAvatarButton gives it another text there.
    if (G::UI()->currentStateMenu == StateMenu::home) {  // where all have their cards
        HideFinish();
        return G::UI()->ChangeState(StateMenu::characterGallery);
    }
    CharExpression* portrait = FindFreePortrait(*_characterData);
    if (!portrait) return;
    portrait->SetBought(true);  // it costs nothing
    // The banner and the hiding of the button wait until SelectAvatar calls back.
    SelectAvatar(*portrait, {this, &CharacterCard::OnAvatarSet});
}

void CharacterCard::OnAvatarSet() {
    G::Popup()->ShowNotificationBanner("String-UI-Popup", "UIPopupCharCustom_SuccessDesc");
    ShowAvatarButton();
}
