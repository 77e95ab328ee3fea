/*
 * Plays the rows of steps as a chain, in which the exit callback of one tutorial calls ShowStep
 * with the next index.
 */
#include "devtools/samples/SampleTutorials.h"

#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialData.h"
#include "menus/tutorial/TutorialManager.h"

REGISTER_CLASS(SampleTutorials)

using enum TutorialType;
using namespace TutorialStepNames;

static const struct {
    TutorialType tutorial;
    TutorialDialoguePosition text;
    TutorialBackgroundLayerType layer;
} steps[] = {
    {Tutorial_MainMenu_ChapterMenu, Middle, LayerOpacity},
    {TutorialHO_23, Top, LayerCutout},
    {Tutorial_MainMenu_Introduction, Top, LayerHighlight},
};

void SampleTutorials::ShowStep(size_t index) {
    // Ends the chain: with three rows, indices 0 to 2 show a step and 3 returns.
    if (index == std::size(steps)) return;
    const auto& [tutorial, text, layer] = steps[index];
    G::Tutorial().ResetTutorial(EnumName(tutorial));  // here they can be seen again and again

    auto step = std::make_shared<TutorialData>(tutorial, text, layer, object);
    // Only the highlighted step gets an arrow, aimed at the object this component lies on.
    if (layer == LayerHighlight) step->ListArrow = {object};
    step->CallbackExit = {this, [this, index] { ShowStep(index + 1); }};
    G::Popup()->ShowTutorialWithData(step);
}
