#pragma once

#include "menus/popups/PopupData.h"
#include "menus/popups/UIPopup.h"
#include "platform/ui/ScrollView.h"
#include "platform/ui/Text.h"
#include "ui/widgets/ButtonText.h"

// The one popup for all notices, with one button, and questions, with two. See PopupData. Each stays until it
// is answered, also above the loading overlay; the next one waits.
class UIPopupConfirmation : public UIPopup {
public:
    CLASS(UIPopupConfirmation, UIPopup)
    FIELDS(canvas, buttonOK, buttonCancel, textTitle, listDescription, textDescription)
    OPTIONAL(buttonCancel)
    static void DescribeMethods(MethodList& list);

    using UIPopup::Show;
    void Show(PopupData pData);
    void Hide() override;
    void HideFinish() override;
    void OnBackKey() override;                        // as its PopupData says
    const PopupData& Data() const { return _pData; }  // an empty one when it is not shown

    Ref<Canvas> canvas;  // its own
    Ref<ButtonText> buttonOK;
    Ref<ButtonText> buttonCancel;
    Ref<Text> textTitle;
    Ref<ScrollView> listDescription;
    Ref<Text> textDescription;

protected:
    void Start() override;
    void Update() override;

private:
    void FillTexts();
    void OnEventButtonPressed(ButtonText* button);
    void Answer(Action& callback);

    PopupData _pData;
    Action _callback;
    Action _onCancel;
    bool isAnswered = false;
};
