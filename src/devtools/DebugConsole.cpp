#include "devtools/DebugConsole.h"

#include "core/config/IGameConfig.h"
#include "platform/object/Lifecycle.h"
#include "platform/object/Template.h"

REGISTER_CLASS(DebugConsole)

DebugConsole* G::DebugConsole() {
    return ::DebugConsole::Instance();
}

DebugConsole* DebugConsole::Instance() {
    static Ref<DebugConsole> instance;
    if (Lifecycle::IsQuitting()) return nullptr;
    if (instance) return instance;
    instance = Instantiate<DebugConsole>("DebugConsole");
    if (instance) instance->object->KeepAcrossScenes();
    return instance;
}

void DebugConsole::Init() {
    object->SetActive(G::GameConfig().IsUsingDebugConsole());
}
