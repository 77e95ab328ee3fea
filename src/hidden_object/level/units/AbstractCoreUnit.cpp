#include "hidden_object/level/units/AbstractCoreUnit.h"

#include "hidden_object/level/CoreGameEngine.h"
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
    animation->playAtOnce = false;
    animation->clip = clip;
    animation->Play();
}
