#pragma once

#include "menus/popups/UIPopup.h"
#include "story/screens/UITimeTravelItem.h"

// How long the player still travels in time, and what there is to travel longer. It lies in the floating
// menu.
class UITimeTravel : public UIPopup {
public:
    CLASS(UITimeTravel, UIPopup)
    FIELDS(textDescription, container, itemTemplate)

    void ShowPopup(Action onProceed = {});  // when the player closes it, before it fades out
    void Hide() override;

    Ref<Text> textDescription;
    Ref<SceneObject> container;
    Ref<UITimeTravelItem> itemTemplate;  // instantiated for each item

private:
    void UpdateTimeTravelValues();
    Routine CountDown();
    void UpdateTimeTravelTimer();

    std::vector<Ref<UITimeTravelItem>> timeTravelItems;
    Action onProceed;
};
