#include "backend/FirebaseManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(FirebaseManager)

FirebaseManager& G::Firebase() {
    return FirebaseManager::Instance();
}
