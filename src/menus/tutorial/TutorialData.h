#pragma once

#include <memory>
#include <vector>

#include "menus/tutorial/TutorialType.h"
#include "platform/base/Callback.h"
#include "platform/base/Seconds.h"
#include "platform/object/SceneObject.h"

class Sprite;

ENUM(TutorialDialoguePosition, None, Top, Middle, Bottom)

// What lies between the screen and the text: nothing, a dimming layer, one with a lit hole over a target, or
// one with highlighted controls above it.
ENUM(TutorialBackgroundLayerType, None, LayerOpacity, LayerCutout, LayerHighlight)

// Their names for whoever writes many steps. Each has a `None`, which cannot stand alone beside the other's.
namespace TutorialStepNames {
using TutorialBackgroundLayerType::LayerOpacity, TutorialBackgroundLayerType::LayerCutout,
    TutorialBackgroundLayerType::LayerHighlight;
using TutorialDialoguePosition::Top, TutorialDialoguePosition::Middle, TutorialDialoguePosition::Bottom;
constexpr auto NoLayer = TutorialBackgroundLayerType::None;
}  // namespace TutorialStepNames

// The corner that it points to.
ENUM(ArrowPointing, automatic, bottomRight, bottomLeft, upperRight, upperLeft)

// An arrow that points at something. A plain object does for the usual one.
struct StructArrow {
    StructArrow(SceneObject* target, Vector3 offset = {}, ArrowPointing pointing = ArrowPointing::automatic,
                bool isAnimating = true, std::shared_ptr<Sprite> sprite = nullptr)
        : sprite(std::move(sprite)),
          rectTransform(target),
          isAnimating(isAnimating),
          pointing(pointing),
          offset(offset) {}

    std::shared_ptr<Sprite> sprite;  // null: the usual arrow
    Ref<SceneObject> rectTransform;
    bool isAnimating;
    ArrowPointing pointing;
    Vector3 offset;
};

// One step of a tutorial, as a screen asks for it:
//
//     using enum TutorialType;
//     using namespace TutorialStepNames;
//
//     auto step = std::make_shared<TutorialData>(TutorialHO_23, Top, LayerCutout, ladder);
//     step->ListArrow = {ladder};
//     step->CallbackExit = {this, OpenLadder};
//     G::Popup()->ShowTutorialWithData(step);
//
// A step that may not be shown, because its tutorial is completed or switched off, calls CallbackExit
// immediately, so that chains go on and buttons act. One that comes while another tutorial runs is dropped.
struct TutorialData {
    // `target` is what the layer shows: the cut-out's or the highlight's.
    explicit TutorialData(TutorialType type,
                          TutorialDialoguePosition position = TutorialDialoguePosition::Middle,
                          TutorialBackgroundLayerType layer = TutorialBackgroundLayerType::LayerOpacity,
                          SceneObject* target = nullptr);

    void SetHighLightTarget(SceneObject* target);  // the one that is pressed; highlighted like the others
    void AddHighLightObject(SceneObject* target);  // highlighted as well, on whatever canvas it lies
    void SetCutoutTarget(SceneObject* target) { CutoutTarget = target; }

    TutorialType Type;
    Action CallbackStart;    // its content begins to show
    Action CallbackExecute;  // the player has closed it: do what it taught
    Action CallbackExit;     // last of all: the next step
    Action CallbackPressed;  // in its place when the player has pressed the target itself: do what that says

    TutorialDialoguePosition DialoguePosition;
    bool IsAutoDialoguePosition = true;  // moves the text away from the target
    TutorialBackgroundLayerType BackgroundLayerType;
    Ref<SceneObject> CutoutTarget;
    bool IsCutoutOverlayVisible = true;  // dims around the hole
    Ref<SceneObject> HighlightTarget;
    std::vector<Ref<SceneObject>> ListHighlightTarget;
    std::vector<StructArrow> ListArrow;
    // Read in pairs: an arrow moves from the first to the second and back.
    std::vector<Ref<SceneObject>> ListArrowPlacement;

    // What holds it back
    bool IsNotOverlappingPopup = false;  // until no popup is open
    bool IsWaiting = false;              // until UIPopupTutorial::SetTutorialDataIsWaitingFinished
    Seconds timeDelay;                   // and then for so long

    // What closes it. Without a target to press it is always the close layer.
    bool IsEnableHitButton = true;    // a press on the target
    bool IsEnableCloseLayer = false;  // a tap anywhere, a moment later
    bool IsShowCheckbox_ShowThisAgain = false;
};
