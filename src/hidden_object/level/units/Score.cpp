#include "hidden_object/level/units/Score.h"

#include "hidden_object/level/units/ScoreIndicator.h"
#include "platform/object/SpawnPool.h"
#include "platform/text/Format.h"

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
    ScoreText->SetText(Format("{0:0}", amount));
}

// Beside the panel, so that neither the picture's frame nor what stands in front of the thing hides it.
void Score::ShowAdded(float amount, SceneObject* target) {
    if (!target) return;
    SceneObject* indicator = Spawn(ScoreIndicatorTemplate, {.parent = object->Parent()});
    indicator->GetComponent<ScoreIndicator>()->ShowAdded(amount, target, {0.25f, 0, 0});
}

void Score::SetRemaining(int amount) {
    ItemsRemainingText->SetText(std::to_string(amount));
}
