#pragma once

#include "story/screens/UIPopupStory.h"

struct LevelMenuChallengeSave;

// Where the player goes on with the current chapter. Its levels will become a second page beside the story.
class UIPopupChapterMenuSwitch : public UIPopup {
public:
    CLASS(UIPopupChapterMenuSwitch, UIPopup)
    FIELDS(_UIPopupStory)
    static void DescribeMethods(MethodList& list);

    using UIPopup::Show;
    void Show(bool showStory, std::shared_ptr<LevelMenuChallengeSave> save);
    void HideFinish() override;

    Ref<UIPopupStory> _UIPopupStory;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void CheckTutorialStory();
    void ExplainKey();
    void ExplainUnlocking();
    void UnlockAsTaught();
};
