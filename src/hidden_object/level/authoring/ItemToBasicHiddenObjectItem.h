#pragma once

#include "platform/object/Component.h"

// For authors: makes a plain copy of a group of items, beside it. In the copy each item is its inner image
// alone, with the name, picture and place of the whole.
class ItemToBasicHiddenObjectItem : public Component {
public:
    CLASS(ItemToBasicHiddenObjectItem, Component)
    FIELDS(ItemTemplate, Run)
    OPTIONAL(ItemTemplate)

    Ref<SceneObject> ItemTemplate;  // without one nothing happens
    bool Run = false;               // set it to make one copy

protected:
    void Update() override;

private:
    void DoStuff();
};
