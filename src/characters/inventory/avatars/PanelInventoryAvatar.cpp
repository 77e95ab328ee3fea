#include "characters/inventory/avatars/PanelInventoryAvatar.h"

REGISTER_CLASS(PanelInventoryAvatar)

void PanelInventoryAvatar::UpdateUI() {}

void PanelInventoryAvatar::RefreshSelectedStatus() {}
