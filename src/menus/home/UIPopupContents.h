#pragma once

#include "menus/popups/UIPopup.h"
#include "ui/framework/NotifBadge.h"

// What there is to read besides the current chapter. But for the side stories, each of its buttons is named
// like the page or the scene that it opens.
class UIPopupContents : public UIPopup {
public:
    CLASS(UIPopupContents, UIPopup)
    FIELDS(quiz, sideStories, sideStoriesNotif)

    void Show() override;
    static int UnreadSideStories();  // whose pages the player has found

    Ref<SceneObject> quiz;         // some chapters have none
    Ref<SceneObject> sideStories;  // once a page of one was found
    Ref<UnreadBadge> sideStoriesNotif;

protected:
    void Awake() override;

private:
    void Open(const std::string& name);
    void OpenSideStories();
};
