/*
 * Leads from the first frame to the prologue or the tap prompt, in steps kept in _loadingState.
 * Init starts the download, CheckLoadingState picks what follows, the atlases are loaded, the
 * story is opened, and then the state is done. Account events can arrive at any point, so
 * ShowLoginPanel turns them away until that state. From there guest sign-in and the privacy
 * agreement both lead to GameStart, which lets one call through.
 */
#include "loading/UILoadingInitial.h"

#include "accounts/ThirdPartyManager.h"
#include "accounts/UserManager.h"
#include "backend/AssetBundleManager.h"
#include "core/engine/GameEngine.h"
#include "core/records/save/DeviceData.h"
#include "core/util/Util.h"
#include "devtools/DebugConsole.h"
#include "economy/player/PlayerManager.h"
#include "menus/UIManager.h"
#include "menus/status/UIStatus.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "story/managers/StoryManager.h"
#include "ui/localization/GameVersion.h"

REGISTER_CLASS(UILoadingInitial)

void UILoadingInitial::Awake() {
    G::Engine()->OnInitialized += {this, &UILoadingInitial::Init};
    G::User().OnAuthCompleted += {this, &UILoadingInitial::OnAuthCompleted};
    G::ThirdParty()->OnInitialized += {this, &UILoadingInitial::ListenToAccounts};
    // The services may have been ready before this object woke, and then the event above might not
    // come again.
    if (G::ThirdParty()->Initialized()) ListenToAccounts();
}

void UILoadingInitial::ListenToAccounts() {
    ThirdPartyManager& services = *G::ThirdParty();
    // Awake may call this directly and the event may call it again. Taking the handler off before
    // adding it leaves one per event.
    for (Event<>* ended : {&services.Facebook.OnCancelled, &services.Facebook.OnLoggedOut,
                           &services.Google.OnCancelled, &services.Google.OnLoggedOut}) {
        *ended -= {this, &UILoadingInitial::ShowLoginPanel};
        *ended += {this, &UILoadingInitial::ShowLoginPanel};
    }
}

void UILoadingInitial::Start() {
    ShowGameVersion(textVersion);
    panelLoadingMV->SetActive(false);
    panelLoadingBar->SetActive(false);
}

void UILoadingInitial::ShowLoadingMV() {
    panelLoadingMV->SetActive(true);
}

// ---- The way to the game

void UILoadingInitial::Init() {
    if (!IsActiveAndEnabled()) return;
    Super::Init();
    LoadSubtitle();
    ShowLoadingSubtitles();
    panelLoadingMV->SetActive(false);
    panelLoadingBar->SetActive(true);
    std::string folder = Util::GetPersistentDataPathProjectResources();
    listDownloadFiles = Files::ListWithSubfolders(folder);
    for (std::string& file : listDownloadFiles) file = folder + "/" + file;
    // Set before the download starts, because its end leads to CheckLoadingState, which does
    // nothing in state none.
    _loadingState = LoadingState::downloadInitialData;
    StartDownload();
}

void UILoadingInitial::OnDownloadError(std::string value) {
    ShowRetryNotice(value, GetLocalization("UILoadingInitial_OnDownloadError_Yes"));
}

void UILoadingInitial::OnAllDownloadCompleted(DownloadJob& job) {
    Super::OnAllDownloadCompleted(job);
    CheckLoadingState();
}

// All that is renewed here has a former copy on the device, so the game does not wait long for any of it.
void UILoadingInitial::Update() {
    // A stall counts as the end of the job. LoadingInitialData then changes the state, so this
    // does not fire again, and if the job still finishes later, CheckLoadingState finds no step
    // for it.
    if (_loadingState == LoadingState::downloadInitialData && IsStalledFor(20_s))
        OnAllDownloadCompleted(*currentDownloadJob);
}

void UILoadingInitial::CheckLoadingState() {
    if (_loadingState == LoadingState::downloadInitialData) {
        StartRoutine(LoadingInitialData());
    } else if (_loadingState == LoadingState::loadingInitialDataFinish) {
        if (DebugConsole* console = G::DebugConsole()) console->Init();
        // Must come before the calls below: ShowLoginPanel returns in any other state.
        _loadingState = LoadingState::done;
        loadingError->object->SetActive(false);
        // A sign-in already under way is left to finish; its success reaches ShowLoginPanel
        // through OnAuthCompleted.
        if (G::User().Authenticating)
            HideLoginPanel();
        else
            ShowLoginPanel();
    }
}

Routine UILoadingInitial::LoadingInitialData() {
    _loadingState = LoadingState::loadingInitialData;
    panelLoadingBar->SetActive(false);
    ShowLoadingMV();
    // Engines have read the list of what bundles need while they started. The latest one is there only now.
    if (G::AssetBundle()->UnloadBundle("assetbundles", false)) co_await NextFrame();
    G::UI()->OnLoadAllAtlasFinished += {this, &UILoadingInitial::OnLoadAllAtlasFinished};
    co_await G::UI()->LoadAllAtlas(G::UI()->currentStoryID());
}

void UILoadingInitial::OnLoadAllAtlasFinished() {
    // UILoadingStory loads atlases through the same event; without this line its load would start
    // the story from here again.
    G::UI()->OnLoadAllAtlasFinished -= {this, &UILoadingInitial::OnLoadAllAtlasFinished};
    _loadingState = LoadingState::loadingInitialDataFinish;
    int story = G::UI()->currentStoryID();
    G::Story().UnlockStory(story);
    G::Story().StartStory(story);
    CheckLoadingState();
}

// ---- Signing in, without a question

void UILoadingInitial::ShowLoginPanel() {
    Log("ShowLoginPanel[IsLoggedOn[", G::User().UserID(), "] : ", G::User().IsLoggedOn(),
        ", Authenticating : ", G::User().Authenticating, ", State : ", _loadingState, "]");
    if (G::User().Authenticating || _loadingState != LoadingState::done) return;

    // With nobody signed in, a guest sign-in starts, and its success leads back here through
    // OnAuthCompleted. That pass can then take one of the branches below.
    if (!G::User().IsLoggedOn()) {
        G::Data().DeviceData->FirstTimeLogin = false;  // until then every sign-in ends immediately
        HideLoginPanel();
        G::User().LoginGuest();
    } else if (G::Player().PrivacyAgreementAccepted() || !G::Player().ShowPrivacyAgreement()) {
        GameStart();
    } else if (!_isAlreadyPlay) {  // who changes players in the middle of the game begins anew after a
                                   // restart
        StartRoutine(DelayStartDueToPrivacyAgreement());
    }
}

void UILoadingInitial::HideLoginPanel() {
    Log("HideLoginPanel");
    ShowLoadingMV();
}

void UILoadingInitial::OnAuthCompleted(bool success) {
    if (success) ShowLoginPanel();
}

// UIPanelPrivacy asks for it.
Routine UILoadingInitial::DelayStartDueToPrivacyAgreement() {
    panelLoadingMV->SetActive(false);  // nothing runs; after a while it would complain about the network
    while (!G::Player().PrivacyAgreementAccepted()) co_await NextFrame();
    GameStart();
}

// ---- Into the game

void UILoadingInitial::GameStart() {
    // The first call gets the old value false and goes on, later ones get true and leave. Several
    // can come, since repeated passes through ShowLoginPanel may each start a wait for the
    // agreement.
    if (std::exchange(_isAlreadyPlay, true)) return;
    Hide();
    Chapter* prologue = G::Chapter().GetChapter(ChapterManager::PrologueID);
    if (prologue && !prologue->Completed()) {
        PlayChapter(*prologue);
        G::StatusBar()->canvasGroup->alpha = 0;  // it would flash up over the title before the cover closes
    } else {
        // Started on the engine because Hide has just put this screen away, while the prompt has
        // to go on pulsing. GoToHome stops it through the handle.
        pulse = G::Engine()->StartRoutine(TapToContinue());
    }
}

Routine UILoadingInitial::TapToContinue() {
    TapToContinueCanvas->object->SetActive(true);
    // From 0 to 1 takes about 20 steps of 0.05, at 0.033 s each some 0.66 s, and as long back. The
    // bounds are compared as ranges, since added floats may miss 1 or 0 exactly.
    float change = 0.05f;
    while (TapToContinueCanvas) {
        float& alpha = TapToContinueCanvas->alpha;
        alpha += change;
        if (alpha >= 1) change = -0.05f;
        if (alpha <= 0) change = 0.05f;
        co_await WaitReal(0.033_s);
    }
}

void UILoadingInitial::GoToHome() {
    pulse.Stop();
    TapToContinueCanvas->object->SetActive(false);
    G::UI()->ChangeState(StateMenu::home);
}
