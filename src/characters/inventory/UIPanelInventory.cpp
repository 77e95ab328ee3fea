#include "characters/inventory/UIPanelInventory.h"

REGISTER_CLASS(UIPanelInventory)

void UIPanelInventory::OpenInventoryTo(PanelInventoryType) {}
void UIPanelInventory::OpenInventoryAvatar(Character&) {}
void UIPanelInventory::Hide(Action) {}
void UIPanelInventory::PreviewExpression(std::shared_ptr<Sprite>) {}
void UIPanelInventory::AvatarsRefreshSelectedStatus() {}
