#pragma once

#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

// One choice out of a list that opens above everything else.
class Dropdown : public Selectable, public PointerClickHandler {
public:
    CLASS(Dropdown, Selectable)
    FIELDS(options, value, caption, list, item, onValueChanged)

    void SetOptions(std::vector<std::string> options);  // keeps the value when it still exists, silently
    const std::vector<std::string>& Options() const { return options; }
    int Value() const { return value; }
    void SetValue(int value);
    void SetValueSilently(int value);
    void RefreshCaption();

    Event<int> OnValueChanged;
    std::string onValueChanged;  // content's listener
    Ref<Text> caption;
    Ref<SceneObject> list;  // below this object; shown while open
    // A button with a text, instantiated for each option. Its parent is the list, or the content of a scroll
    // view on the list, which is then only as high as it needs to be.
    Ref<SceneObject> item;

    bool IsOpen() const { return list && list->IsActiveSelf(); }
    void Close();

    void OnPointerClick(PointerEvent event) override;

protected:
    void Awake() override;
    void LateUpdate() override;

private:
    void Open();
    void AddItem(int index);
    void FitList();

    std::vector<std::string> options;
    int value = 0;
    std::vector<Ref<SceneObject>> items;
    float listHeight = 0;  // as authored
};
