#pragma once

#include "characters/Character.h"
#include "characters/cards/ButtonCharacterGallery.h"
#include "platform/ui/InputField.h"
#include "ui/widgets/TileGrid.h"

class Episode;

// The whole cast beside the awards, or those who came in one episode.
class UIMenuCharacterAward : public Component {
public:
    CLASS(UIMenuCharacterAward, Component)
    FIELDS(prefabButtonCharacterGallery, containerCharacterGallery, buttonNextEpisode, buttonPreviousEpisode,
           buttonSort, textTitle, textSortBy, textNotification, inputTextFind)
    METHODS(FindCharacter)

    MEMBER_ENUM(SortType, all, episode, max)
    MEMBER_ENUM(ButtonAction, nextEpisode, prevEpisode, sort, find, exit)

    void UpdateGallery();
    void FindCharacter();  // of the name that was typed, in the whole cast or the episode
    void UI_PressedButton(ButtonAction action);

    Ref<ButtonCharacterGallery> prefabButtonCharacterGallery;
    Ref<TileGrid> containerCharacterGallery;
    Ref<Button> buttonNextEpisode, buttonPreviousEpisode, buttonSort;
    Ref<Text> textTitle, textSortBy, textNotification;
    Ref<InputField> inputTextFind;
    bool isAnimating = false;  // buttons refuse meanwhile

protected:
    void Awake() override;
    void OnEnable() override;

private:
    void UpdateGallery(const std::vector<Character*>& characters);
    void FillCard(ButtonCharacterGallery& card, int place);
    void OnCharacterPressed(int ID);
    void GoToEpisode(Episode* episode);
    void ToggleSort();

    SortType _sortType = SortType::all;
    int _episodeID = 0;                  // none
    std::vector<Ref<Character>> listed;  // other screens change the manager's list
};
