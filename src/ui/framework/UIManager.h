#pragma once

#include "core/engine/Singletons.h"
#include "core/records/CurrencyType.h"
#include "core/records/RewardType.h"
#include "platform/draw/Material.h"
#include "platform/draw/Sprite.h"
#include "platform/object/Scenes.h"
#include "platform/ui/Canvas.h"
#include "ui/framework/StateMenu.h"

class Chapter;
class Episode;
class GameHiddenObject;
class GameItemBundle;
class UIMenu;

// The menu state of the game: which scene is open and the way to the next one, the back key, and what all
// screens share.
class UIManager : public SingletonPrefab<UIManager> {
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
    // Opens the scene of `state` behind the loading cover. A second request before the cover is in replaces
    // the first. Levels name their scene, which is then opened beside the present one.
    void ChangeState(StateMenu state, std::string stateParam = "", CanvasGroup* loadingPanel = nullptr,
                     Action callback = {});
    void ChangeState();  // performs the pending change now
    Routine LoadSceneAsync(std::string sceneName, bool additive);
    bool IsBlocked() const;  // true while a tutorial runs: buttons ignore presses

    Event<StateMenu> OnChangeStateFinished;  // the new scene may still be loading
    StateMenu currentStateMenu = StateMenu::initial;
    StateMenu targetStateMenu = StateMenu::initial;  // runs ahead while the cover fades in
    PanelMenuType currentPanelMenuType = PanelMenuType::main;
    std::string currentScene;
    Ref<UIMenu> menu;

    // ---- The back key: closes what was opened last
    void AddAndroidQueue(Action action);  // one that is there already moves to the top
    void RemoveAndroidQueue(const Action& action);
    void UpdateAndroidBackButton(Action action) { backButtonAction = std::move(action); }
    std::vector<Action> androidBackButtonQueue;  // the last one is the top
    Action backButtonAction;                     // the scene's own, when nothing is open

    // ---- Settings of the player
    bool isUsingHD() const;
    void isUsingHD(bool value);
    void SetGraphic_HD(bool value);  // the same, and has the pictures loaded anew
    bool isVibrateActive() const;
    void isVibrateActive(bool value);

    // ---- What is being played
    int currentStoryID() const;
    int GetChapterNumber(const Chapter& chapter) const;  // as players count: the prologue is 0
    int GetEpisodeNumber(const Episode& episode) const;
    std::string GetFilenameByStory(std::string filename) const;  // "###" becomes the story's number
    std::string CurrentPlayingStoryData() const;                 // names a shared screen
    std::string currentEpisodeFilename() const;
    std::string currentChapterFilename() const;
    int currentEpisodeID = 0;
    int currentChapterID = 0;
    int loadStoryID = 0;                  // chosen in the story menu
    bool isStoryMode = true;              // the chapter page offers the story, not the levels
    bool isUnlimitedLifeOnForHO = false;  // for the level that starts next
    bool isUnlimitedHintOnForHO = false;
    Ref<GameHiddenObject> gameHiddenObject;  // the level that runs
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
    void Update() override;  // the back key

private:
    Action ChangeWhenCovered() { return {this, static_cast<void (UIManager::*)()>(&UIManager::ChangeState)}; }
    Routine PerformChange();
    Routine OpenCurrentScene(bool additive, StateMenu former);
    void OnSceneLoaded(Scene* scene, LoadMode mode);
    void LiftCover();

    std::string state_param;
    Action callback;
    bool isChangePending = false;   // requested, and not performed yet
    RoutineHandle change, loading;  // the change that waits its turn, the scene that is on its way
};
