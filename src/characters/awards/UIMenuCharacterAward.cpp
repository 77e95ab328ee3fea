/*
 * Lists the cast as cards, either all of it or those of one episode, and searches within that
 * choice. The choice is kept in _episodeID, which the buttons change before UpdateGallery redraws
 * title, buttons and cards. A search leaves it alone and replaces only the title, the cards and
 * the notice.
 */
#include "characters/awards/UIMenuCharacterAward.h"

#include "characters/CharacterManager.h"
#include "menus/UIManager.h"
#include "story/managers/EpisodeManager.h"
#include "story/screens/FetchPicture.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(UIMenuCharacterAward)

void UIMenuCharacterAward::OnEnable() {
    // A wall that is already enabled is not faded in again when the menu reopens.
    if (!wall->IsEnabled()) StartRoutine(FadeInWhenDrawn(wall));
    UpdateGallery();
}

void UIMenuCharacterAward::UI_PressedButton(int value) {
    if (G::UI()->IsBlocked()) return;
    EpisodeManager& episodes = G::Episode();
    switch (ButtonAction(value)) {
        case ButtonAction::nextEpisode: return GoToEpisode(episodes.GetNextEpisode(_episodeID));
        case ButtonAction::prevEpisode: return GoToEpisode(episodes.GetPreviousEpisode(_episodeID));
        case ButtonAction::sort:
            // Works as a switch: from the whole cast to the current episode, and from an episode
            // back to the whole cast.
            if (_episodeID == 0) return GoToEpisode(episodes.CurrentEpisode());
            _episodeID = 0;
            return UpdateGallery();
        case ButtonAction::find: return FindCharacter();
        case ButtonAction::exit: return G::UI()->ChangeState(StateMenu::home);
    }
}

void UIMenuCharacterAward::GoToEpisode(const Episode* episode) {
    if (episode) _episodeID = episode->ID();
    // Runs for a null episode too, so the list is redrawn and a typed search is dropped even when
    // the episode stays the same.
    UpdateGallery();
}

// ---- The list

// Everybody of the present order, whatever was looked for before.
void UIMenuCharacterAward::UpdateGallery() {
    inputTextFind->SetTextSilently("");
    EpisodeManager& episodes = G::Episode();
    const Episode* episode = episodes.GetEpisode(_episodeID);
    textTitle->SetText(episode ? episode->Name() : "UIMenuCharacterAward_Title");
    textSortBy->SetText(episode ? "UIMenuCharacterAward_SortBy_All" : "UIMenuCharacterAward_SortBy_Episode");
    // Without an episode both arrows are hidden; with one, each shows only if there is an episode
    // on its side.
    buttonNextEpisode->object->SetActive(episode && episodes.GetNextEpisode(_episodeID));
    buttonPreviousEpisode->object->SetActive(episode && episodes.GetPreviousEpisode(_episodeID));
    // The result is not used here: the call replaces the previous search in the manager before
    // Sort() supplies the cards.
    G::Character().FindByEpisode(_episodeID, "");
    ShowCards(containerCharacterGallery, prefabButtonCharacterGallery, G::Character().Sort());
    textNotification->object->SetActive(false);
}

void UIMenuCharacterAward::FindCharacter() {
    if (const Episode* episode = G::Episode().GetEpisode(_episodeID))
        G::TableLocalization()->SetStringFormat(
            textTitle, {"String-Ballot", "UIMenuCharacterAward_SearchIn", {episode->Name()}});
    else
        textTitle->SetText("UIMenuCharacterAward_SearchAll");
    const std::vector<Character*>& found = G::Character().FindByEpisode(_episodeID, inputTextFind->GetText());
    ShowCards(containerCharacterGallery, prefabButtonCharacterGallery, found);
    textNotification->object->SetActive(found.empty());
}
