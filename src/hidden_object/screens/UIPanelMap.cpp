/*
 * Shows the chapters of one episode as a row of cards, with arrows to the episodes beside it. Show
 * first chooses the episode and its neighbours, which UpdateChapters then reads to fill the row
 * from a pool and bring the current chapter into view. An arrow changes the current chapter and
 * runs Show again. Cards call back into this panel to ask whether it takes input, to close it or
 * to go on to the ladder.
 */
#include "hidden_object/screens/UIPanelMap.h"

#include <algorithm>

#include "core/engine/CDebug.h"
#include "economy/player/CurrencyBalance.h"
#include "economy/player/CurrencyEngine.h"
#include "hidden_object/meta/AbilityManager.h"
#include "hidden_object/upgrades/UIPanelTechUpgrade.h"
#include "menus/MenuNavigation.h"
#include "menus/UIManager.h"
#include "platform/ui/Layout.h"
#include "platform/ui/ScrollView.h"
#include "story/managers/ChapterManager.h"
#include "story/managers/EpisodeManager.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(UIPanelMap)

void UIPanelMap::Awake() {
    _poolMapItem.Init("Map Chapter", cardTemplate, ContainerMapChapter, 4);
    Super::Awake();
}

// Both subscriptions are taken back in OnDisable; otherwise a panel that is enabled again would be
// called twice for one event.
void UIPanelMap::OnEnable() {
    G::AbilityManager().eventUpgradeFinished += {this, &UIPanelMap::AbilityUpgradeFinished};
    G::Currency().OnCurrencyChanged += {this, &UIPanelMap::UpdateUI};
}

void UIPanelMap::Start() {
    closeButton->OnClick += {this, &UIPanelMap::OnClickClose};
    prevButton->OnClick += {this, &UIPanelMap::OnClickPrevButton};
    nextButton->OnClick += {this, &UIPanelMap::OnClickNextButton};
}

void UIPanelMap::OnDisable() {
    G::AbilityManager().eventUpgradeFinished -= {this, &UIPanelMap::AbilityUpgradeFinished};
    G::Currency().OnCurrencyChanged -= {this, &UIPanelMap::UpdateUI};
}

// ---- The episode

void UIPanelMap::Show() {
    ChooseEpisode();
    UpdateUI();
    Super::Show();
    UpdateChapters();
}

// Lets null through, so results of the episode manager can be passed in unchecked. What it returns
// has at least one chapter, which the arrows rely on.
static Episode* IfThere(Episode* episode) {
    return episode && episode->IsAvailable() && !episode->Chapters().empty() ? episode : nullptr;
}

void UIPanelMap::ChooseEpisode() {
    const EpisodeManager& episodes = G::Episode();
    int storyID = G::UI()->currentStoryID();
    Episode* played = episodes.GetCurrentEpisode();
    if (!currentEpisode || isReset) currentEpisode = played;
    // TurnTo clears the flag for a single Show. The next time the map is opened, it starts from
    // the played episode again.
    isReset = true;
    // The fallback is the first episode of the story: for story 2 that is id 20101. The title
    // below reverses this, so 20103 reads as episode 3.
    if (!IfThere(currentEpisode)) currentEpisode = episodes.GetEpisode(storyID * 10000 + 101);
    prevEpisode = nextEpisode = nullptr;
    if (!currentEpisode) return CDebug::LogNotice("UIPanelMap: the story has no episode");

    G::TableLocalization()->SetStringFormat(
        episodeText, {"String-Map", "EPISODE {0}", {currentEpisode->ID() - storyID * 10000 - 100}});
    prevEpisode = IfThere(episodes.GetPreviousEpisode(currentEpisode->ID()));
    auto chapters = played ? played->Chapters() : std::vector<Chapter*>();
    // The way forward also needs a visible chapter after the last one of the played episode.
    if (!chapters.empty() && G::Chapter().NextVisibleChapter(chapters.back()->ID()))
        nextEpisode = IfThere(episodes.GetNextEpisode(currentEpisode->ID()));
}

// To the chapter that was begun last there.
void UIPanelMap::OnClickNextButton() {
    if (!nextEpisode || !AcceptsInput()) return;
    std::vector<Chapter*> chapters = nextEpisode->Chapters();
    // Finds the first chapter not started and takes the one before it. If the first two of three
    // are started, that is the second; if none is, the first; if all are, the last.
    auto end = std::ranges::find_if_not(chapters, &Chapter::Started);
    TurnTo(nextEpisode, (end == chapters.begin() ? *end : *std::prev(end))->ID());
}

void UIPanelMap::OnClickPrevButton() {
    if (prevEpisode && AcceptsInput()) TurnTo(prevEpisode, prevEpisode->Chapters().back()->ID());
}

void UIPanelMap::TurnTo(Episode* episode, int chapterID) {
    currentEpisode = episode;
    isReset = false;
    // Has to come before Show, which looks up the current episode and marks the current chapter.
    G::Chapter().GoToChapter(chapterID);
    Show();
}

// ---- Its chapters

void UIPanelMap::UpdateChapters() {
    _poolMapItem.KillAll();
    // Without an episode the list is empty: the old cards are gone and both arrows are hidden.
    for (Chapter* chapter : currentEpisode ? currentEpisode->Chapters() : std::vector<Chapter*>()) {
        if (chapter->ID() == ChapterManager::PrologueID || !chapter->IsVisible()) continue;
        MapItem* card = _poolMapItem.GetNewObject();
        card->object->SetActive(true);
        card->Init(chapter, this);
    }
    prevButton->object->SetActive(prevEpisode);
    // The cards have just been taken anew, so the arrows are put back at the two ends.
    prevButton->object->SetAsFirstSibling();
    nextButton->object->SetActive(nextEpisode);
    nextButton->object->SetAsLastSibling();
    ShowCurrentChapter();
}

// In the middle, as far as there are others beside it.
void UIPanelMap::ShowCurrentChapter() {
    // Sizes and positions are read right below, so the layout must be up to date by then.
    Layout::Rebuild(ContainerMapChapter);
    SceneObject& window = *ContainerMapChapter->Parent();
    // Half of what sticks out, which is how far the row may move either way. A row of 1400 in a
    // window of 1000 gives 200: a card at 120 moves it by -120, one at 350 only by -200.
    float room = std::max(0.0f, ContainerMapChapter->Size().x - window.Size().x) / 2;
    window.GetComponent<ScrollView>()->SetEnabled(room > 0);  // it would move the few to the left
    // Stays 0 if no card is marked, which leaves the row centred.
    float middle = 0;
    _poolMapItem.Iterate(
        [&](MapItem& card) {
            if (card.currentMark->IsActiveSelf()) middle = card.object->LocalPosition().x;
        },
        true);
    ContainerMapChapter->SetAnchoredPosition({std::clamp(-middle, -room, room), 0});
}

// ---- What the player owns

void UIPanelMap::UpdateUI() {
    ShowBalances(textMoney, textVivuziv);
}

void UIPanelMap::AbilityUpgradeFinished(Ability&) {
    UIPanelTechUpgrade::ShowFinished();
}

// ---- Navigation

void UIPanelMap::OnClickClose() {
    // While the UI is blocked the map stays open and the page does not change.
    if (G::UI()->IsBlocked()) return;
    GoToPage(PanelMenuType::main);
    Hide();
}

void UIPanelMap::GoToMiniGame() {
    // Closing comes first, as it switches to the main page; the ladder is opened after that.
    OnClickClose();
    OpenLadder();
}
