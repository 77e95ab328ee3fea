#include "story/screens/ButtonStory.h"

#include "accounts/TrackingManager.h"
#include "story/model/Story.h"
#include "story/screens/FetchPicture.h"
#include "ui/framework/UIManager.h"

REGISTER_CLASS(ButtonStory)

void ButtonStory::Awake() {
    button->OnClick += {this, &ButtonStory::UI_PressedStory};
}

void ButtonStory::Init(const Story* story, Callback<int> onPressed) {
    if (onPressed) callback = std::move(onPressed);
    storyID = story ? story->ID() : 0;
    image->object->SetActive(story);
    imageUnavailable->object->SetActive(!story);
    textName->SetText(story ? story->Name() : "");
    textTitle->SetText(story && story->IsAvailable() ? story->StartTimeLabel() : "ButtonStory_ComingSoon");
    FetchPicture(image, story ? story->ImageName() : "", iconLoading);
}

void ButtonStory::UI_PressedStory() {
    if (G::UI()->IsBlocked()) return;
    callback(storyID);
    G::Tracking()->DoTrack("UIStorySelected", {{"StoryId", storyID}});
}
