/*
 * Lets the player fill a cart with tickets, casts them for one candidate and plays the outcome.
 * RefreshMenuSetVote has to come first: it sets the candidate and the category, and without them
 * the ballot's buttons do nothing. A press on vote turns the whole cart into votes and saves them
 * before ShowResult starts, so the animation only replays what has already happened. While it
 * runs, isShowingResult and the screen's isAnimating are set, and StopShowingResult takes both
 * back, whether the routine ends or the ballot is disabled.
 */
#include "characters/awards/AwardBallot.h"

#include <algorithm>
#include <utility>

#include "backend/AssetBundleManager.h"
#include "characters/CharacterManager.h"
#include "characters/CharacterPictures.h"
#include "characters/VotingManager.h"
#include "characters/awards/UICharacterAward.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/object/Template.h"
#include "platform/ui/SpriteInto.h"
#include "platform/ui/UiTween.h"
#include "ui/framework/UIAnimation.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(AwardBallot)

static int TicketID(size_t index) {
    // Positions in the lists begin at 0 and ticket IDs at 1, so the button at position 2 stands
    // for ticket 3.
    return int(index) + 1;
}

void AwardBallot::Awake() {
    screen = object->GetComponentInParents<UICharacterAward>();
    // The position is captured by value, so each button keeps its own number after the loop has
    // moved on.
    for (size_t i = 0; i < buttonsVoteItem.size(); ++i)
        buttonsVoteItem[i]->OnClick += {this, [this, i] { UI_PressedVoteItem(int(i)); }};
}

bool AwardBallot::AcceptsInput() const {
    return screen->AcceptsInput() && currentCharacter && _vote;
}

void AwardBallot::Say(const char* entry, Variants arguments) {
    G::TableLocalization()->SetStringFormat(textBubbleSpeech, {"String-Ballot", entry, std::move(arguments)});
}

// ---- The candidate

void AwardBallot::RefreshMenuSetVote(Character& character, Vote& vote) {
    currentCharacter = &character;
    // Kept from before the vote: CastCart compares the new rank with it, and RankBefore gives it
    // out as the place where a climb begins.
    currentCharacterRank = character.Rank;
    _vote = &vote;
    _isRankChanged = false;
    VotingCart.Clear();
    // ShowResult leaves the options faded out and inactive and the result in their place. Both are
    // turned back here, the alpha too, or the next candidate would get an invisible panel. The
    // bubble stays hidden until OnShown.
    panelSetVoteResult->object->SetActive(false);
    panelSetVoteOptions->object->SetActive(true);
    panelSetVoteOptions->alpha = 1;
    containerBubbleSpeech->alpha = 0;
    Say("UICharacterAward_Bubble_ChooseVote");
    ShowCandidate();
    ShowTicketPictures();
    ShowTickets();
}

void AwardBallot::ShowCandidate() {
    TableLocalizationManager::SetPlainText(textCharacterName, currentCharacter->Name());
    ShowCircle(imageCharacterCircle, currentCharacter);
    ShowPortrait();
    textTitleVote2->SetText(_vote->Title());
    G::TableLocalization()->SetStringFormat(
        textWinnerBand, {"String-Ballot", "UICharacterAward_Winner_PreviousWinner", {_vote->Name()}});
    G::AssetBundle()->FetchSpriteAsync("award-ridezovor", SpriteInto(iamgeCharacterWinner));
}

// It can be pressed once it is there.
void AwardBallot::ShowPortrait() {
    auto button = imageCharacter->GetComponent<Button>();
    // Stays off for a candidate without a portrait, as then there is no fetch that could turn it
    // on.
    button->interactable = false;
    CharExpression* portrait = currentCharacter->Expression();
    ShowPortraitOrLock(imageCharacter, portrait);
    if (portrait) portrait->FetchSprite({button, [button] { button->interactable = true; }});
}

void AwardBallot::OnShown() {
    UIAnimation::FadeIn(containerBubbleSpeech);
}

void AwardBallot::UI_PressedCharacterAvatar() {
    if (currentCharacter) G::Popup()->ShowCharacterCard(currentCharacter);
}

// ---- The cart

void AwardBallot::UI_PressedVoteItem(int index) {
    if (!AcceptsInput()) return;
    CDebug::Log(TicketID(size_t(index)));
    // A ticket that the cart does not take leads to the shop instead of an error.
    if (!VotingCart.Add(TicketID(size_t(index)))) {
        screen->ChangeState(UICharacterAwardState::BuyVotingTicket);
        return;
    }
    FlyIntoCart(*imagesVoteItem[size_t(index)]);
    ShowTickets();
}

void AwardBallot::UI_PressedVoteReset() {
    if (!AcceptsInput()) return;
    VotingCart.Clear();
    ShowTickets();
}

void AwardBallot::ShowTicketPictures() {
    std::vector<GameItem*> offers = AwardTicketShop::Offers();
    // The offer at position i gives the picture for ticket i + 1, so the offers have to come in
    // the order of the ticket IDs. The shorter list sets the limit.
    for (size_t i = 0; i < std::min(offers.size(), imagesVoteItem.size()); ++i)
        G::AssetBundle()->FetchSpriteAsync(G::UI()->GetFilenameByStory(offers[i]->ImageName()),
                                           SpriteInto(imagesVoteItem[i]));
}

void AwardBallot::ShowTickets() {
    // Holds the numbers that are on the screen, for Update to compare with. It is rebuilt in the
    // order of the text fields.
    shownRemaining.clear();
    for (size_t i = 0; i < textVoteRemaining.size(); ++i) {
        const VotingTicket* ticket = G::Voting().GetVotingTicket(TicketID(i));
        // A kind without a ticket shows +0 and does not break the row.
        textsVoteItem[i]->SetText("+" + std::to_string(ticket ? ticket->NumOfVote() : 0));
        shownRemaining.push_back(VotingCart.Left(TicketID(i)));
        G::TableLocalization()->SetStringFormat(
            textVoteRemaining[i],
            {"String-Ballot", "UICharacterAward_VoteRemaining", {shownRemaining.back()}});
    }
    int votes = VotingCart.TotalVotes();
    textTotalVote->SetText(std::to_string(votes));
    buttonVote->interactable = votes > 0;
}

// Tickets that were bought arrive some time after the shop has closed.
void AwardBallot::Update() {
    // ShowTickets redraws all kinds and refills the very list that is walked here, so the first
    // difference ends the loop. Before the first candidate the list is empty and nothing is
    // compared.
    for (size_t i = 0; i < shownRemaining.size(); ++i)
        if (shownRemaining[i] != VotingCart.Left(TicketID(i))) return ShowTickets();
}

void AwardBallot::FlyIntoCart(const Image& ticket) {
    // The copy becomes a child of the ballot, so it needs the world position of the original, and
    // the target has to be turned into the ballot's local coordinates. It destroys itself when it
    // lands.
    SceneObject* copy = Instantiate(ticket.object, object);
    copy->SetPosition(ticket.object->Position());
    ScaleTo(copy, 0.4f, 0.35_s);
    JumpLocalTo(copy, object->ToLocal(cart->Position()), 160, 1, 0.35_s).OnComplete({copy, [copy] {
                                                                                         copy->Destroy();
                                                                                     }});
}

void AwardBallot::UI_PressedBuyVote() {
    if (AcceptsInput()) screen->ChangeState(UICharacterAwardState::BuyVotingTicket);
}

// ---- Casting

void AwardBallot::UI_PressedVote() {
    if (!AcceptsInput() || !G::Data().KeepsChanges()) return;
    // Has to be read before CastCart changes it, as the result counts up from this number.
    int votesBefore = currentCharacter->GetNumOfVote(_vote);
    int votesAdded = CastCart();
    // Both flags are set before the routine starts, so the way out is blocked from its first
    // moment. If no vote was accepted, neither is set and the options simply stay.
    isShowingResult = screen->isAnimating = votesAdded > 0;
    buttonVoteClose->interactable = !isShowingResult;
    if (isShowingResult) StartRoutine(ShowResult(votesBefore, votesAdded));
}

// How many votes it were. The cart is empty then.
int AwardBallot::CastCart() {
    CDebug::Log("OnVotedResult... : ", VotingCart.Tickets().size());
    int votes = 0;
    for (auto [id, count] : VotingCart.Tickets()) {
        CDebug::Log("VoteID : ", id, ", ", count);
        VotingTicket* ticket = G::Voting().GetVotingTicket(id);
        // Tickets are cast one at a time, and only accepted ones count: three tickets of 5 votes,
        // one of them refused, give 10. An ID without a ticket is passed over.
        for (int i = 0; ticket && i < count; ++i)
            if (G::Character().Vote(currentCharacter->ID(), _vote->ID(), *ticket))
                votes += ticket->NumOfVote();
    }
    VotingCart.Clear();
    // The server counts them immediately: no other save may bring the tickets back.
    G::Data().SaveToCloud();
    // Sorting numbers the ranks anew, so it has to come before the comparison below. A smaller
    // rank is better: from 5 to 3 is a rise, from 5 to 5 is none.
    G::Character().Sort(_vote, SortType::Descending);
    _isRankChanged = votes > 0 && currentCharacter->Rank < currentCharacterRank;
    return votes;
}

Routine AwardBallot::ShowResult(int votesBefore, int votesAdded) {
    // A restart of the engines replaces the characters.
    const int rank = currentCharacter->Rank;
    const std::string name = currentCharacter->Name();
    const RewardList rewards = currentCharacter->VotingRewards;

    // Not awaited, so the bubble fades together with the options. The options are awaited, as
    // switching them off earlier would cut their fade short.
    UIAnimation::FadeOut(containerBubbleSpeech);
    co_await UIAnimation::FadeOut(panelSetVoteOptions);
    panelSetVoteOptions->object->SetActive(false);
    panelSetVoteResult->Show(votesBefore, votesAdded);
    co_await UIAnimation::FadeIn(panelSetVoteResult->canvasGroup);

    co_await panelSetVoteResult->CountVotes();
    FadeTo(panelSetVoteResult->textTotalVoteAdded, 0, UIAnimation::DURATION_FADE);
    Say("UICharacterAward_Bubble_SuccessCast", {votesAdded, PlainText(name)});
    UIAnimation::FadeIn(containerBubbleSpeech);
    if (_isRankChanged) panelSetVoteResult->ShowRise(rank);
    co_await Wait(0.5_s);

    co_await panelSetVoteResult->FlyRewards(rewards);
    CDebug::Log("is vote animating finish");
    panelSetVoteResult->ShowWayOn();
    StopShowingResult();
}

// Also when the scene closes in the middle of it.
void AwardBallot::StopShowingResult() {
    // Both the end of ShowResult and OnDisable come here. The exchange lets only the first
    // through, so a later call cannot clear an isAnimating that was set for something else.
    if (!std::exchange(isShowingResult, false)) return;
    buttonVoteClose->interactable = true;
    if (screen) screen->isAnimating = false;
}

void AwardBallot::OnDisable() {
    StopShowingResult();
}

void AwardBallot::UI_PressedVoteClose() {
    if (AcceptsInput()) screen->ChangeState(UICharacterAwardState::listCharacter);
}
