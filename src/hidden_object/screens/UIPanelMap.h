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
           textVivuziv, wall)

    void Show() override;
    bool ShowFinish() override;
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
    Ref<Image> wall;  // off until it is drawn, which takes a while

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
    Routine OpenFinishedChests();  // one after the other
    ButtonChestItem* FindFinishedChest() const;
    bool IsOnTop() const;  // no other popup is open

    ObjectPool<MapItem> _poolMapItem;
    Ref<Episode> currentEpisode, prevEpisode, nextEpisode;
    bool isReset = true;  // the next Show begins with the episode that is played
    RoutineHandle chests;
};
