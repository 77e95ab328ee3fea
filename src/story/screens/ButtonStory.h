#pragma once

#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"

class Story;

// A story on the shelf of the story menu. Without a story it stands for one that is still to come.
class ButtonStory : public Component {
public:
    CLASS(ButtonStory, Component)
    FIELDS(image, imageUnavailable, textName, textTitle, iconLoading, button)

    void Init(const Story* story, Callback<int> onPressed);  // it is given the story's ID

    Ref<Image> image, imageUnavailable;
    Ref<Text> textName;
    Ref<Text> textTitle;  // since or from when it can be read
    Ref<SceneObject> iconLoading;
    Ref<Button> button;

protected:
    void Awake() override;

private:
    void UI_PressedStory();

    int storyID = 0;
    Callback<int> callback;
};
