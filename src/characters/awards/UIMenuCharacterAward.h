#pragma once

#include "characters/cards/ButtonCharacterGallery.h"
#include "platform/ui/InputField.h"
#include "ui/widgets/VirtualizedGrid.h"

class Episode;

ENUM(ButtonAction, nextEpisode, prevEpisode, sort, find, exit)

// The whole cast beside the awards, or those who came in one episode.
class UIMenuCharacterAward : public Component {
public:
    CLASS(UIMenuCharacterAward, Component)
    FIELDS(wall, prefabButtonCharacterGallery, containerCharacterGallery, buttonNextEpisode,
           buttonPreviousEpisode, textTitle, textSortBy, textNotification, inputTextFind)
    METHODS(UI_PressedButton, FindCharacter)

    void UI_PressedButton(int value);  // a ButtonAction
    void UpdateGallery();
    void FindCharacter();  // of the name that was typed, in the whole cast or the episode

    Ref<Image> wall;
    Ref<ButtonCharacterGallery> prefabButtonCharacterGallery;
    Ref<VirtualizedGrid> containerCharacterGallery;
    Ref<Button> buttonNextEpisode, buttonPreviousEpisode;
    Ref<Text> textTitle, textSortBy, textNotification;
    Ref<InputField> inputTextFind;

protected:
    void OnEnable() override;

private:
    void GoToEpisode(const Episode* episode);  // null: stays where it is

    int _episodeID = 0;  // 0: the whole cast
};
