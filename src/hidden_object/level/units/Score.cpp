#include "hidden_object/level/units/Score.h"

#include "hidden_object/level/units/ScoreIndicator.h"
#include "platform/object/SpawnPool.h"
#include "ui/localization/TableLocalizationManager.h"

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

// Beside the panel, so that neither the picture's frame nor what stands in front of the thing hides it.
ScoreIndicator* Score::Indicate() const {
    return Spawn(ScoreIndicatorTemplate, {.parent = object->Parent()})->GetComponent<ScoreIndicator>();
}

void Score::ShowAdded(float amount, SceneObject* target) {
    if (target) Indicate()->ShowAdded(amount, target, {0.25f, 0, 0});
}

void Score::ShowMistake(const char* entry, SceneObject* target) {
    constexpr Vector3 beside{-2.7f, -0.6f, 0};  // not over the drones
    Indicate()->ShowMistake(G::TableLocalization()->GetLocalizedString(entry), target, beside);
}

void Score::SetRemaining(int amount) {
    ItemsRemainingText->SetText(std::to_string(amount));
}
