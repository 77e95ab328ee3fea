#pragma once

#include "hidden_object/level/units/AbstractCoreUnit.h"
#include "platform/ui/Text.h"

// The level's points and how many things are left; new points float up where they were earned.
class Score : public AbstractCoreUnit {
public:
    CLASS(Score, AbstractCoreUnit)
    FIELDS(ScoreText, ItemsRemainingText, ScoreIndicatorTemplate)

    static Score* myInstance();  // null outside of a level

    void SetScore(float amount);
    void ShowAdded(float amount, SceneObject* target);  // null: nowhere
    void SetRemaining(int amount);

    Ref<Text> ScoreText, ItemsRemainingText;
    Ref<SceneObject> ScoreIndicatorTemplate;

protected:
    void OnEnable() override;

private:
    static inline Ref<Score> current;
};
