#pragma once

#include "characters/inventory/profile/ChooseAvatarItem.h"
#include "characters/inventory/profile/PanelInventoryChooseNFT.h"
#include "platform/object/ObjectPool.h"

// The NFTs in the player's wallet, on the profile of games whose data has such things. No service brings any
// yet.
class ProfileWallet : public Component {
public:
    CLASS(ProfileWallet, Component)
    FIELDS(connectWalletButton, disconnectWalletButton, nftBannerImage, nftScrollViewGO, nftContainer,
           nftAvatarPrefab, nftPanel)

    void OnWalletStatusChange(bool isConnected);
    void AddNFT(std::shared_ptr<Sprite> picture, const std::string& name);

    Ref<Button> connectWalletButton, disconnectWalletButton;
    Ref<Image> nftBannerImage;  // in place of an empty list
    Ref<SceneObject> nftScrollViewGO, nftContainer;
    Ref<ChooseAvatarItem> nftAvatarPrefab;
    Ref<PanelInventoryChooseNFT> nftPanel;

protected:
    void Awake() override;

private:
    ObjectPool<ChooseAvatarItem> _poolNFTItem;
};
