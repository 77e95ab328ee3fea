#include "hidden_object/level/units/AbstractCoreUnit.h"

#include "hidden_object/level/CoreGameEngine.h"
#include "platform/base/Time.h"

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

Routine AbstractCoreUnit::UpdateCycle() {
    lastUpdate = Time::Now();
    processing = false;
    co_return;
}
