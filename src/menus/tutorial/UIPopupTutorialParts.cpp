// What a tutorial step shows: its layer, its arrows and its text.

#include "core/engine/CDebug.h"
#include "economy/player/PlayerManager.h"
#include "menus/tutorial/MatchTransform.h"
#include "menus/tutorial/TutorialManager.h"
#include "menus/tutorial/UIPopupTutorial.h"
#include "platform/ui/UiTween.h"
#include "ui/localization/TableLocalizationManager.h"

// The fade starts from the part's present alpha, which Reset leaves at 0.
void UIPopupTutorial::ShowPart(CanvasGroup* part, Seconds time) {
    part->object->SetActive(true);
    FadeTo(part, 1, time).SetRealTime();
}

void UIPopupTutorial::Reset() {
    highlightedControls.Restore();
    for (CanvasGroup* part : {canvasGroupOpacity.Get(), canvasGroupCutoutCircle.Get(),
                              canvasGroupDialoguePanel.Get(), canvasGroupTapToClose.Get()}) {
        // Killed before the alpha is set, or a fade still under way would go on and change it
        // again.
        Tween::KillAll(part);
        part->alpha = 0;
        part->object->SetActive(false);
    }
    // The hand's scrolling loops endlessly and has to be stopped here.
    Tween::KillAll(hand);
    for (SceneObject* part : {hand.Get(), buttonClose->object, buttonHit->object}) part->SetActive(false);
    _poolTutorialArrow.KillAll();

    // LateUpdate does nothing without a step, and a ShowStep that is still waiting finds after
    // CallbackStart that its step is no longer this one, and stops.
    _tutorialData = nullptr;
    _tutorial = nullptr;
    _callbackExit = {};
    Super::Reset();
}

// ---- Between the screen and the text

// What the layer shows and the player presses. Without one that can be seen, a press anywhere counts.
static const SceneObject* TargetOf(const TutorialData& step) {
    using enum TutorialBackgroundLayerType;
    // Stays null for the other layers, even if a target field is set. Activity is checked on each
    // call, so LateUpdate picks up a target that appears later and drops one that goes.
    const SceneObject* target = nullptr;
    if (step.BackgroundLayerType == LayerCutout) target = step.CutoutTarget;
    if (step.BackgroundLayerType == LayerHighlight) target = step.HighlightTarget;
    return target && target->IsActive() ? target : nullptr;
}

void UIPopupTutorial::ShowLayer(const TutorialData& step) {
    using enum TutorialBackgroundLayerType;
    bool isCutout = step.BackgroundLayerType == LayerCutout;
    bool isHighlight = step.BackgroundLayerType == LayerHighlight;
    if (isHighlight)
        for (SceneObject* control : step.ListHighlightTarget)
            highlightedControls.Highlight(control, containerHighlight);
    if (isHighlight || step.BackgroundLayerType == LayerOpacity) {
        canvasGroupOpacity->alpha = 1;
        canvasGroupOpacity->object->SetActive(true);
    }
    // Without a visible target there is no hole to place, so the surroundings are not dimmed
    // either.
    if (isCutout && TargetOf(step) && step.IsCutoutOverlayVisible) ShowPart(canvasGroupCutoutCircle);
    PlaceOverTarget(step);

    // At least one of the two buttons is active, so the step can be closed. A highlight step with
    // IsEnableHitButton off gets the close layer even when IsEnableCloseLayer is false.
    bool canHit = step.IsEnableHitButton && (isCutout || isHighlight);
    buttonHit->object->SetActive(canHit);
    buttonClose->object->SetActive(step.IsEnableCloseLayer || !canHit);
}

// Targets may still slide in, and the screen may change its shape.
void UIPopupTutorial::LateUpdate() {
    // A step that still waits shows nothing yet that could be placed.
    if (!_tutorialData || _tutorialData->IsWaiting) return;
    highlightedControls.Follow();
    PlaceOverTarget(*_tutorialData);
}

void UIPopupTutorial::PlaceOverTarget(const TutorialData& step) {
    const SceneObject* target = TargetOf(step);
    // With no target the hit button takes the shape of buttonClose, which fills the screen; a
    // press anywhere then leads to OnHit.
    MatchTransform(*buttonHit->object, target ? *target : *buttonClose->object);
    if (target && step.BackgroundLayerType == TutorialBackgroundLayerType::LayerCutout) PlaceCutout(*target);
}

void UIPopupTutorial::PlaceCutout(const SceneObject& target) {
    constexpr Vector2 room{50, 50};
    MatchTransform(*containerCutout, target);
    // Read before it is set back to 1 below, because the target's scale goes into the size
    // instead. A target of 200 by 100 at scale 0.5 gives 100 by 50, and with the room 150 by 100;
    // the centred pivot spreads that as 25 on each side.
    Vector3 scale = containerCutout->LocalScale();
    containerCutout->SetPivot({0.5f, 0.5f});
    containerCutout->SetLocalPosition(SeenFrom(*containerCutout->Parent(), target));
    containerCutout->SetLocalScale({1, 1, 1});  // its rim is as wide around each target
    containerCutout->SetSizeDelta(target.Size() * Vector2(scale) + room);
}

// ---- Arrows

void UIPopupTutorial::ShowArrows(const TutorialData& step) {
    for (const StructArrow& arrow : step.ListArrow) _poolTutorialArrow.GetNewObject()->Init(arrow);
    const std::vector<Ref<SceneObject>>& places = step.ListArrowPlacement;
    // An odd last place has no partner and is ignored: with three places only the first two make a
    // pair. Writing i + 1 on the left also keeps an empty list from wrapping below zero.
    for (size_t i = 0; i + 1 < places.size(); i += 2) {
        if (!places[i] || !places[i + 1]) continue;
        // There is a single hand, so the first complete pair is shown and the rest are left out.
        if (step.Type == TutorialType::TutorialDialogue_ResultPanelScroll)
            return ShowHand(*places[i], *places[i + 1]);
        ArrowTutorial* arrow = _poolTutorialArrow.GetNewObject();
        // Its own animation is off, as MoveTo already moves it between the two places.
        arrow->Init({places[i], {}, ArrowPointing::automatic, false});
        arrow->MoveTo(*places[i + 1]);
    }
}

// Like a finger that scrolls a list.
void UIPopupTutorial::ShowHand(const SceneObject& from, const SceneObject& to) {
    hand->SetActive(true);
    hand->SetLocalPosition(SeenFrom(*hand->Parent(), from));
    // Only the height changes, so the hand keeps the x of its starting place. One round takes two
    // seconds: one moving, one resting.
    Sequence(hand)
        .Append(MoveLocalYTo(hand, SeenFrom(*hand->Parent(), to).y, 1_s))
        .AppendInterval(1_s)
        .SetLoops(Endless)
        .SetRealTime();
}

// ---- Text

void UIPopupTutorial::ShowText(const TutorialData& step) {
    // This also keeps PlaceText from using the null container that stands for None.
    if (step.DialoguePosition == TutorialDialoguePosition::None) return;
    PlaceText(step);
    toggleShowThisAgain->object->SetActive(step.IsShowCheckbox_ShowThisAgain);
    toggleShowThisAgain->SetOnSilently(_tutorial->ShowThisAgain());

    const std::string& description = _tutorial->Description();
    auto entry = G::TableLocalization()->GetLocalizedStringFromEntryReference(description);
    // The raw entry name is set first and stays visible if no localized string is found.
    tutorialText->SetText(description);
    if (entry) {
        entry->arguments = {G::Player().InventoryToPlatinumKeyRequired()};  // the only number that texts name
        G::TableLocalization()->SetStringFormat(tutorialText, *entry);
    } else {
        CDebug::LogError("Localized String not found [", description, "]");
    }
    ShowPart(canvasGroupDialoguePanel);
}

// The text leaves room for the target, and so does its narrator for what is highlighted, or not darkened.
void UIPopupTutorial::PlaceText(const TutorialData& step) {
    using enum TutorialDialoguePosition;
    TutorialDialoguePosition position = step.DialoguePosition;
    bool isHighlight = step.BackgroundLayerType == TutorialBackgroundLayerType::LayerHighlight;
    const SceneObject* target = TargetOf(step);
    // A highlight step without a pressable target is placed by the first control it highlights.
    if (!target && isHighlight && !step.ListHighlightTarget.empty())
        target = step.ListHighlightTarget.front();
    float narratorX = -670;  // also after a step that had it on the right
    if (target && step.IsAutoDialoguePosition) {
        Vector2 place = SeenFrom(*object, *target);
        bool isAbove = isHighlight ? place.y > 0 : place.y >= 0;
        // A highlight overrides the requested position, while a cut-out leaves Middle alone. A
        // cut-out step that asks for Top, with its target at y = 200, gets Bottom.
        if (isHighlight || position != Middle) position = isAbove ? Bottom : Top;
        // The narrator stands on the left unless something lit lies there. A highlight at x = -300
        // moves it to 670; a cut-out without dimming at the same place moves it to 830, or to 670
        // if the text is in the middle.
        if ((isHighlight || !step.IsCutoutOverlayVisible) && place.x <= 0)
            narratorX = isHighlight || position == Middle ? 670 : 830;  // beside what stays lit
    }
    SceneObject* narrator = narratorImage->object;
    narrator->SetAnchoredPosition({narratorX, narrator->AnchoredPosition().y});
    // Indexed by the enum's value, so the order must match TutorialDialoguePosition: None, Top,
    // Middle, Bottom.
    SceneObject* containers[] = {nullptr, containerDialogueTop, containerDialogueMiddle,
                                 containerDialogueBottom};
    textFrameRT->SetParent(containers[int(position)], Placement::KeepLocal);
}
