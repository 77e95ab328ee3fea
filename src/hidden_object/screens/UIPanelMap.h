#pragma once

#include "hidden_object/screens/MapItem.h"
#include "menus/popups/UIPopup.h"
#include "platform/object/ObjectPool.h"

class Ability;
class Episode;

// The chapters of an episode, each on a card of its own.
class UIPanelMap : public UIPopup {
public:
    CLASS(UIPanelMap, UIPopup)
    FIELDS(cardTemplate, ContainerMapChapter, closeButton, prevButton, nextButton, episodeText, textMoney,
           textVivuziv)

    void Show() override;
    void UpdateChapters();
    void UpdateUI() override;
    void OnClickNextButton();
    void OnClickPrevButton();
    void OnClickClose();
    void OnBackKey() override { OnClickClose(); }
    void GoToMiniGame();  // the ladder of the current chapter, which closes to the map again

    Ref<MapItem> cardTemplate;
    Ref<SceneObject> ContainerMapChapter;  // the cards between the buttons to the other episodes
    Ref<Button> closeButton, prevButton, nextButton;
    Ref<Text> episodeText, textMoney, textVivuziv;

protected:
    void Awake() override;
    void OnEnable() override;
    void Start() override;
    void OnDisable() override;

private:
    void ChooseEpisode();
    void TurnTo(Episode* episode, int chapterID);
    void ShowCurrentChapter();
    void AbilityUpgradeFinished(Ability& ability);

    ObjectPool<MapItem> _poolMapItem;
    Ref<Episode> currentEpisode, prevEpisode, nextEpisode;
    bool isReset = true;  // the next Show begins with the episode that is played
};
