#include "characters/awards/UIMenuCharacterAward.h"

#include "characters/CharacterManager.h"
#include "story/managers/EpisodeManager.h"
#include "ui/framework/UIManager.h"
#include "ui/localization/TableLocalizationManager.h"
#include "ui/popups/UIPopupManager.h"

REGISTER_CLASS(UIMenuCharacterAward)

void UIMenuCharacterAward::Awake() {
    const std::pair<Button*, ButtonAction> controls[] = {{buttonNextEpisode, ButtonAction::nextEpisode},
                                                         {buttonPreviousEpisode, ButtonAction::prevEpisode},
                                                         {buttonSort, ButtonAction::sort}};
    for (auto [button, action] : controls)
        button->OnClick += {this, [this, action = action] { UI_PressedButton(action); }};
    containerCharacterGallery->SetUp<ButtonCharacterGallery>(
        prefabButtonCharacterGallery,
        [this](ButtonCharacterGallery& card, int place) { FillCard(card, place); });
}

void UIMenuCharacterAward::OnEnable() {
    UpdateGallery();
}

// ---- The list

// Everybody of the present order, whatever was looked for before.
void UIMenuCharacterAward::UpdateGallery() {
    inputTextFind->SetTextSilently("");
    EpisodeManager& episodes = G::Episode();
    const Episode* episode = _sortType == SortType::episode ? episodes.GetEpisode(_episodeID) : nullptr;
    textTitle->SetText(episode ? episode->Name() : "UIMenuCharacterAward_Title");
    textSortBy->SetText(_sortType == SortType::episode ? "UIMenuCharacterAward_SortBy_All"
                                                       : "UIMenuCharacterAward_SortBy_Episode");
    buttonNextEpisode->object->SetActive(episode && episodes.GetNextEpisode(_episodeID));
    buttonPreviousEpisode->object->SetActive(episode && episodes.GetPreviousEpisode(_episodeID));

    G::Character().FindByEpisode(_episodeID, "");
    UpdateGallery(G::Character().Sort());
}

void UIMenuCharacterAward::UpdateGallery(const std::vector<Character*>& characters) {
    listed.assign(characters.begin(), characters.end());
    textNotification->object->SetActive(listed.empty());
    textNotification->SetText(inputTextFind->GetText().empty() ? "UIMenuCharacterGallery_Notification_NewChar"
                                                               : "UIMenuCharacterAward_NoResult");
    containerCharacterGallery->Show(int(listed.size()));
}

void UIMenuCharacterAward::FillCard(ButtonCharacterGallery& card, int place) {
    const Ref<Character>& character = listed[size_t(place)];
    if (!character) return;  // another saved game has come, with a cast of its own
    card.Init(*character, true);
    card.OnCharacterPressed -= {this, &UIMenuCharacterAward::OnCharacterPressed};
    card.OnCharacterPressed += {this, &UIMenuCharacterAward::OnCharacterPressed};
}

void UIMenuCharacterAward::OnCharacterPressed(int ID) {
    if (Character* character = G::Character().GetCharacter(ID)) G::Popup()->ShowCharacterCard(character);
}

// ---- The player looks for somebody

void UIMenuCharacterAward::FindCharacter() {
    const Episode* episode = G::Episode().GetEpisode(_episodeID);
    if (episode)
        G::TableLocalization()->SetStringFormat(
            textTitle, {"String-Ballot", "UIMenuCharacterAward_SearchIn", {episode->Name()}});
    else
        textTitle->SetText("UIMenuCharacterAward_SearchAll");
    G::Character().FindByEpisode(_episodeID, inputTextFind->GetText());
    UpdateGallery(G::Character().Sort());
}

void UIMenuCharacterAward::UI_PressedButton(ButtonAction action) {
    if (isAnimating || G::UI()->IsBlocked()) return;
    switch (action) {
        case ButtonAction::nextEpisode: return GoToEpisode(G::Episode().GetNextEpisode(_episodeID));
        case ButtonAction::prevEpisode: return GoToEpisode(G::Episode().GetPreviousEpisode(_episodeID));
        case ButtonAction::sort: return ToggleSort();
        case ButtonAction::find: return FindCharacter();
        case ButtonAction::exit: return G::UI()->ChangeState(StateMenu::home);
    }
}

void UIMenuCharacterAward::GoToEpisode(Episode* episode) {
    if (episode) _episodeID = episode->ID();
    UpdateGallery();
}

void UIMenuCharacterAward::ToggleSort() {
    const Episode* current = G::Episode().CurrentEpisode();
    bool toEpisode = _sortType == SortType::all && current;
    _sortType = toEpisode ? SortType::episode : SortType::all;
    _episodeID = toEpisode ? current->ID() : 0;
    UpdateGallery();
}
