/*
 * Fills in the targets of a tutorial step: the constructor hands its one target to the cut-out or
 * to the highlight, as the layer asks, and leaves it unused for the other layers.
 */
#include "menus/tutorial/TutorialData.h"

#include "core/engine/CDebug.h"

TutorialData::TutorialData(TutorialType type, TutorialDialoguePosition position,
                           TutorialBackgroundLayerType layer, SceneObject* target)
    : Type(type), DialoguePosition(position), BackgroundLayerType(layer) {
    if (layer == TutorialBackgroundLayerType::LayerCutout) SetCutoutTarget(target);
    // Without the null check, a highlight step made without a target would log a warning.
    if (layer == TutorialBackgroundLayerType::LayerHighlight && target) SetHighLightTarget(target);
}

void TutorialData::SetHighLightTarget(SceneObject* target) {
    HighlightTarget = target;
    AddHighLightObject(target);
}

void TutorialData::AddHighLightObject(SceneObject* target) {
    if (!target) {
        CDebug::LogWarning("UIPopupTutorial AddHighLightObject transformValue NULL");
        return;
    }
    ListHighlightTarget.push_back(target);
}
