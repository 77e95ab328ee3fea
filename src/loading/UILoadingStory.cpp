/*
 * Takes one story from its first files to its first chapter, with _loadingState naming the step
 * last begun. When a step ends, CheckLoadingState reads that name and starts the one after it;
 * downloads get there through OnAllDownloadCompleted, the atlases through OnLoadAllAtlasFinished.
 * The story is started between the two downloads, because the second list is made from the current
 * story. The share and close buttons work beside this chain.
 */
#include "loading/UILoadingStory.h"

#include "accounts/ThirdPartyManager.h"
#include "core/records/save/UserData.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "saves/DataManager.h"
#include "story/managers/StoryManager.h"
#include "story/model/Chapter.h"
#include "ui/framework/UIAnimation.h"

REGISTER_CLASS(UILoadingStory)

void UILoadingStory::Awake() {
    Super::Awake();
    imageStoryBackground->object->SetActive(false);
    imageStoryBackgroundTitle->object->SetActive(false);
    buttonClose->OnClick += {this, &UILoadingStory::ButtonPressedClose};
    G::ThirdParty()->ShareSocial.OnTakeScreenshotComplete +=
        {this, &UILoadingStory::OnTakeScreenshotComplete};
}

void UILoadingStory::Init() {
    Super::Init();
    // A positive loadStoryID wins: with 3 there and 1 current, story 3 is loaded. At 0 or below it
    // is the current one.
    _storyID = G::UI()->loadStoryID > 0 ? G::UI()->loadStoryID : G::UI()->currentStoryID();
    _loadingState = LoadingState::start;
    textDisclaimer->object->SetActive(false);
    // The timeline's ShowDisclaimerOnce reads this same flag, so after this screen it keeps the
    // disclaimer hidden for this story.
    G::Data().UserData->GetStorySave(_storyID)->isDisclaimerDisplayed = true;
    textButtonPlay->SetText("UILoadingDialogue_ButtonPlay");
    CheckLoadingState();
}

// Each case stands for a step that has just ended: downloadInitialData means that this download is
// over and the atlases come next. States without a case ignore the call.
void UILoadingStory::CheckLoadingState() {
    switch (_loadingState) {
        case LoadingState::start: return DownloadInitialData();
        case LoadingState::downloadInitialData: StartRoutine(GameLoadingInitialData()); return;
        case LoadingState::loadingInitialData: return SetBackgroundStory();
        case LoadingState::downloadStoryData: StartRoutine(GameReady()); return;
        default: return;
    }
}

void UILoadingStory::OnDownloadError(std::string value) {
    ShowRetryNotice(value, "UILoadingDialogue_OnDownloadError_Yes");
}

// ---- Step by step

void UILoadingStory::DownloadInitialData() {
    // The state changes before the download starts, so that its end finds the right case in
    // CheckLoadingState.
    _loadingState = LoadingState::downloadInitialData;
    std::string id = ToString(_storyID);
    listDownloadFiles = {
        "bg_loading_story-" + id, "logo_story_title-" + id, "assetbundles_story-" + id, "atlas_main",
        "atlas_ui_layout-" + id,  "atlas_shopItem-" + id,   "atlas_timeline-" + id};
    StartDownload();
}

Routine UILoadingStory::GameLoadingInitialData() {
    _loadingState = LoadingState::loadingInitialData;
    textLoading->SetText("UILoadingDialogue_LoadingStory");
    // No way out while the atlases load; OnLoadAllAtlasFinished brings the button back.
    buttonClose->object->SetActive(false);
    G::UI()->OnLoadAllAtlasFinished += {this, &UILoadingStory::OnLoadAllAtlasFinished};
    co_await G::UI()->LoadAllAtlas(_storyID);
}

void UILoadingStory::OnLoadAllAtlasFinished() {
    G::UI()->OnLoadAllAtlasFinished -= {this, &UILoadingStory::OnLoadAllAtlasFinished};
    // Has to happen before DownloadStoryData, which asks for CurrentStory. The state is still
    // loadingInitialData, so the call below goes on to SetBackgroundStory.
    G::Story().UnlockStory(_storyID);
    G::Story().StartStory(_storyID);
    buttonClose->object->SetActive(true);
    CheckLoadingState();
}

void UILoadingStory::SetBackgroundStory() {
    _loadingState = LoadingState::none;
    Action showStory(this, [this] {
        panelLoading->object->SetActive(false);
        panelThornwake->object->SetActive(true);
        UIAnimation::FadeIn(panelThornwake);
    });
    UIAnimation::FadeOut(panelLoading, showStory);
    // Does not wait for the fade: the panels change places in showStory while the files are
    // already on their way.
    DownloadStoryData();
}

void UILoadingStory::DownloadStoryData() {
    _loadingState = LoadingState::downloadStoryData;
    std::string id = ToString(_storyID);
    listDownloadFiles = {"frame_big-" + id, "bg_menu_inventory-" + id, "circles_color", "circles_icon"};
    // Without a current story just the four files above are fetched.
    if (const Story* story = G::Story().CurrentStory())
        for (const std::string& file : story->DialogueFiles()) listDownloadFiles.push_back(file);
    StartDownload();
}

Routine UILoadingStory::GameReady() {
    buttonClose->object->SetActive(false);
    _loadingState = LoadingState::done;
    textLoading->SetText("UILoadingDialogue_LoadingCompleted");
    co_await Wait(2_s);
    // During the two seconds the player may have pressed play, which leads home. The target is
    // then another menu, and going on would pull the player out of it.
    if (G::UI()->targetStateMenu != StateMenu::loadingStory) co_return;

    const Story* story = G::Story().CurrentStory();
    std::vector<Chapter*> chapters = story ? story->Chapters() : std::vector<Chapter*>();
    // The test for empty comes first, since front() on an empty vector is undefined. No story and
    // no chapters both end at home.
    if (!chapters.empty() && !chapters.front()->Played())
        PlayChapter(*chapters.front());
    else
        G::UI()->ChangeState(StateMenu::home);
}

// ---- Buttons

void UILoadingStory::ButtonPressedPlay() {
    G::UI()->ChangeState(StateMenu::home);
}

void UILoadingStory::ButtonPressedClose() {
    G::Popup()->AddPopup({.type = PopupType::Confirmation,
                          .sDescription = "UIDialogue_Exit_Desc",
                          .sOptionYES = "UIDialogue_Exit_Yes",
                          .sOptionNO = "UIDialogue_Exit_No",
                          .callbackAccept = {this, [] { G::UI()->ChangeState(StateMenu::storyMenu); }}});
}

void UILoadingStory::ClickShare() {
    buttonShare->object->SetActive(false);
    buttonClose->object->SetActive(false);
    progressBar->SetActive(false);
    G::ThirdParty()->ShareSocial.ShareGameScreenshot("LoadingStory");
}

void UILoadingStory::OnTakeScreenshotComplete(bool) {
    buttonShare->object->SetActive(true);
    // GameReady has taken the close button away in state done, so a screenshot that ends after
    // that must not bring it back.
    buttonClose->object->SetActive(_loadingState != LoadingState::done);
    progressBar->SetActive(true);
}
