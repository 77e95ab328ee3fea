#pragma once

#include "platform/object/ObjectPool.h"
#include "platform/ui/Image.h"
#include "ui/framework/UIPanel.h"
#include "ui/widgets/ButtonText.h"

class Episode;

// The page of the home menu with the episodes of the current story. One of them is shown large: its chapters
// are behind it, or its price.
class UIPanelEpisodes : public UIPanel {
public:
    CLASS(UIPanelEpisodes, UIPanel)
    FIELDS(buttonEpisode, containerEpisode, panelLock, iconLoading, imagePreview, imageCurrency, buttonClose,
           buttonUnlock, buttonChapters, textTitle, textPrice, textUnlock, textChapters, textLocked)

    void Show() override;
    void UpdateUI() override;
    void UpdateLocalization() override;

    Ref<ButtonText> buttonEpisode;  // template
    Ref<SceneObject> containerEpisode;
    Ref<SceneObject> panelLock, iconLoading;
    Ref<Image> imagePreview, imageCurrency;
    Ref<Button> buttonClose, buttonUnlock, buttonChapters;
    Ref<Text> textTitle, textPrice, textUnlock, textChapters;
    Ref<Text> textLocked;  // says what opens the episode

protected:
    void Awake() override;

private:
    void UpdateEpisodeList();
    void UpdateEpisodeOverview(Episode* shown);
    void UpdateButtons();
    void OnButtonEpisodePressed(ButtonText* button);
    void ButtonPressedChapters();
    void ButtonPressedUnlockEpisode();
    void ButtonPressedClose();
    bool AcceptsInput() const;

    ObjectPool<ButtonText> pool;
    std::vector<Episode*> episodes;  // as their buttons
    Ref<Episode> episode;            // shown large
};
