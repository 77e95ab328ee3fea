/*
 * Presents a character's card on which the player can choose like or dislike and send it, tap
 * stars, change the text size and share a screenshot. Fill starts the card neutral. A toggle then
 * goes through Choose, which records the choice and enables the rate button. ButtonPressedRate
 * turns that choice into a number and sends it, and OnRateUpdated turns a known number back into a
 * toggle. The flag isChoiceUnsent stands between the two, so that an incoming summary does not
 * overwrite what the player has just chosen.
 */
#include "characters/cards/UIPopupCharacterCard.h"

#include "accounts/ThirdPartyManager.h"
#include "accounts/TrackingManager.h"
#include "backend/records/RateRequests.h"
#include "characters/CharacterManager.h"
#include "characters/CharacterPictures.h"
#include "menus/UIManager.h"
#include "platform/text/Format.h"
#include "platform/ui/Layout.h"
#include "story/managers/ChapterManager.h"

REGISTER_CLASS(UIPopupCharacterCard)

static constexpr float MinFontSize = 33, MaxFontSize = 55, FontStep = 5;

void UIPopupCharacterCard::DescribeMethods(MethodList& list) {
    list.Add("Show", With<Character*>(&UIPopupCharacterCard::Show));
}

void UIPopupCharacterCard::Awake() {
    Super::Awake();
    buttonShare->OnClick += {this, &UIPopupCharacterCard::ClickShare};
    buttonFontDown->OnClick += {this, [this] { ButtonPressedFontSize(false); }};
    buttonFontUp->OnClick += {this, [this] { ButtonPressedFontSize(true); }};
    // Buttons count from 0 but stars from 1, so the first button reports 1. Each handler holds its
    // own copy of i.
    for (int i = 0; i < int(buttonRateStars.size()); ++i)
        buttonRateStars[size_t(i)]->OnClick += {this, [this, i] { ButtonPressedStar(i + 1); }};
    buttonRate->AddListener({this, &UIPopupCharacterCard::ButtonPressedRate}, 5_s);
    buttonRate->delayTimerTick += {this, &UIPopupCharacterCard::ButtonSubmitDelayTimerTick};
    toggleLike->OnValueChanged += {this, &UIPopupCharacterCard::TogglePressedLike};
    toggleDislike->OnValueChanged += {this, &UIPopupCharacterCard::TogglePressedDislike};
}

void UIPopupCharacterCard::Show(Character* character) {
    currentCharRate = 0;
    const Chapter* chapter = G::Chapter().CurrentChapter();
    // A null character is not tracked, but it still goes on to the base.
    if (character)
        G::Tracking()->DoTrack("UICharacterCardTapped",
                               {{"CharacterId", character->ID()},
                                {"ChapterId", chapter ? std::to_string(chapter->ID()) : "NULL"}});
    CharacterCard::Show(character);
}

void UIPopupCharacterCard::Fill(Character& character) {
    textTitle->SetText("UIPopupCharacterCard_Title");
    textButtonRate->SetText("UIPopupCharacterCard_ButtonRate");
    ShowCircle(imageAvatarCircle, &character);
    UpdateRate(0);
    toggleLike->SetOnSilently(false);
    toggleDislike->SetOnSilently(false);
    // Choose marks the choice as unsent, so the flag is cleared after it. In the other order
    // OnRateUpdated would ignore the player's rate on a freshly filled card.
    Choose(0);
    isChoiceUnsent = false;
}

// ---- Like and dislike. Switching the other one off runs its handler first.

void UIPopupCharacterCard::TogglePressedLike(bool isOn) {
    // Going from dislike to like takes _rateID from -1 to 0, in the other toggle's handler, and
    // then to 1. Choose has to come last: it would replace the -1 that this check looks for, and
    // nothing here would switch dislike off.
    if (_rateID == -1) toggleDislike->SetOn(false);
    Choose(isOn ? 1 : 0);
}

void UIPopupCharacterCard::TogglePressedDislike(bool isOn) {
    if (_rateID == 1) toggleLike->SetOn(false);
    Choose(isOn ? -1 : 0);
}

void UIPopupCharacterCard::Choose(int rateID) {
    _rateID = rateID;
    // Taking a choice back counts too: with 0 the flag is still set, so a late summary does not
    // switch the toggle on again.
    isChoiceUnsent = true;
    buttonRate->interactable = rateID != 0;
}

void UIPopupCharacterCard::ButtonPressedRate() {
    if (G::UI()->IsBlocked() || _rateID == 0) return;
    // A like goes out as 5 and a dislike as 1, on either side of the 2 at which OnRateUpdated
    // divides them.
    _rateValue = _rateID == 1 ? 5 : 1;
    // Cleared before Rate, so that a summary arriving as early as during that call is accepted.
    isChoiceUnsent = false;
    LogRate("");
    G::Character().Rate(_characterData, _rateValue);
    Track("UICharacterRateCompleted");
}

void UIPopupCharacterCard::LogRate(const char* outcome) const {
    CDebug::Log("set rate ", _characterData->Name(), " value ", currentCharRate, outcome);
}

void UIPopupCharacterCard::ButtonSubmitDelayTimerTick(float secondsLeft) {
    textButtonRate->SetText(secondsLeft > 0 ? FormatNumber(secondsLeft, "n1") + "s"
                                            : "UIPopupChapterRate_SubmitButton");
}

void UIPopupCharacterCard::OnRateUpdated(const CharacterRate& summary) {
    Super::OnRateUpdated(summary);
    if (isChoiceUnsent || summary.UserRate <= 0) return;  // the player is quicker
    // A 3 counts as a like and a 2 as a dislike. Switching the toggle on runs its handler and with
    // it Choose, which marks the choice as unsent; as this rate came in with the summary, the flag
    // is cleared again below.
    _rateValue = summary.UserRate;
    (_rateValue > 2 ? toggleLike : toggleDislike)->SetOn(true);
    isChoiceUnsent = false;
}

// ---- Stars

void UIPopupCharacterCard::UpdateRate(double value) {
    for (SceneObject* star : containerStar->Children()) {
        // Each star takes what is left of the value, cut to between 0 and 1. With 2.25 the first
        // two get 1, the third 0.25, and those after it 0, because the rest has gone negative.
        star->GetComponent<Image>()->fillAmount = float(std::clamp(value, 0.0, 1.0));
        value -= 1;
    }
}

// The stars are shown and remembered without touching _rateID, so they have no part in what
// ButtonPressedRate sends.
void UIPopupCharacterCard::ButtonPressedStar(int stars) {
    if (G::UI()->IsBlocked()) return;
    UpdateRate(stars);
    currentCharRate = stars;
    Track("UICharacterRateTapped");
}

// ---- Reading and showing it

void UIPopupCharacterCard::ButtonPressedFontSize(bool isUp) {
    if (G::UI()->IsBlocked()) return;
    float size = textDescription->fontSize;
    // A press in one direction always brings the button for the other one back.
    buttonFontUp->object->SetActive(!isUp || size < MaxFontSize);
    buttonFontDown->object->SetActive(isUp || size > MinFontSize);
    // The steps do not meet the upper limit exactly: from 33 they give 38, 43, 48 and 53, and the
    // next one, 58, is cut to 55.
    textDescription->fontSize = std::clamp(size + (isUp ? FontStep : -FontStep), MinFontSize, MaxFontSize);
    Layout::MarkDirty(textDescription->object);
}

void UIPopupCharacterCard::ClickShare() {
    if (!G::UI()->IsBlocked()) G::ThirdParty()->ShareSocial.ShareGameScreenshot("CharacterCard");
}

void UIPopupCharacterCard::Track(const char* event) {
    G::Tracking()->DoTrack(event, {{"CharacterId", _characterData->ID()}});
}
