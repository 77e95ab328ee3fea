#pragma once

#include "platform/ui/Canvas.h"

// The picture that hides a change of scenes. Part of the popup manager's object.
class LoadingCover : public Component {
public:
    CLASS(LoadingCover, Component)
    FIELDS(canvasBackground)

    // Fades in over everything. A given template takes the usual cover's place this one time.
    void ShowLoading(CanvasGroup* loadingPanel = nullptr);
    void HideLoading();

    Event<> OnShowLoadingFinished;  // fully covered
    Ref<Canvas> canvasBackground;
    Ref<CanvasGroup> panelLoading;  // the present cover; none before the first change
};
