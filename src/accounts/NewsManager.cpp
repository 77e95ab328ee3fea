#include "accounts/NewsManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(NewsManager)

NewsManager& G::News() {
    return NewsManager::Instance();
}
