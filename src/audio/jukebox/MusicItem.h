#pragma once

#include "loading/UILoading.h"
#include "platform/ui/Button.h"

class MusicAlbum;

// An album of the jukebox: its cover, and its price until it is bought. Then it downloads the tracks behind a
// bar.
class MusicItem : public UILoading {
public:
    CLASS(MusicItem, UILoading)
    FIELDS(selectedGO, loadingSG, contentImage, title, desc, buttonBuy, buttonSelect, buyPrice, currencyIcon,
           panelProgressBar)

    void Init(MusicAlbum& newAlbum);
    int ID() const;
    void SetSelected(bool isSelected) { selectedGO->SetActive(isSelected); }

    Ref<SceneObject> selectedGO, loadingSG;
    Ref<Image> contentImage;
    Ref<Text> title, desc;
    Ref<Button> buttonBuy, buttonSelect;
    Ref<Text> buyPrice;
    Ref<Image> currencyIcon;
    Ref<SceneObject> panelProgressBar;

protected:
    void OnDownloadError(std::string value) override;
    void OnAllDownloadCompleted(DownloadJob& job) override;

private:
    using UILoading::Init;
    void ShowPrice();
    void OnSelected();
    void OnClickBuyButton();
    void Buy();
    void DownloadAlbum();
    void OnMeasured();

    Ref<MusicAlbum> album;
};
