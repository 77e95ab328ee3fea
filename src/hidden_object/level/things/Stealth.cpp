// How things hide in stealth mode.

#include <algorithm>

#include "hidden_object/level/things/HiddenObject.h"
#include "platform/draw/SpriteRenderer.h"

void HiddenObject::SetMaterial(const std::shared_ptr<Material>& material) {
    picture->material = material ? material->Copy() : nullptr;
    SetStealthiness(_currentStealthStrength);
}

void HiddenObject::TweenStealth(float seconds, float targetStrength, Change change, float delay) {
    AddStealth();
    float former = _stealthTargetStrength;
    _stealthTargetStrength = change == Change::OnlyMore   ? std::max(former, targetStrength)
                             : change == Change::OnlyLess ? std::min(former, targetStrength)
                                                          : targetStrength;
    stealthChange.Kill();
    stealthChange = TweenTo(
        picture.Get(), [this] { return _currentStealthStrength; },
        [this](double value) { SetStealthiness(value); }, _stealthTargetStrength, Seconds(seconds));
    // In real time, so that what is found while time is frozen shows immediately.
    stealthChange.SetEase(Ease::Linear).SetDelay(Seconds(delay)).SetRealTime();
}

// A mask in the thing's own shape, in which the overlay of the whole level shows.
void HiddenObject::AddStealth() {
    if (_spriteMask || !picture->sprite) return;
    SceneObject* mask = SceneObject::Create("liquidProperty", picture->object);
    const Sprite& sprite = *picture->sprite;
    Vector2 size = picture->object->Size();
    float scale = std::min(size.x / float(sprite.Width()), size.y / float(sprite.Height()));
    mask->SetLocalScale({scale, scale, 1});
    _spriteMask = mask->AddComponent<SpriteMask>();
    _spriteMask->sprite = picture->sprite;
    _spriteMask->SetEnabled(false);
}

void HiddenObject::SetStealthiness(float strength) {
    _currentStealthStrength = strength;
    if (picture->material) picture->material->SetFloat("_DissolveBlend", strength);
    if (_spriteMask) _spriteMask->SetEnabled(strength > 0.5f);
}
