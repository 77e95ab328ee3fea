#include "story/screens/UIStoryTimeline.h"

#include "backend/AssetBundleManager.h"
#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "platform/ui/UiTween.h"
#include "story/managers/StoryManager.h"
#include "story/screens/FetchPicture.h"
#include "ui/framework/UIAnimation.h"
#include "ui/framework/UIManager.h"

REGISTER_CLASS(UIStoryTimeline)

void UIStoryTimeline::Awake() {
    storyID = G::UI()->currentStoryID();
    pool.Init("Timeline", storyTimeline, container);
    activePage = canvasGroupStoryBackground;
    canvasGroupSynopsis->object->SetActive(false);
}

void UIStoryTimeline::Start() {
    G::UI()->UpdateAndroidBackButton({this, &UIStoryTimeline::UI_Exit});
    auto openPage = [this](Toggle* tab, Ref<CanvasGroup> page) {
        tab->OnValueChanged += {this, [this, page](bool isOn) {
                                    if (isOn && page != activePage) StartRoutine(OpenPage(page));
                                }};
    };
    openPage(toggleStoryBackground, canvasGroupStoryBackground);
    openPage(toggleStorySynopsis, canvasGroupSynopsis);
    closeButton->OnClick += {this, &UIStoryTimeline::UI_Exit};
}

// ---- What happened before

void UIStoryTimeline::InitStoryBackground() {
    InitStorySynopsis();
    pool.KillAll();
    for (const auto& row : FindRows(G::GameDB().DB->StoryBackgrounds, &StoryBackgroundDB::StoryId, storyID)) {
        StoryTimeline* entry = pool.GetNewObject();
        entry->Init(*row);
        entry->object->SetActive(true);
    }
    if (imageBackground->sprite) return;
    G::AssetBundle()->FetchSpriteAsync("Bg_Synopsis-" + std::to_string(storyID),
                                       {this, &UIStoryTimeline::ShowPicture});
}

void UIStoryTimeline::ShowPicture(std::shared_ptr<Sprite> picture) {
    if (!picture || imageBackground->sprite) return;
    imageBackground->sprite = picture;
    UIAnimation::FadeOut(panelLoading, {this, [this] { panelLoading->object->SetActive(false); }});
}

// At the end of the list the lower end of the picture is seen.
void UIStoryTimeline::LateUpdate() {
    if (!imageBackground->sprite) return;
    const Sprite& picture = *imageBackground->sprite;
    Vector2 screen = canvas->object->Size();
    Vector2 size =
        Vector2(float(picture.Width()), float(picture.Height())) * (float(picture.Width()) / screen.x);
    float way = size.y - screen.y;
    imageBackground->object->SetSize(size);
    imageBackground->object->SetAnchoredPosition({0, (1 - timelineScrollview->NormalisedPosition().y) * way});
}

// ---- What the story is about

void UIStoryTimeline::InitStorySynopsis() {
    const Story* story = G::Story().GetStory(storyID);
    if (!story) return CDebug::LogError("[UIStoryTimeline].No current story");
    textSynopsis->SetText(story->Synopsis());
    FetchPicture(imageContentSynopsis, story->HeaderImageName(), iconLoadingSynopsisHeader);
}

// ---- From one tab to the other

Routine UIStoryTimeline::OpenPage(Ref<CanvasGroup> page) {
    ToggleInteractable(false);
    co_await FadeTo(activePage, 0, 0.5_s);
    activePage->object->SetActive(false);
    activePage = page;
    page->object->SetActive(true);
    page->alpha = 0;
    co_await FadeTo(page, 1, 0.75_s);
    ToggleInteractable(true);
}

void UIStoryTimeline::ToggleInteractable(bool interactable) {
    toggleStoryBackground->interactable = toggleStorySynopsis->interactable = interactable;
}

void UIStoryTimeline::UI_Exit() {
    if (!G::UI()->IsBlocked()) G::UI()->ChangeState(StateMenu::home);
}
