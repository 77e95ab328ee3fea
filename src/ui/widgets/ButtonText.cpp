/*
 * Wraps a button and its label, which are looked up below the object unless content has set them.
 * The setters look them up too, so they work before Awake. A click runs the callback first and
 * then OnEventButtonPressed.
 */
#include "ui/widgets/ButtonText.h"

REGISTER_CLASS(ButtonText)

void ButtonText::Init() {
    if (!button) button = object->GetComponentInChildren<Button>(Inactive::Include);
    if (!text) text = object->GetComponentInChildren<Text>(Inactive::Include);
}

// Its panel may ask before the button has ever been shown.
void ButtonText::SetText(std::string value) {
    if (!text) Init();
    text->SetText(std::move(value));
}

void ButtonText::AddClickListener(Action callback) {
    if (!button) Init();
    button->OnClick += {this, [this, callback] {
                            callback();
                            OnEventButtonPressed(this);
                        }};
}

void ButtonText::SetHandler(Callback<ButtonText*> handler) {
    if (!button) Init();
    // A reused button would otherwise still report to its former handlers.
    button->OnClick.Clear();
    OnEventButtonPressed.Clear();
    AddClickListener({});
    OnEventButtonPressed += handler;
}
