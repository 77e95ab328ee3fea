#include "hidden_object/level/units/Score.h"

#include "hidden_object/level/units/ScoreIndicator.h"
#include "platform/object/SpawnPool.h"

REGISTER_CLASS(Score)

Score* Score::myInstance() {
    return current;
}

void Score::OnEnable() {
    Super::OnEnable();
    current = this;
    SetScore(0);
    SetRemaining(0);
}

void Score::SetScore(float amount) {
    ScoreText->SetText(std::to_string(int(amount)));  // as the level's end counts it
}

void Score::ShowAdded(float amount, SceneObject* target) {
    if (!target) return;
    // Beside the panel, so that neither the picture's frame nor what stands in front of the thing hides it.
    SceneObject* number = Spawn(ScoreIndicatorTemplate, {.parent = object->Parent()});
    number->GetComponent<ScoreIndicator>()->ShowAdded(amount, target, {0.25f, 0, 0});
}

void Score::SetRemaining(int amount) {
    ItemsRemainingText->SetText(std::to_string(amount));
}
