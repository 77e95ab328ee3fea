#include "characters/inventory/collections/PanelInventoryCollectionDrones.h"

REGISTER_CLASS(PanelInventoryCollectionDrones)
