#include "characters/inventory/profile/PanelInventoryProfile.h"

REGISTER_CLASS(PanelInventoryProfile)

void PanelInventoryProfile::Show() {}
