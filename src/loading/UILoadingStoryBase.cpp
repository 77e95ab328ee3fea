/*
 * Holds a story screen back until the stories are initialized, then shows it, and passes the end
 * of each download on to the derived CheckLoadingState.
 */
#include "loading/UILoadingStoryBase.h"

#include "core/util/Util.h"
#include "menus/UIManager.h"
#include "story/managers/StoryManager.h"

REGISTER_CLASS(UILoadingStoryBase)

void UILoadingStoryBase::Awake() {
    G::Story().OnInitialized += {this, &UILoadingStoryBase::OnInitialized};
    buttonPlay->OnClick += {this, &UILoadingStoryBase::ButtonPressedPlay};
    buttonShare->OnClick += {this, &UILoadingStoryBase::ClickShare};
}

void UILoadingStoryBase::OnEnable() {
    G::UI()->backButtonAction = {};
    Super::OnEnable();
}

void UILoadingStoryBase::OnInitialized() {
    // Both Start and the event lead here. Whichever comes too early leaves, and the other one
    // opens the screen.
    if (!G::Story().Initialized() || !IsActiveAndEnabled()) return;
    Show();
    Init();
}

void UILoadingStoryBase::Init() {
    Super::Init();
    Util::SetAlphaZero(imageStoryBackground);
    Util::SetAlphaZero(imageStoryBackgroundTitle);
}

void UILoadingStoryBase::OnAllDownloadCompleted(DownloadJob& job) {
    Super::OnAllDownloadCompleted(job);
    CheckLoadingState();
}
