#include "backend/FirebaseManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(FirebaseManager)

FirebaseManager& G::Firebase() {
    return FirebaseManager::Instance();
}

void FirebaseManager::PreInit() {
    Super::PreInit();
}

void FirebaseManager::InitializeEngine() {
    if (!Initialized()) Super::InitializeEngine();
}

std::string FirebaseManager::ToText() const {
    return ClassName();
}

bool FirebaseManager::Accept(const ClassInfo& eventType) {
    return &eventType == &StaticClass();
}

void FirebaseManager::OnEventCalled(EventItem&) {}
