/*
 * Registers the news engine's class and gives access to its instance.
 */
#include "accounts/NewsManager.h"

REGISTER_CLASS(NewsManager)

NewsManager& G::News() {
    return NewsManager::Instance();
}
