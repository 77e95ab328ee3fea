#pragma once

#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

// One choice out of a list that opens below it. Later siblings are drawn above the open list.
class Dropdown : public Selectable, public PointerClickHandler {
public:
    CLASS(Dropdown, Selectable)
    FIELDS(options, value, caption, list, item, onValueChanged)

    void SetOptions(std::vector<std::string> options);  // keeps the value when it still exists, silently
    void SetOptionText(int index, std::string text);
    const std::vector<std::string>& Options() const { return options; }
    int Value() const { return value; }
    void SetValue(int value);
    void SetValueSilently(int value);
    void RefreshCaption();

    Event<int> OnValueChanged;
    std::string onValueChanged;  // content's listener
    Ref<Text> caption;
    Ref<SceneObject> list;  // below this object; shown while open, and holds the copies of `item`
    Ref<SceneObject> item;  // a button with a text, for one option

    bool IsOpen() const { return list && list->IsActiveSelf(); }
    void Close();

    void OnPointerClick(PointerEvent event) override;

protected:
    void Awake() override;
    void LateUpdate() override;

private:
    void Open();
    void AddItem(int index);

    std::vector<std::string> options;
    int value = 0;
    std::vector<Ref<SceneObject>> items;
};
