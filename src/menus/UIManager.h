#pragma once

#include "core/engine/Singletons.h"
#include "core/records/CurrencyType.h"
#include "core/records/RewardType.h"
#include "menus/BackKey.h"
#include "menus/PlayedStory.h"
#include "platform/draw/Material.h"
#include "platform/draw/Sprite.h"
#include "platform/object/Scenes.h"
#include "platform/ui/Canvas.h"
#include "ui/framework/StateMenu.h"

class GameHiddenObject;
class GameItemBundle;
class UIMenu;

// The menu state of the game: which scene is open and the way to the next one, and what all screens share.
class UIManager : public SingletonPrefab<UIManager>, public BackKey, public PlayedStory {
public:
    CLASS(UIManager, Component)
    FIELDS(atlasUI, materialGrayScale, inGameDebugLog, prefabPanelLoading, prefabPanelFloatingMainMenu,
           prefabPanelStatusMainMenu, prefabPanelGameItemBundle, prefabPopupTutorial, prefabPopupChapterEnded,
           prefabUnlimitedRewardTimer)
    OPTIONAL(materialGrayScale, atlasUI, prefabPanelLoading, prefabPanelFloatingMainMenu, prefabPopupTutorial,
             inGameDebugLog, prefabPanelStatusMainMenu, prefabPanelGameItemBundle, prefabPopupChapterEnded,
             prefabUnlimitedRewardTimer)
    METHODS(OpenURL)

    void Init();  // once at the start, before the engines

    // ---- Menu states
    // Opens the scene of `state` behind the loading overlay, in place of the present one. A second request
    // before the overlay is in replaces the first. Only levels name a scene: it is opened beside the present
    // one, which is there again when the level has gone.
    void ChangeState(StateMenu state, std::string stateParam = "", CanvasGroup* loadingPanel = nullptr,
                     Action callback = {});
    void ChangeState();  // to targetStateMenu, immediately and without the overlay
    Routine LoadSceneAsync(std::string sceneName, bool additive);
    bool IsBlocked() const;  // true while a tutorial runs: buttons ignore presses

    Event<StateMenu> OnChangeStateFinished;  // the new scene may still be loading
    StateMenu currentStateMenu = StateMenu::initial;
    StateMenu targetStateMenu = StateMenu::initial;  // runs ahead while the overlay fades in
    PanelMenuType currentPanelMenuType = PanelMenuType::main;
    std::string currentScene;
    std::string state_param;  // the scene of the level that was asked for
    Ref<UIMenu> menu;

    // ---- Settings of the player
    bool isUsingHD() const;
    void isUsingHD(bool value);
    void SetGraphic_HD(bool value);  // the same, and has the pictures loaded anew
    bool isVibrateActive() const;
    void isVibrateActive(bool value);

    // ---- The level that is played
    bool isUnlimitedLifeOnForHO = false;  // chosen for the one that starts next
    bool isUnlimitedHintOnForHO = false;
    Ref<GameHiddenObject> gameHiddenObject;  // null outside of levels
    void ResetGame();

    // ---- Pictures
    std::shared_ptr<Sprite> GetSpriteCurrency(CurrencyType type) const;
    std::shared_ptr<Sprite> GetSpriteReward(RewardType type) const;
    std::string GetStringSD() const { return {}; }  // ends the names of pictures for small screens
    Routine LoadAllAtlas(int storyID);
    Event<> OnLoadAllAtlasFinished;

    // ---- For all screens
    Event<> OnUpdatePanelStatusPlayer;  // displays of the player's values refresh
    void UpdatePanelStatusPlayer() { OnUpdatePanelStatusPlayer.Raise(); }
    void ShowGameItemBundle(GameItemBundle* bundle);
    void OpenURL(std::string url);
    void RearrangeChildToTop(SceneObject* child);
    Vector3 GetScreenPointFromRectTransform(const SceneObject* rect) const;
    Vector3 GetLocalPointFromScreenPoint(const Canvas* canvas, Vector2 screenPoint,
                                         const SceneObject* container = nullptr) const;
    Vector3 GetWorldPointFromScreenPoint(const Canvas* canvas, Vector2 screenPoint) const;
    float speedObjectMove = 1500;  // of things that fly to a place, in units a second

    // ---- Set by its template
    std::shared_ptr<SpriteAtlas> atlasUI;
    std::shared_ptr<Material> materialGrayScale;  // for what is out of reach
    Ref<SceneObject> inGameDebugLog;              // the log on the screen, shown by the developer console
    Ref<CanvasGroup> prefabPanelLoading;
    Ref<SceneObject> prefabPanelFloatingMainMenu;
    Ref<SceneObject> prefabPanelStatusMainMenu;
    Ref<SceneObject> prefabPanelGameItemBundle;
    Ref<SceneObject> prefabPopupTutorial;
    Ref<SceneObject> prefabPopupChapterEnded;
    Ref<SceneObject> prefabUnlimitedRewardTimer;

protected:
    void Awake() override;
    void Update() override { CheckBackKey(); }

private:
    Routine ChangeScene(bool showsOverlay, Ref<CanvasGroup> loadingPanel);
    void EnterTargetState();
    void RaiseStateChanged();
    void StayIn(StateMenu former);

    Action callback;        // of the latest request, until its state begins
    RoutineHandle change;   // the latest
    RoutineHandle loading;  // a scene on its way, which arrives even when another change follows
};

namespace G {
UIManager* UI();  // null while the game quits
}
