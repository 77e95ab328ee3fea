#include "devtools/Tester.h"

#include "core/engine/G.h"
#include "core/engine/GameEngine.h"

REGISTER_CLASS(Tester)

void Tester::Initialize() {
    G::Engine()->OnInitialized += {this, &Tester::OnEngineInitialized};
    G::Engine()->OnStarted += {this, &Tester::OnEngineStarted};
}

void Tester::OnEngineInitialized(IEngine&) {}

void Tester::OnEngineStarted(IEngine&) {
    CDebug::Log("[Tester].Game Engine Started");
}
