/*
 * Adds fades to the show and hide steps of UILayout. A start that the base accepts begins a tween,
 * whose end raises the matching event and then calls ShowFinish or HideFinish; the latter leads to
 * Reset, which deactivates the page.
 */
#include "ui/framework/UIPanel.h"

#include "platform/base/PerGame.h"
#include "platform/ui/UiTween.h"

REGISTER_CLASS(UIPanel)

constexpr Seconds FadeTime = 0.25_s;

bool& UIPanel::isFromEpisode() {
    static PerGame<bool> value;
    return *value;
}

void UIPanel::Awake() {
    Super::Awake();
    FindCanvasPanel();
}

void UIPanel::FindCanvasPanel() {
    canvasPanel = object->GetOrAddComponent<CanvasGroup>();
}

bool UIPanel::ShowStart() {
    // A refused start must not touch `fade`, which may still be running.
    if (!Super::ShowStart()) return false;
    if (!canvasPanel) FindCanvasPanel();  // not awake yet when something above it is inactive
    fade = FadeTo(canvasPanel, 1, FadeTime).OnComplete({this, &UIPanel::EndShow});
    return true;
}

void UIPanel::EndShow() {
    OnShowFinish.Raise();
    ShowFinish();
}

bool UIPanel::HideStart() {
    if (!Super::HideStart()) return false;
    fade = FadeTo(canvasPanel, 0, FadeTime).OnComplete({this, &UIPanel::EndHide});
    return true;
}

void UIPanel::EndHide() {
    OnHideFinish.Raise();
    HideFinish();
}

void UIPanel::Reset() {
    // Stopped first, or a running fade would go on changing the alpha set below.
    fade.Kill();
    if (canvasPanel) canvasPanel->alpha = 0;
    Super::Reset();
}

void UIPanel::GotoPanel(PanelMenuType value) {
    OnGotoPanel.Raise(value);
}
