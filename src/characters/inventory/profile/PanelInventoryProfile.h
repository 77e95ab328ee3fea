#pragma once

#include "characters/inventory/profile/ChooseAvatarItem.h"
#include "characters/inventory/profile/PanelInventoryChooseAvatar.h"
#include "platform/object/ObjectPool.h"
#include "ui/widgets/VirtualizedGrid.h"

// Who the player is, the commanders, and everybody met so far: the first page of the inventory.
class PanelInventoryProfile : public Component {
public:
    CLASS(PanelInventoryProfile, Component)
    FIELDS(playerNameText, playerImage, playerTypeImage, commanderContainer, npcContainer, noneYetGO,
           commanderPrefab, avatarPrefab, avatarPanel, characters, wallet)

    void Show();
    void UpdatePlayer();      // name and avatar
    void UpdateCommanders();  // who is available
    void OnClickAvatar(const ChooseAvatarItem& item);

    Ref<Text> playerNameText;
    Ref<Image> playerImage, playerTypeImage;
    Ref<SceneObject> commanderContainer;
    Ref<VirtualizedGrid> npcContainer;
    Ref<SceneObject> noneYetGO;  // in place of everybody else
    Ref<ChooseAvatarItem> commanderPrefab, avatarPrefab;
    Ref<PanelInventoryChooseAvatar> avatarPanel;
    Ref<SceneObject> characters, wallet;  // the view of everybody else, and what may take its lower part

protected:
    void Awake() override;
    void OnDisable() override;

private:
    void MakeRoomForWallet();
    void InitCommanders();
    void InitNPC();

    ObjectPool<ChooseAvatarItem> _poolCommanderItem;
};
