/*
 * Shows an album of the jukebox and leads the player from the purchase to listening. A click on
 * the buy button asks for confirmation, then Buy makes the purchase and starts the download. When
 * all files are there, the manager measures the tracks and the album begins to play. Init has to
 * come first, since the other methods use the album it sets.
 */
#include "audio/jukebox/MusicItem.h"

#include "audio/jukebox/MusicManager.h"
#include "economy/player/PlayerManager.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "story/screens/FetchPicture.h"

REGISTER_CLASS(MusicItem)

void MusicItem::Init(MusicAlbum& newAlbum) {
    album = &newAlbum;
    object->name = album->ImageName();
    FetchPicture(contentImage, album->ImageName(), loadingSG);
    title->SetText(album->Name());
    desc->SetText(album->Description());
    buttonBuy->OnClick += {this, &MusicItem::OnClickBuyButton};
    buttonSelect->OnClick += {this, &MusicItem::OnSelected};
    panelProgressBar->SetActive(false);
    ShowPrice();
}

int MusicItem::ID() const {
    return album->ID();
}

void MusicItem::ShowPrice() {
    bool isFree = album->Price() <= 0, isOwned = album->Bought();
    buyPrice->SetText(isFree ? "Free" : FormatNumber(album->Price(), "n0"));
    // A free album keeps its "Free" label even when owned. Others show the price only until they
    // are bought.
    buyPrice->object->SetActive(isFree || !isOwned);
    currencyIcon->ShowSprite(isFree || isOwned ? nullptr : G::UI()->GetSpriteCurrency(album->CurrencyType()));
    buttonBuy->object->SetActive(!isOwned);
    // An album without unlocked tracks has an empty list and can't be selected.
    buttonSelect->interactable = album->Count() > 0;
}

void MusicItem::OnSelected() {
    if (G::UI()->IsBlocked() || G::Music().CurrentAlbum() == album) return;
    G::Music().MoveToAlbum(ID());
    G::Player().Save().LastMusicAlbumId = ID();
    G::Music().GoOn();
}

// ---- Buying

void MusicItem::OnClickBuyButton() {
    if (G::UI()->IsBlocked()) return;
    CDebug::Log("[UIPanelMusicJukeBox].OnClickBuyButton: ", ID());
    if (album->Bought()) return;
    PopupData popup;
    popup.type = PopupType::Confirmation;
    popup.sDescription = "UIPopupConfirmation_BuyMusic";
    popup.sOptionYES = "TextYes";
    popup.sOptionNO = "TextNo";
    popup.callbackAccept = {this, &MusicItem::Buy};
    G::Popup()->AddPopup(popup);
}

void MusicItem::Buy() {
    if (!G::Music().Buy(*album, false)) return;
    ShowPrice();
    DownloadAlbum();
}

void MusicItem::DownloadAlbum() {
    panelProgressBar->SetActive(true);
    textLoading->SetText("UILoadingInitial_Downloading");
    listDownloadFiles.clear();
    for (const auto& music : album->ToList()) listDownloadFiles.push_back(music->MusicName());
    StartDownload();
}

void MusicItem::OnDownloadError(std::string value) {
    ShowRetryNotice(value, "UILoadingDialogue_OnDownloadError_Yes", "TextCancel");
}

void MusicItem::OnAllDownloadCompleted(DownloadJob& job) {
    Super::OnAllDownloadCompleted(job);
    panelProgressBar->SetActive(false);
    // Playing waits until the track lengths are known.
    G::Music().LoadMusics(*album, {this, &MusicItem::OnMeasured});
}

void MusicItem::OnMeasured() {
    // OnSelected ignores the album that is current already, so that one is continued directly.
    G::Music().CurrentAlbum() == album ? G::Music().GoOn() : OnSelected();
}
