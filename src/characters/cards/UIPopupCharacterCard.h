#pragma once

#include "characters/cards/CharacterCard.h"
#include "platform/ui/Toggle.h"
#include "ui/widgets/ButtonExtension.h"

// Who somebody is, and what players think of them. Players say here whether they like the character.
class UIPopupCharacterCard : public CharacterCard {
public:
    CLASS(UIPopupCharacterCard, CharacterCard)
    FIELDS(containerStar, imageAvatarCircle, textTitle, textButtonRate, buttonRate, buttonFontUp,
           buttonFontDown, buttonShare, buttonRateStars, toggleLike, toggleDislike)
    static void DescribeMethods(MethodList& list);

    using CharacterCard::Show;
    void Show(Character* character);
    void UpdateRate(double value);  // 3.5 fills three stars and a half
    void ButtonPressedStar(int stars);
    void ButtonPressedRate();
    void ButtonPressedFontSize(bool isUp);

    Ref<SceneObject> containerStar;  // holds a picture for each star
    Ref<Image> imageAvatarCircle;
    Ref<Text> textTitle, textButtonRate;
    Ref<ButtonExtension> buttonRate;
    Ref<Button> buttonFontUp, buttonFontDown, buttonShare;
    std::vector<Ref<Button>> buttonRateStars;
    Ref<Toggle> toggleLike, toggleDislike;

protected:
    void Awake() override;
    void Fill(Character& character) override;
    void OnRateUpdated(const CharacterRate& summary) override;
    void LogRate(const char* outcome) const override;

private:
    void TogglePressedLike(bool isOn);
    void TogglePressedDislike(bool isOn);
    void Choose(int rateID);
    void ButtonSubmitDelayTimerTick(float secondsLeft);
    void ClickShare();
    void Track(const char* event);

    int currentCharRate = 0;      // the stars pressed last
    int _rateID = 0;              // the choice: 1 like, -1 dislike
    double _rateValue = 0;        // as it is sent
    bool isChoiceUnsent = false;  // the server does not know it yet
};
