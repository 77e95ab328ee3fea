#pragma once

#include "platform/ui/Image.h"
#include "platform/ui/Text.h"
#include "ui/framework/UILayout.h"

struct StoryBackgroundDB;

// Something that happened before the story, in the list of its timeline.
class StoryTimeline : public UILayout {
public:
    CLASS(StoryTimeline, UILayout)
    FIELDS(textName, textYear, textDescription, imageIcon, iconLoading, frame)

    void Init(const StoryBackgroundDB& data);

    Ref<Text> textName, textYear, textDescription;
    Ref<Image> imageIcon, frame;
    Ref<SceneObject> iconLoading;
};
