/*
 * Covers the timeline, fetches what it needs in two downloads, and uncovers it. CheckLoadingState
 * starts the step that follows the one in _loadingState. Between the downloads SetBackgroundStory
 * waits for two pictures, counted in _fetchedSprites by the callbacks from FetchInto. After the
 * second download GameReady has the timeline set up its background before the cover goes.
 */
#include "loading/UILoadingTimeline.h"

#include "accounts/ThirdPartyManager.h"
#include "backend/AssetBundleManager.h"
#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "menus/UIManager.h"
#include "platform/ui/UiTween.h"
#include "saves/DataManager.h"
#include "story/managers/StoryManager.h"
#include "story/screens/UIStoryTimeline.h"
#include "ui/framework/UIAnimation.h"

REGISTER_CLASS(UILoadingTimeline)

void UILoadingTimeline::Init() {
    Super::Init();
    LoadingPanel(true);
    _loadingState = LoadingState::start;
    ShowDisclaimerOnce();
    textButtonPlay->SetText("UILoadingTimeline_ButtonPlay");
    const Story* story = G::Story().GetStory(G::UI()->currentStoryID());
    textStoryTitle->SetText(story ? story->Name() : "");
    CheckLoadingState();
}

void UILoadingTimeline::ShowDisclaimerOnce() {
    auto save = G::Data().UserData->GetStorySave(G::UI()->currentStoryID());
    textDisclaimer->SetText("UILoadingTimeline_Disclaimer");
    // exchange returns the old flag and stores true. The first time that is false, so the text is
    // shown; from then on it is true and the text stays hidden.
    textDisclaimer->object->SetActive(!std::exchange(save->isDisclaimerDisplayed, true));
}

void UILoadingTimeline::LoadingPanel(bool isLoading) {
    // SetBackgroundStory fades this panel out, so a later loading would otherwise begin with it
    // invisible.
    panelLoading->alpha = 1;
    panelLoading->object->SetActive(isLoading);
    for (CanvasGroup* panel : {panelStory.Get(), panelProgress.Get()}) {
        // Taps change at once, the look over a quarter of a second. isLoading is also the target
        // alpha, 1 or 0.
        panel->blocksTaps = isLoading;
        FadeTo(panel, isLoading, 0.25_s);
    }
}

void UILoadingTimeline::CheckLoadingState() {
    // Init does not set the id itself; the file names in the steps below depend on this line.
    _storyID = G::UI()->currentStoryID();
    switch (_loadingState) {
        case LoadingState::start: return DownloadInitialData();
        case LoadingState::initialData: StartRoutine(SetBackgroundStory()); return;
        case LoadingState::storyData: return GameLoading();
        case LoadingState::loadingData: StartRoutine(GameReady()); return;
        default: return;
    }
}

void UILoadingTimeline::OnDownloadError(std::string value) {
    ShowRetryNotice(value, "UILoadingTimeline_OnDownloadError_Yes");
}

void UILoadingTimeline::ClickShare() {
    G::ThirdParty()->ShareSocial.ShareGameScreenshot("LoadingTimeline");
}

// ---- Step by step

void UILoadingTimeline::DownloadInitialData() {
    _loadingState = LoadingState::initialData;
    textLoading->SetText("UILoadingInitial_DownloadingInitial");
    std::string id = ToString(_storyID);
    listDownloadFiles = {"Bg_Synopsis-" + id};
    // Adds the pictures of this story's rows in the database, which must be loaded by now because
    // DB is dereferenced without a test.
    for (const auto& row : G::GameDB().DB->StoryBackgrounds)
        if (row->StoryId == _storyID) listDownloadFiles.push_back(G::UI()->GetFilenameByStory(row->Image));
    for (const char* name : {"bg_loading_story-", "bg_menu_inventory-", "logo_story_title-"})
        listDownloadFiles.push_back(name + id);
    StartDownload();
}

Routine UILoadingTimeline::SetBackgroundStory() {
    _loadingState = LoadingState::none;
    // Reset before the fetches, whose callbacks raise it from 0 to 2. The loop below looks every
    // half second and goes on at 2.
    _fetchedSprites = 0;
    FetchInto(imageStoryBackground, "Bg_Loading_Story-" + ToString(_storyID));
    FetchInto(imageStoryBackgroundTitle, "Logo_Story_Title-" + ToString(_storyID));
    while (_fetchedSprites < 2) co_await Wait(0.5_s);

    UIAnimation::FadeOut(panelLoading);
    // Without a picture an image is a white box.
    if (imageStoryBackground->sprite) FadeTo(imageStoryBackground, 1, 2_s);
    if (imageStoryBackgroundTitle->sprite) FadeTo(imageStoryBackgroundTitle, 1, 5_s);
    DownloadStoryData();
}

void UILoadingTimeline::FetchInto(Ref<Image> image, const std::string& sprite) {
    auto show = [this, image](std::shared_ptr<Sprite> fetched) {
        image->sprite = fetched;
        // Counts a null sprite as well, so that a picture that came back empty does not hold up
        // SetBackgroundStory.
        ++_fetchedSprites;
    };
    G::AssetBundle()->FetchSpriteAsync(sprite, {this, show});
}

void UILoadingTimeline::DownloadStoryData() {
    _loadingState = LoadingState::storyData;
    textLoading->SetText("UILoadingTimeline_LoadingTimeline");
    // The list still holds the files of the first step.
    listDownloadFiles.clear();
    for (const char* name : {"frame_big-", "atlas_ui_layout-", "atlas_shopItem-", "atlas_timeline-"})
        listDownloadFiles.push_back(name + ToString(_storyID));
    StartDownload();
}

// Has nothing to wait for, so it calls CheckLoadingState itself, which goes straight on to
// GameReady.
void UILoadingTimeline::GameLoading() {
    _loadingState = LoadingState::loadingData;
    textLoading->SetText("UILoadingTimeline_LoadingTimeline");
    CheckLoadingState();
}

Routine UILoadingTimeline::GameReady() {
    textLoading->SetText("UILoadingTimeline_LoadingCompleted");
    timeline->InitStoryBackground();
    _loadingState = LoadingState::done;
    co_await Wait(2_s);
    // If the player pressed play during the wait, the cover is already gone and this sets the same
    // values once more.
    LoadingPanel(false);
}
