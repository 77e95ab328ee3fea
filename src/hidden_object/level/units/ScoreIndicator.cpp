/*
 * Shows one change of points at a target and then gives itself back with Despawn. ShowAdded places
 * the number, pushes it inside its parent's width and starts the routine that fades it. The text
 * is emptied on enabling and on disabling, so a reused indicator does not start with its former
 * number.
 */
#include "hidden_object/level/units/ScoreIndicator.h"

#include <algorithm>
#include <cmath>

#include "platform/base/Time.h"
#include "platform/object/SpawnPool.h"
#include "platform/text/Format.h"
#include "platform/ui/Canvas.h"

REGISTER_CLASS(ScoreIndicator)

void ScoreIndicator::OnEnable() {
    Super::OnEnable();
    AddedScore->SetText("");
}

void ScoreIndicator::OnDisable() {
    Super::OnDisable();
    AddedScore->SetText("");
}

// Drones stand at its edge.
void ScoreIndicator::KeepOnScreen() {
    Rect screen = object->Parent()->LocalRect();
    float half = object->Size().x / 2;
    Vector3 position = object->LocalPosition();
    // The left limit is applied last, so it wins when the number is wider than the screen.
    position.x = std::max(std::min(position.x, screen.x + screen.width - half), screen.x + half);
    object->SetLocalPosition(position);
}

void ScoreIndicator::ShowAdded(float amount, SceneObject* target, Vector3 offset) {
    if (amount == 0) return Despawn(object);
    object->SetPosition(target->Position() + offset);
    KeepOnScreen();
    AddedScore->SetText(Format(amount > 0 ? "+{0:0.00}" : "{0:0.00}", amount));
    StartRoutine(ShowAddedScore(amount > 0));
}

Routine ScoreIndicator::ShowAddedScore(bool positive) {
    AddedScore->color = positive ? PositiveColor : NegativeColor;
    auto group = object->GetOrAddComponent<CanvasGroup>();
    group->alpha = 1;
    for (float alpha = 1; alpha > 0.1f;) {
        co_await NextFrame();
        // One step is 0.0133 real seconds, which makes the fade nearly independent of the frame
        // rate: a frame of 0.0266 seconds counts as two steps.
        float steps = float(Time::RealDelta() / 0.0133);
        alpha *= std::pow(alpha >= 0.6f ? 0.98f : 0.96f, steps);
        // Down to 0.6 alpha is just a clock: the number stands still and fully visible for about
        // 26 steps, a third of a second.
        if (alpha >= 0.6f) continue;
        object->SetPosition(object->Position() + Vector3(0, 0.005f * steps, 0));
        group->alpha = alpha;
    }
    Despawn(object);
}
