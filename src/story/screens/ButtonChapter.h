#pragma once

#include "platform/ui/Text.h"
#include "story/screens/IconLock.h"
#include "ui/widgets/ButtonExtension.h"

class Chapter;
struct ChapterRate;

// A chapter in the list of its episode: its picture, its lock and price, and what players think of it. A
// press plays it, or asks whether it shall be unlocked.
class ButtonChapter : public Component {
public:
    CLASS(ButtonChapter, Component)
    FIELDS(iconLock, iconLoading, panelPrice, panelRating, imageFrame, imageChapter, imageStatus,
           imageCurrency, button, textTitle, textKeysNeeded, textLikes, textDislikes)
    METHODS(ButtonPressedRate)

    void Init(Chapter* shown);  // also for another chapter than before
    void UpdateChapterUI();     // after it was unlocked
    void UpdateRate();
    void ButtonPressedChapter();
    void UnlockChapter();  // for its first price
    void ButtonPressedRate();

    Ref<IconLock> iconLock;
    Ref<SceneObject> iconLoading;
    Ref<SceneObject> panelPrice, panelRating;
    Ref<Image> imageFrame, imageChapter, imageStatus, imageCurrency;
    Ref<ButtonExtension> button;
    Ref<Text> textTitle, textKeysNeeded, textLikes, textDislikes;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void ShowKind();
    void ShowAsComingSoon();
    void ShowRate(const ChapterRate& response);
    void OnChapterUnlocked(Chapter* unlocked);
    void OnRate(Chapter* rated, double sent, bool success);

    Ref<Chapter> chapter;
    int rate = 0;  // the player's own; 0: none
};
