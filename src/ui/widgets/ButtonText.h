#pragma once

#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

// A button with a label. Panels tell their buttons apart by ID.
class ButtonText : public Component {
public:
    CLASS(ButtonText, Component)
    FIELDS(ID, text, button)
    OPTIONAL(text, button)  // the first ones below it when left out

    virtual void Init();
    void SetText(std::string value);
    virtual void Show() { object->SetActive(true); }
    virtual void Hide() { object->SetActive(false); }
    void AddClickListener(Action callback);          // from then on presses are reported
    void SetHandler(Callback<ButtonText*> handler);  // the only one, for buttons used again and again

    Event<ButtonText*> OnEventButtonPressed;  // after the callback

    int ID = 0;
    Ref<Text> text;
    Ref<Button> button;

protected:
    void Awake() override { Init(); }
};
