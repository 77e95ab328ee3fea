#pragma once

#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

class InputField : public Selectable, public PointerClickHandler {
public:
    CLASS(InputField, Selectable)
    FIELDS(text, textWidget, placeholder, characterLimit, onValueChanged, onEndEdit)
    OPTIONAL(placeholder)

    const std::string& GetText() const { return text; }
    void SetText(std::string text);  // cut to the character limit
    void SetTextSilently(std::string text);
    void Activate();    // takes the keyboard, caret at the end
    void Deactivate();  // raises OnEndEdit when it was active; also done by Return and by a press elsewhere
    bool IsActive() const { return isActive; }

    Event<std::string> OnValueChanged;
    Event<std::string> OnEndEdit;
    std::string onValueChanged, onEndEdit;  // content's listeners
    Ref<Text> textWidget, placeholder;
    int characterLimit = 0;  // in UTF-16 units; 0: none

    void OnPointerClick(PointerEvent event) override;

protected:
    void Awake() override;
    void Update() override;
    void LateUpdate() override;
    void OnDisable() override;

private:
    void Type(std::string_view typed);
    void Erase(size_t from, size_t to);
    void MoveCaret();
    void ShowText();
    void ShowCaret();

    std::string text;
    bool isActive = false;
    size_t caret = 0;  // a byte of `text`, always between two characters
    double caretShownSince = 0;
    Ref<SceneObject> caretObject;
    Text::Margins margins;  // as authored; a long text is moved along within them
};
