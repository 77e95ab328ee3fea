#pragma once

#include "core/engine/Singletons.h"
#include "core/records/CurrencyType.h"
#include "core/records/RewardType.h"
#include "ui/popups/LoadingCover.h"
#include "ui/popups/PopupData.h"
#include "ui/popups/PopupQueue.h"

class ActiveItem;
class Chapter;
class Character;
class GameItem;
class GameItemBundlePack;
class Reward;
class Sprite;
class UICharacterCustomize;
class UICharacterRate;
class UIPanelFloatingMainMenu;
class UIPanelGameItemBundle;
class UIPanelGameShop;
class UIPanelInventoryNew;
class UIPanelTechUpgrade;
class UIPopupChapterEnded;
class UIPopupChapterMenuSwitch;
class UIPopupCharacterCard;
class UIPopupTutorial;
class UnlimitedRewardTimer;
enum class TutorialType;
struct LevelMenuChallengeSave;
struct ShardDB;
struct TutorialData;

// The one way to open a popup, and what lies over all scenes: the floating menu, the tutorials, the cover.
class UIPopupManager : public SingletonPrefab<UIPopupManager> {
public:
    CLASS(UIPopupManager, Component)

    void Init();

    // ---- Notices and questions
    void AddPopup(PopupData data);  // raises an error for one without a type
    void ShowNoInternetError(Action callback);
    void ShowAdsUnavailable();
    void ShowAdsFailed();

    // ---- Popups by name, see PopupQueue
    PopupQueue& Queue();
    bool AddToPriorityPopup(const std::string& popupName, Action callback = {}, Variants args = {}) {
        return Queue().AddToPriorityPopup(popupName, std::move(callback), std::move(args));
    }
    void AddActivePopup(UIPopup* popup) { Queue().AddActivePopup(popup); }
    bool IsPopupActive() { return Queue().IsPopupActive(); }
    Canvas* canvasUI() { return Queue().canvasUI; }

    // ---- Over everything, without waiting
    void ShowFloatingMainMenu();
    void ShowTutorial(TutorialType type, std::vector<SceneObject*> arrowPlacements, Action onCloseTutorial);
    void ShowTutorialWithData(std::shared_ptr<TutorialData> tutorialData);
    Ref<UIPanelFloatingMainMenu> floatingMainMenu;  // these are none until they were first shown
    Ref<UIPopupTutorial> popupTutorial;

    LoadingCover& Cover();  // hides changes of scenes
};
