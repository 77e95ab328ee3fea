#pragma once

#include "core/engine/Logger.h"
#include "loading/UILoading.h"
#include "loading/UILoadingError.h"

// What the player sees from the first frame on until the game can be played. It leads there: downloads what
// has changed, has the pictures loaded, opens the story, signs the player in, waits for the agreement.
class UILoadingInitial : public UILoading {
public:
    CLASS(UILoadingInitial, UILoading)
    FIELDS(panelLoadingMV, panelLoadingBar, textVersion, TapToContinueCanvas, loadingError)
    METHODS(GoToHome)

    void ShowLoadingMV();  // while something runs that has no progress to show
    void Init() override;  // once all engines are initialized
    void ShowLoginPanel();
    void HideLoginPanel();
    void GameStart();  // once a run
    void GoToHome();   // the player's tap

    MEMBER_ENUM(LoadingState, none, downloadInitialData, loadingInitialData, loadingInitialDataFinish, done)

    Ref<SceneObject> panelLoadingMV;   // the splash
    Ref<SceneObject> panelLoadingBar;  // with the progress
    Ref<Text> textVersion;
    Ref<CanvasGroup> TapToContinueCanvas;  // outside of this screen, which hides before
    Ref<UILoadingError> loadingError;

protected:
    void Awake() override;
    void Start() override;
    void Update() override;
    void OnDownloadError(std::string value) override;
    void OnAllDownloadCompleted(DownloadJob& job) override;

private:
    static constexpr Logger Log{"[UILoadingInitial]."};

    void ListenToAccounts();
    void CheckLoadingState();
    Routine LoadingInitialData();
    void OnLoadAllAtlasFinished();
    void OnAuthCompleted(bool success);
    Routine DelayStartDueToPrivacyAgreement();
    Routine TapToContinue();

    bool _isAlreadyPlay = false;
    LoadingState _loadingState = LoadingState::none;
    RoutineHandle pulse;
};
