#pragma once

#include "hidden_object/level/units/AbstractCoreUnit.h"
#include "platform/ui/Text.h"

// A number that floats up from where points were won or lost, and fades.
class ScoreIndicator : public AbstractCoreUnit {
public:
    CLASS(ScoreIndicator, AbstractCoreUnit)
    FIELDS(AddedScore, PositiveColor, NegativeColor)

    void ShowAdded(float amount, SceneObject* target, Vector3 offset);

    Ref<Text> AddedScore;
    Color PositiveColor{0.1255f, 0.8627f, 0.1255f}, NegativeColor{0.8627f, 0.1255f, 0.1255f};

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void KeepOnScreen();
    Routine ShowAddedScore(bool positive);
};
