#include "hidden_object/meta/ActiveItemManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(ActiveItemManager)

ActiveItemManager& G::ActiveItem() {
    return ActiveItemManager::Instance();
}
