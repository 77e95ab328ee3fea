#include "hidden_object/level/units/AbstractCoreUnit.h"

#include <algorithm>

#include "hidden_object/level/CoreGameEngine.h"
#include "platform/base/Time.h"
#include "platform/tween/Animation.h"

REGISTER_CLASS(AbstractCoreUnit)

void AbstractCoreUnit::Init() {
    Initialized = true;
    Super::Init();
}

void AbstractCoreUnit::Register() {
    if (CoreGameEngine* engine = CoreGameEngine::myInstance()) engine->RegisterCoreUnit(this);
}

void AbstractCoreUnit::Unregister() {
    if (CoreGameEngine* engine = CoreGameEngine::myInstance()) engine->UnregisterCoreUnit(this);
}

void AbstractCoreUnit::PlayClip(const std::shared_ptr<AnimationClip>& clip) {
    auto animation = object->GetOrAddComponent<Animation>();
    if (!clip || !object->IsActive() || animation->IsPlaying()) return;
    animation->realTime = true;
    animation->playOnEnable = false;
    animation->clip = clip;
    animation->Play();
}

void AbstractCoreUnit::ShowTimeLeft(Image& bar, double startedTime, float seconds) {
    bar.fillAmount = std::max(1 - float(Time::RealNow() - startedTime) / seconds, 0.0f);
    bar.object->SetActive(bar.fillAmount > 0);
}
