#include "characters/inventory/UIPanelInventoryNew.h"

REGISTER_CLASS(UIPanelInventoryNew)

void UIPanelInventoryNew::OnClickClose() {
    Hide();
}
