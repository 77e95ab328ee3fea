#pragma once

#include "hidden_object/level/things/HiddenObject.h"
#include "platform/ui/Text.h"

// Pays for what is found: the more, the better the belt's stage and the longer the run of good ones. Mistakes
// cost points and end such runs.
class ComboBar : public AbstractCoreUnit {
public:
    CLASS(ComboBar, AbstractCoreUnit)
    FIELDS(purpleExplosions, waterExplosions, fireExplosions, ComboBoxImage, ComboLabel, boxStates)
    OPTIONAL(boxStates)

    static ComboBar* myInstance();  // none outside of a level

    // A thing was found at this star stage; below 0 means the belt's. Without a thing: a drone has become
    // full.
    ScoreCashPair StartCombo(HiddenObject* hiddenObject, int starRating);
    // A drone got this many things of its colour.
    void AddMatchingColorScore(AbstractCoreUnit* origin, ScoreCashPair scoreCashPair, int matches);
    void AddPenalty(SceneObject* origin, int penalty);  // below 0; 0 means the usual one
    void ReduceCombo(int currentStarRating);
    void UpdateComboBox();

    // ---- Set by its template
    std::vector<Ref<SceneObject>> purpleExplosions, waterExplosions, fireExplosions;
    Ref<Image> ComboBoxImage;
    Ref<Text> ComboLabel;
    std::vector<Ref<SceneObject>> boxStates;  // shown one at a time: none, purple, water, fire

protected:
    void OnEnable() override;
    void OnDisable() override;
};
