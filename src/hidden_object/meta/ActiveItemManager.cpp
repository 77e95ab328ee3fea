#include "hidden_object/meta/ActiveItemManager.h"

REGISTER_CLASS(ActiveItemManager)

ActiveItemManager& G::ActiveItem() {
    return ActiveItemManager::Instance();
}
