#pragma once

#include "characters/portraits/CharacterItem.h"
#include "economy/rewards/RewardItem.h"
#include "menus/popups/UIPopup.h"
#include "platform/object/ObjectPool.h"
#include "platform/ui/Button.h"

// Who was met in a chapter, five at a time, and then what was found there. It grants nothing itself.
class UIPopupUnlockedChar : public UIPopup {
public:
    CLASS(UIPopupUnlockedChar, UIPopup)
    FIELDS(title, description, nextBtn, shareBtn, charPrefab, charItemParent, rewardItemPrefab)
    static void DescribeMethods(MethodList& list);

    using UIPopup::Show;
    void Show(std::vector<Ref<Character>> characters, int chapterId,
              std::vector<std::shared_ptr<Reward>> rewards);
    bool ShowFinish() override;
    bool HideStart() override;
    void ClickNextBtn();  // ignored while somebody still appears
    void ClickShareBtn();

    Ref<Text> title, description;
    Ref<Button> nextBtn, shareBtn;
    Ref<CharacterItem> charPrefab;
    Ref<RewardItem> rewardItemPrefab;
    Ref<SceneObject> charItemParent;  // of both

protected:
    void Awake() override;

private:
    void ShowCharacters();
    void ShowRewards();
    void Reveal(std::vector<Ref<SceneObject>> items);
    Routine RevealOneByOne(std::vector<Ref<SceneObject>> items);

    ObjectPool<CharacterItem> charPool;
    ObjectPool<RewardItem> rewardPool;
    std::vector<Ref<Character>> charactersLeft;
    RewardList rewardsLeft;
    bool areRewardsShown = false;
    RoutineHandle reveal;
};
