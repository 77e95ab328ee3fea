#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/HOScriptableData.h"
#include "hidden_object/level/things/HiddenObject.h"
#include "platform/draw/SpriteRenderer.h"
#include "platform/text/Random.h"

void GameHiddenObject::HideObject(HiddenObject& thing) {
    thing.SetMaterial(DissolveMaterial);
    if (thing.isSelected) return;  // the player did not wait for "GO"
    // Each at its own pace, so that they do not vanish in step.
    thing.TweenStealth(Random::Shared().Range(2.0f, 3.0f), 0.95f);
}

void GameHiddenObject::HideObjects() {
    if (!HOScriptableData::myInstance()->IsStealthMode()) return;
    for (HiddenObject* thing : GetAllHiddenObjects()) HideObject(*thing);
    AddStealthOverlay();
}

// It shimmers over the whole picture, but shows only where a thing hides: each has a mask of its own.
void GameHiddenObject::AddStealthOverlay() {
    SceneObject* stealth = SceneObject::Create("stealthGO", _gameHiddenObject);
    auto overlay = stealth->AddComponent<SpriteRenderer>();
    overlay->sprite = StealthSprite;
    overlay->material = StealthMaterial;
    overlay->onlyInMasks = true;
    // Of pairs it shows hardly more than the place: clear outlines would tell which belong together.
    if (HOScriptableData::myInstance()->gameMode == GameMode::Memory) overlay->color.a = 0.5f;
    if (StealthSprite)
        stealth->SetLocalScale(
            {1920 / float(StealthSprite->Width()), 1080 / float(StealthSprite->Height()), 1});
}
