/*
 * Switches the profile between a connected and a disconnected wallet and lists its NFTs. The two
 * buttons only flip this display. AddNFT takes an item from the pool, gives it a click handler
 * that fills and opens the one shared panel, and then puts the display in the connected state.
 */
#include "characters/inventory/profile/ProfileWallet.h"

#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(ProfileWallet)
REGISTER_CLASS(PanelInventoryChooseNFT)

void ProfileWallet::Awake() {
    _poolNFTItem.Init("ButtonNFTItem", nftAvatarPrefab, nftContainer);
    connectWalletButton->OnClick += {this, [this] { OnWalletStatusChange(true); }};
    disconnectWalletButton->OnClick += {this, [this] { OnWalletStatusChange(false); }};
    OnWalletStatusChange(false);
}

void ProfileWallet::OnWalletStatusChange(bool isConnected) {
    connectWalletButton->object->SetActive(!isConnected);
    disconnectWalletButton->object->SetActive(isConnected);
    // A connected wallet without active items still shows the banner. The count needs the pool, so
    // Awake sets that up first.
    bool hasNFTs = isConnected && _poolNFTItem.CountActiveObject() > 0;
    nftScrollViewGO->SetActive(hasNFTs);
    nftBannerImage->object->SetActive(!hasNFTs);
}

void ProfileWallet::AddNFT(std::shared_ptr<Sprite> picture, const std::string& name) {
    ChooseAvatarItem* item = _poolNFTItem.GetNewObject();
    item->UpdateCharNFT(picture, name);
    item->avatarButton->OnClick += {this, [this, picture, name] {
                                        nftPanel->charImage->sprite = picture;
                                        TableLocalizationManager::SetPlainText(nftPanel->charNameText, name);
                                        nftPanel->Show();
                                    }};
    OnWalletStatusChange(true);
}
