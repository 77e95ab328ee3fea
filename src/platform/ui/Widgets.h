#pragma once

#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"

// The widgets that hold a value. "Value changed" is raised when the value really changes, by the player or by
// code, and never otherwise; the silent setters raise nothing.

class ToggleGroup;

class Toggle : public Selectable, public PointerClickHandler {
public:
    CLASS(Toggle, Selectable)
    FIELDS(isOn, group, checkmark, onValueChanged)
    OPTIONAL(group, checkmark)

    bool IsOn() const { return isOn; }
    void SetOn(bool on);
    void SetOnSilently(bool on);

    Event<bool> OnValueChanged;
    std::string onValueChanged;  // content's listener, as Button::onClick
    Ref<ToggleGroup> group;
    Ref<Graphic> checkmark;      // shown while on

    void OnPointerClick(PointerEvent event) override;

protected:
    void OnEnable() override;

private:
    friend class ToggleGroup;
    bool isOn = false;
};

// Exactly one of its toggles is on. The one that was on hears of it before the new one.
class ToggleGroup : public Component {
public:
    CLASS(ToggleGroup, Component)
    std::vector<Toggle*> Toggles() const;
    Toggle* Active() const;
};

class Slider : public Selectable, public PointerDragHandler {
public:
    CLASS(Slider, Selectable)
    FIELDS(value, minimum, maximum, wholeNumbers, fill, handle, onValueChanged)
    OPTIONAL(fill, handle)

    float Value() const { return value; }
    void SetValue(float value);  // clamped to the range
    void SetValueSilently(float value);

    float minimum = 0, maximum = 1;
    bool wholeNumbers = false;
    Ref<SceneObject> fill, handle;
    Event<float> OnValueChanged;
    std::string onValueChanged;

    void OnPointerDown(PointerEvent event) override;
    void OnPointerDrag(PointerEvent event) override;

protected:
    void OnEnable() override;

private:
    float value = 0;
};

class InputField : public Selectable, public PointerClickHandler {
public:
    CLASS(InputField, Selectable)
    FIELDS(text, textWidget, placeholder, characterLimit, onEndEdit)
    OPTIONAL(placeholder)

    const std::string& GetText() const { return text; }
    void SetText(std::string text);
    void SetTextSilently(std::string text);
    void Activate();    // takes the keyboard, caret at the end
    void Deactivate();  // raises OnEndEdit when it was active
    bool IsActive() const { return isActive; }

    Event<std::string> OnValueChanged;
    Event<std::string> OnEndEdit;
    std::string onEndEdit;
    Ref<Text> textWidget, placeholder;
    int characterLimit = 0;  // none

    void OnPointerClick(PointerEvent event) override;

protected:
    void Update() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    std::string text;
    bool isActive = false;
    int caret = 0;
};

class Dropdown : public Selectable, public PointerClickHandler {
public:
    CLASS(Dropdown, Selectable)
    FIELDS(options, caption, list, item)

    void SetOptions(std::vector<std::string> options);
    void SetOptionText(int index, std::string text);
    const std::vector<std::string>& Options() const { return options; }
    int Value() const { return value; }
    void SetValue(int value);
    void SetValueSilently(int value);
    void RefreshCaption();

    Event<int> OnValueChanged;
    Ref<Text> caption;
    Ref<SceneObject> list;  // shown while open; holds the copies of `item`
    Ref<SceneObject> item;  // a button with a text, for one option

    void OnPointerClick(PointerEvent event) override;

protected:
    void Start() override;

private:
    std::vector<std::string> options;
    int value = 0;
};
