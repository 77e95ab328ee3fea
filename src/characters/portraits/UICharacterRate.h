#pragma once

#include "menus/popups/UIPopup.h"
#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

class Character;

// Asks for one to five stars for somebody of the cast. Whoever opens it does something with them.
class UICharacterRate : public UIPopup {
public:
    CLASS(UICharacterRate, UIPopup)
    FIELDS(imageRatingAvatar, imageRatingAvatarCircle, textRatingName, buttonSubmit, arrayButtonStar)
    static void DescribeMethods(MethodList& list);

    using UIPopup::Show;
    void Show(Character* character);
    void UI_ButtonStarPressed(int star);  // from 0
    void UI_ButtonSubmitPressed();

    Event<int> OnRate;  // 1 to 5

    Ref<Image> imageRatingAvatar, imageRatingAvatarCircle;
    Ref<Text> textRatingName;
    Ref<Button> buttonSubmit;  // once there is something to submit
    std::vector<Ref<Button>> arrayButtonStar;

protected:
    void Awake() override;

private:
    void ShowStars(int count);

    int _rateValue = 0;
};
