/*
 * Displays a story, or a placeholder when given none, and reports presses with the story's ID.
 * Awake connects the button once, so Init can be called repeatedly to change the story.
 */
#include "story/screens/ButtonStory.h"

#include "accounts/TrackingManager.h"
#include "menus/UIManager.h"
#include "story/model/Story.h"
#include "story/screens/FetchPicture.h"

REGISTER_CLASS(ButtonStory)

void ButtonStory::Awake() {
    button->OnClick += {this, &ButtonStory::UI_PressedStory};
}

void ButtonStory::Init(const Story* story, Callback<int> onPressed) {
    // An empty callback keeps the earlier one, so a refresh need not pass it again.
    if (onPressed) _callback = std::move(onPressed);
    // A placeholder has the ID 0, and a press hands that 0 to the callback.
    _storyID = story ? story->ID() : 0;
    _image->object->SetActive(story);
    _imageUnavailable->object->SetActive(!story);
    textName->SetText(story ? story->Name() : "");
    // A story that exists but is not available keeps its name and picture and differs only in this
    // label.
    _textTitle->SetText(story && story->IsAvailable() ? story->StartTimeLabel() : "ButtonStory_ComingSoon");
    FetchPicture(_image, story ? story->ImageName() : "", _iconLoading, "", 0_s);
}

void ButtonStory::UI_PressedStory() {
    if (G::UI()->IsBlocked()) return;
    _callback(_storyID);
    G::Tracking()->DoTrack("UIStorySelected", {{"StoryId", _storyID}});
}
