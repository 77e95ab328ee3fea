#pragma once

#include "platform/tween/Tween.h"
#include "platform/ui/Canvas.h"

// Hides a change of scenes behind a panel. Part of the popup manager's object.
//
// It goes on in real time: a change may begin while the game stands still.
class LoadingOverlay : public Component {
public:
    CLASS(LoadingOverlay, Component)
    FIELDS(canvasBackground)

    // Waits until everything is covered. Whoever does so calls HideLoading afterwards.
    Routine FadeIn(Ref<CanvasGroup> loadingPanel);
    // Fades in over everything. A given template takes the default panel's place this one time.
    void ShowLoading(CanvasGroup* loadingPanel = nullptr);
    // Ignored while it fades in for somebody who waits for it: the call belongs to an earlier change.
    void HideLoading();

    bool IsShown() const { return panelLoading && panelLoading->object->IsActive(); }  // if only in part

    Event<> OnShowLoadingFinished;  // fully covered
    Ref<Canvas> canvasBackground;
    Ref<CanvasGroup> panelLoading;  // the present one; null before the first change

private:
    void ReplacePanel(CanvasGroup* source);
    void OnShown();
    void OnHidden();

    Ref<CanvasGroup> oldPanelLoading;  // the default one, while a temporary one has its place
    Tween fade;
    bool isFadingIn = false;
};
