#pragma once

#include "platform/ui/Button.h"
#include "ui/widgets/ButtonMainMenu.h"

// The way on into the story.
class ButtonContinueStory : public ButtonMainMenu {
public:
    CLASS(ButtonContinueStory, ButtonMainMenu)
    FIELDS(timerUnlock, buttonUnlock, imageTimerBar, textTimer, textStoryChapter, textPrice)

    Ref<SceneObject> timerUnlock;  // for chapters that open with time, or for a price
    Ref<Button> buttonUnlock;
    Ref<Image> imageTimerBar;
    Ref<Text> textTimer, textStoryChapter, textPrice;

protected:
    void Start() override;
};
