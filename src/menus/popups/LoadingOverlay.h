#pragma once

#include "platform/tween/Tween.h"
#include "platform/ui/Canvas.h"

// The picture that hides a change of scenes. Part of the popup manager's object.
//
// It goes on in real time: a change may begin while the game stands still.
class LoadingOverlay : public Component {
public:
    CLASS(LoadingOverlay, Component)
    FIELDS(canvasBackground)

    // Waits until everything is covered. Whoever does so calls HideLoading afterwards.
    Routine Close(Ref<CanvasGroup> loadingPanel);
    // Fades in over everything. A given template takes the usual cover's place this one time.
    void ShowLoading(CanvasGroup* loadingPanel = nullptr);
    // Ignored while it fades in for somebody who waits for it: the call belongs to an earlier change.
    void HideLoading();

    bool IsShown() const { return panelLoading && panelLoading->object->IsActive(); }  // if only in part

    Event<> OnShowLoadingFinished;  // fully covered
    Ref<Canvas> canvasBackground;
    Ref<CanvasGroup> panelLoading;  // the present cover; none before the first change

private:
    void ReplaceCover(CanvasGroup* source);
    void OnShown();
    void OnHidden();

    Ref<CanvasGroup> oldPanelLoading;  // the usual cover, while a temporary one has its place
    Tween fade;
    bool isFadingIn = false;
};
