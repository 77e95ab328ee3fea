#pragma once

#include "platform/tween/Tween.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Text.h"
#include "platform/ui/Toggle.h"

// How dialogues go on by themselves: whether, and at which of three speeds. It fades away when nobody touches
// it.
class AutoPlayPanel : public Component {
public:
    CLASS(AutoPlayPanel, Component)
    FIELDS(canvasGroup, frameDropDownOff, frameDropDownOn, buttonAutoPlayOff, buttonAutoPlayOn,
           buttonDropDownOff, buttonDropDownOn, togglesAutoPlaySpeed, labelsAutoPlaySpeed, textAutoPlayOn)
    METHODS(StartAutoPlay, StopAutoPlay, OpenSpeeds, CloseSpeeds, OnToggleChanged)

    void Show();  // for six seconds from the last touch
    void Hide();
    bool IsShown() const { return object->IsActiveSelf(); }
    void UpdateUI(bool isDropDown = false);

    // ---- The player presses
    void StartAutoPlay();
    void StopAutoPlay();
    void OpenSpeeds();
    void CloseSpeeds();
    void OnToggleChanged(bool isSelected);

    Ref<CanvasGroup> canvasGroup;
    Ref<SceneObject> frameDropDownOff, frameDropDownOn;  // the button alone, and with the speeds below
    Ref<Button> buttonAutoPlayOff, buttonAutoPlayOn;     // it is off, it is on
    Ref<Button> buttonDropDownOff, buttonDropDownOn;
    std::vector<Ref<Toggle>> togglesAutoPlaySpeed;  // the slowest first
    std::vector<Ref<Text>> labelsAutoPlaySpeed;
    Ref<Text> textAutoPlayOn;  // the speed

private:
    void SetAutoPlay(bool isOn);
    void ShowSpeed();

    Sequence fade{nullptr};
};
