/*
 * Runs a popup through its phases: ShowStart fades it in and ends in ShowFinish, HideStart fades
 * it out and ends in HideFinish. Two flags tell the phases apart: while opening only isAnimating
 * is set, while open only isActive, while closing both. The fades share one sequence, so starting
 * one ends the other. Show enters the popup in the back key's queue, and Reset takes it out.
 */
#include "menus/popups/UIPopup.h"

#include "core/engine/CDebug.h"
#include "menus/UIManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/ui/UiTween.h"

REGISTER_CLASS(UIPopup)

static constexpr Seconds FadeTime = 0.25_s;
static constexpr float LayerAlpha = 0.85f;

void UIPopup::DescribeMethods(MethodList& list) {
    list.Add("Show", With<>(&UIPopup::Show));
    list.Add("Hide", &UIPopup::Hide);
}

void UIPopup::Awake() {
    Super::Awake();
    if (canvasPopup) return;
    SceneObject* frame = object->Find("frame");
    SceneObject& shown = frame ? *frame : *object;
    canvasPopup = shown.GetOrAddComponent<CanvasGroup>();
}

void UIPopup::Show() {
    UILayout::Show();
    // Reset removes the same pair of object and method, so both places must name the same handler.
    if (UIManager* ui = G::UI()) ui->AddAndroidQueue({this, &UIPopup::OnBackKey});
    if (UIPopupManager* manager = G::Popup()) manager->AddActivePopup(this);
}

bool UIPopup::ShowStart() {
    if (!UILayout::ShowStart()) return false;
    if (layerOpacity) layerOpacity->color.a = 0;
    canvasPopup->alpha = 0;

    // First the layer, then the popup, 0.25 seconds each, so it accepts input after half a second.
    RestartAnimation()
        .Append(FadeTo(layerOpacity, LayerAlpha, FadeTime))
        .Append(FadeTo(canvasPopup, 1, FadeTime))
        .OnComplete({this, &UIPopup::ShowFinish});
    return true;
}

bool UIPopup::ShowFinish() {
    if (!UILayout::ShowFinish()) return false;
    // A layer with a picture does not only dim what lies behind.
    if (layerOpacity && layerOpacity->sprite) layerOpacity->color = Color::White;
    OnPopupShowFinish();
    return true;
}

bool UIPopup::HideStart() {
    UIManager* manager = G::UI();
    bool isBlocked = manager && manager->IsBlocked();
    CDebug::Log("[UIPopup].Hide.IsBlocked[", isBlocked, "].isAnimating[", isAnimating, "]");
    // True means that the fade has begun. UIPopupConfirmation::Hide drops its data only then.
    if (isBlocked || !UILayout::HideStart()) return false;
    FadeOut();
    return true;
}

void UIPopup::HideAfterCheckingBlock() {
    if (UILayout::HideStart()) FadeOut();
}

void UIPopup::ForceHide() {
    if (!object->IsActiveSelf()) return;
    // With both flags set IsClosing holds and AcceptsInput fails, even if the popup was still
    // opening.
    isActive = isAnimating = true;  // no longer one that opens
    FadeOut();
}

bool UIPopup::AcceptsInput() const {
    return isActive && !isAnimating && !G::UI()->IsBlocked();
}

void UIPopup::FadeOut() {
    RestartAnimation()
        .Append(FadeTo(canvasPopup, 0, FadeTime))
        .Append(FadeTo(layerOpacity, 0, FadeTime))
        .OnComplete({this, &UIPopup::HideFinish});
}

Sequence& UIPopup::RestartAnimation() {
    // The old sequence must go first: it would move the same alphas, and its end would still call
    // ShowFinish on a popup that is closing.
    sequenceAnimation.Kill();
    sequenceAnimation = Sequence(this);
    sequenceAnimation.SetRealTime();
    return sequenceAnimation;
}

void UIPopup::HideFinish() {
    isAnimating = true;  // who requests it now has to wait until it is gone
    OnPopupHideFinish();
    UILayout::HideFinish();
}

void UIPopup::Reset() {
    sequenceAnimation.Kill();
    if (UIManager* ui = G::UI()) ui->RemoveAndroidQueue({this, &UIPopup::OnBackKey});
    // Read before the base resets the object. The menu may step back only for a popup that was
    // really open.
    bool wasOpen = object->IsActiveSelf();
    UILayout::Reset();
    UIPopupManager* manager = G::Popup();
    if (wasOpen && manager && manager->floatingMainMenu) manager->floatingMainMenu->StepBack();
}
