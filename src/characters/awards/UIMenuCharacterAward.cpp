#include "characters/awards/UIMenuCharacterAward.h"

#include "characters/CharacterManager.h"
#include "menus/UIManager.h"
#include "story/managers/EpisodeManager.h"
#include "story/screens/FetchPicture.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(UIMenuCharacterAward)

void UIMenuCharacterAward::Awake() {
    buttonNextEpisode->OnClick += {this, [this] { GoToEpisode(G::Episode().GetNextEpisode(_episodeID)); }};
    buttonPreviousEpisode->OnClick +=
        {this, [this] { GoToEpisode(G::Episode().GetPreviousEpisode(_episodeID)); }};
    buttonSort->OnClick +=
        {this, [this] { GoToEpisode(_episodeID ? nullptr : G::Episode().CurrentEpisode()); }};
}

void UIMenuCharacterAward::OnEnable() {
    if (!wall->IsEnabled()) StartRoutine(FadeInWhenDrawn(wall));
    UpdateGallery();
}

void UIMenuCharacterAward::GoToEpisode(const Episode* episode) {
    if (G::UI()->IsBlocked()) return;
    _episodeID = episode ? episode->ID() : 0;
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
    buttonNextEpisode->object->SetActive(episode && episodes.GetNextEpisode(_episodeID));
    buttonPreviousEpisode->object->SetActive(episode && episodes.GetPreviousEpisode(_episodeID));
    ShowFound();
}

void UIMenuCharacterAward::FindCharacter() {
    if (const Episode* episode = G::Episode().GetEpisode(_episodeID))
        G::TableLocalization()->SetStringFormat(
            textTitle, {"String-Ballot", "UIMenuCharacterAward_SearchIn", {episode->Name()}});
    else
        textTitle->SetText("UIMenuCharacterAward_SearchAll");
    ShowFound();
}

void UIMenuCharacterAward::ShowFound() {
    const std::string& name = inputTextFind->GetText();
    G::Character().FindByEpisode(_episodeID, name);
    const std::vector<Character*>& found = G::Character().Sort();
    ShowCards(containerCharacterGallery, prefabButtonCharacterGallery, found);
    textNotification->object->SetActive(found.empty());
    textNotification->SetText(name.empty() ? "UIMenuCharacterGallery_Notification_NewChar"
                                           : "UIMenuCharacterAward_NoResult");
}
