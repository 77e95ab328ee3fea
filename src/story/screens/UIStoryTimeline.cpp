/*
 * Shows the background of the current story as a timeline over a scrolling picture, with its
 * synopsis on a second tab. InitStoryBackground fills both pages, while the picture arrives later
 * through ShowPicture and moves with the list in LateUpdate. The tabs start OpenPage, which fades
 * from _activeCanvasGroup to the chosen page and keeps the tabs disabled meanwhile.
 */
#include "story/screens/UIStoryTimeline.h"

#include "backend/AssetBundleManager.h"
#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "menus/UIManager.h"
#include "platform/ui/UiTween.h"
#include "story/managers/StoryManager.h"
#include "story/screens/FetchPicture.h"
#include "ui/framework/UIAnimation.h"

REGISTER_CLASS(UIStoryTimeline)

void UIStoryTimeline::Awake() {
    _storyID = G::UI()->currentStoryID();
    _poolTimeline.Init("Timeline", storyTimeline, Container);
    // Must name the page that is visible at the start, since OpenPage fades out whatever is stored
    // here.
    _activeCanvasGroup = _canvasGroupStoryBackground;
    _canvasGroupSynopsis->object->SetActive(false);
}

void UIStoryTimeline::Start() {
    G::UI()->UpdateAndroidBackButton({this, &UIStoryTimeline::UI_Exit});
    auto openPage = [this](Toggle* tab, Ref<CanvasGroup> page) {
        tab->OnValueChanged += {this, [this, page](bool isOn) {
                                    // A tab also reports being switched off, which is ignored, as
                                    // is choosing the page already shown.
                                    if (isOn && page != _activeCanvasGroup) StartRoutine(OpenPage(page));
                                }};
    };
    openPage(_toggleStoryBackground, _canvasGroupStoryBackground);
    openPage(_toggleStorySynopsis, _canvasGroupSynopsis);
    closeButton->OnClick += {this, &UIStoryTimeline::UI_Exit};
}

// ---- What happened before

void UIStoryTimeline::InitStoryBackground() {
    InitStorySynopsis();
    // Makes a repeated call replace the entries instead of adding them again.
    _poolTimeline.KillAll();
    for (const auto& row :
         FindRows(G::GameDB().DB->StoryBackgrounds, &StoryBackgroundDB::StoryId, _storyID)) {
        StoryTimeline* entry = _poolTimeline.GetNewObject();
        entry->Init(*row);
        entry->object->SetActive(true);
    }
    // Once a picture is set it is kept, and no other is fetched.
    if (_imageBackground->sprite) return;
    // Story 3 asks for "Bg_Synopsis-3".
    G::AssetBundle()->FetchSpriteAsync("Bg_Synopsis-" + std::to_string(_storyID),
                                       {this, &UIStoryTimeline::ShowPicture});
}

void UIStoryTimeline::ShowPicture(std::shared_ptr<Sprite> picture) {
    // Without a picture the loading panel stays. If two requests were under way, the first picture
    // wins.
    if (!picture || _imageBackground->sprite) return;
    _imageBackground->sprite = picture;
    UIAnimation::FadeOut(_panelLoading, {this, [this] { _panelLoading->object->SetActive(false); }});
}

// At the end of the list the lower end of the picture is seen.
void UIStoryTimeline::LateUpdate() {
    // Until the picture has arrived there is nothing to place.
    if (!_imageBackground->sprite) return;
    const Sprite& picture = *_imageBackground->sprite;
    Vector2 screen = _canvas->object->Size();
    Vector2 size =
        Vector2{float(picture.Width()), float(picture.Height())} * (float(picture.Width()) / screen.x);
    float overflow = size.y - screen.y;
    _imageBackground->object->SetSize(size);
    // The position is 1 at the top of the list and 0 at its end. With an overflow of 600 the
    // picture moves by 0 at the top, 300 halfway and 600 at the end.
    _imageBackground->object->SetAnchoredPosition(
        {0, (1 - _timelineScrollview->NormalizedPosition().y) * overflow});
}

// ---- What the story is about

void UIStoryTimeline::InitStorySynopsis() {
    const Story* story = G::Story().GetStory(_storyID);
    // The synopsis page is left untouched if the story is unknown.
    if (!story) return CDebug::LogError("[UIStoryTimeline].No current story");
    _textSynopsis->SetText(story->Synopsis());
    FetchPicture(_imageContentSynopsis, story->HeaderImageName(), _iconLoadingSynopsisHeader);
}

// ---- From one tab to the other

Routine UIStoryTimeline::OpenPage(Ref<CanvasGroup> page) {
    // Two changes at once would fade the same groups against each other, so the tabs stay disabled
    // until both fades are over.
    ToggleInteractable(false);
    co_await FadeTo(_activeCanvasGroup, 0, Seconds(_fadeDuration));
    _activeCanvasGroup->object->SetActive(false);
    _activeCanvasGroup = page;
    page->object->SetActive(true);
    // The page starts transparent, or it would flash up at the alpha it had before.
    page->alpha = 0;
    co_await FadeTo(page, 1, 0.75_s);
    ToggleInteractable(true);
}

void UIStoryTimeline::ToggleInteractable(bool interactable) {
    _toggleStoryBackground->interactable = _toggleStorySynopsis->interactable = interactable;
}

void UIStoryTimeline::UI_Exit() {
    // Serves the close button and the back key alike; both do nothing while the UI is blocked.
    if (!G::UI()->IsBlocked()) G::UI()->ChangeState(StateMenu::home);
}
