#pragma once

#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"

class Story;

// A story on the shelf of the story menu. Without a story it stands for one that is still to come.
class ButtonStory : public Component {
public:
    CLASS(ButtonStory, Component)
    FIELDS(_image, _imageUnavailable, textName, _textTitle, _iconLoading, button)

    void Init(const Story* story, Callback<int> onPressed);  // it is given the story's ID

    Ref<Image> _image, _imageUnavailable;
    Ref<Text> textName;
    Ref<Text> _textTitle;  // since or from when it can be read
    Ref<SceneObject> _iconLoading;
    Ref<Button> button;

protected:
    void Awake() override;

private:
    void UI_PressedStory();

    int _storyID = 0;
    Callback<int> _callback;
};
