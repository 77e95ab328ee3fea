#pragma once

#include "platform/object/Component.h"

// What happened before the story.
class UIStoryTimeline : public Component {
public:
    CLASS(UIStoryTimeline, Component)

    void InitStoryBackground();
    void UI_Exit();
};
