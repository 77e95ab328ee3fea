#include "menus/popups/LoadingOverlay.h"

#include "menus/UIManager.h"
#include "platform/assets/Resources.h"
#include "platform/base/Memory.h"
#include "platform/ui/UiTween.h"

REGISTER_CLASS(LoadingOverlay)

Routine LoadingOverlay::FadeIn(Ref<CanvasGroup> loadingPanel) {
    RefTarget waiting;  // drops out of the event when this routine ends or is stopped
    OnShowLoadingFinished += {&waiting, [] {}};
    ShowLoading(loadingPanel);
    while (isFadingIn) co_await NextFrame();
}

void LoadingOverlay::ShowLoading(CanvasGroup* loadingPanel) {
    Resources::SetLoadingPriority(Resources::Priority::Low);
    fade.Kill();  // one that still ran out would take the overlay away again
    // Another panel begins as visible as the present one is, so that nothing shines through.
    bool isVisible = panelLoading && panelLoading->object->IsActiveSelf();
    float alpha = isVisible ? panelLoading->alpha : 0;
    if (loadingPanel)
        ReplacePanel(loadingPanel);
    else if (!panelLoading)
        panelLoading = Instantiate(G::UI()->prefabPanelLoading, canvasBackground->object);

    isFadingIn = true;
    panelLoading->alpha = alpha;
    panelLoading->object->SetActive(true);
    panelLoading->object->SetAsLastSibling();
    fade = FadeTo(panelLoading, 1, 0.5_s).SetRealTime().OnComplete({this, &LoadingOverlay::OnShown});
}

void LoadingOverlay::ReplacePanel(CanvasGroup* source) {
    if (oldPanelLoading) {
        panelLoading->object->Destroy();
    } else if (panelLoading) {
        oldPanelLoading = panelLoading;
        oldPanelLoading->object->SetActive(false);
    }
    panelLoading = Instantiate(source, canvasBackground->object);
}

void LoadingOverlay::OnShown() {
    isFadingIn = false;
    // What the scenes before have freed lies in pieces, into which few pictures fit.
    Memory::Trim();
    OnShowLoadingFinished();
}

void LoadingOverlay::HideLoading() {
    if (isFadingIn && OnShowLoadingFinished.HasSubscribers()) return;
    Resources::SetLoadingPriority(Resources::Priority::High);
    if (!panelLoading) return;
    isFadingIn = false;
    fade.Kill();
    fade = FadeTo(panelLoading, 0, 0.5_s).SetRealTime().OnComplete({this, &LoadingOverlay::OnHidden});
}

void LoadingOverlay::OnHidden() {
    panelLoading->object->SetActive(false);
    if (!oldPanelLoading) return;
    panelLoading->object->Destroy();
    panelLoading = oldPanelLoading;
    oldPanelLoading = nullptr;
}
