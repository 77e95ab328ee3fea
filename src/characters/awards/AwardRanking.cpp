/*
 * Lists the candidates of the chosen award category by votes or by name, narrowed by a search, and
 * hands the pressed one to the screen. A new category, another order, a search and fetched votes
 * all end in UpdateCharacterList, which takes over the running season, refills listed and has the
 * container draw its rows from it. A vote needs three steps in this order:
 * OnCharacterToVoteSelected records the ranking, UpdateVoteListAfterResult compares it with the
 * new one and prepares the climb, and ShowClimb plays it.
 */
#include "characters/awards/AwardRanking.h"

#include <algorithm>

#include "audio/SoundManager.h"
#include "characters/CharacterManager.h"
#include "characters/VotingManager.h"
#include "characters/awards/UICharacterAward.h"
#include "core/util/ODateTime.h"
#include "platform/object/Template.h"
#include "platform/text/Format.h"
#include "story/screens/FetchPicture.h"

REGISTER_CLASS(AwardRanking)

void AwardRanking::Awake() {
    screen = object->GetComponentInParents<UICharacterAward>();
    // The container asks for rows by place, and FillRow looks the place up in listed, so listed
    // has to be filled before the container is told to show anything.
    containerAwardCharacterItem->SetUp<ButtonAwardCharacterItem>(
        prefabButtonAwardCharacterItem,
        [this](ButtonAwardCharacterItem& row, int place) { FillRow(row, place); });
}

void AwardRanking::Start() {
    FetchPicture(imagePrize, "award-ridezovor");
    for (const std::unique_ptr<Vote>& award : G::Voting().Votes) {
        ButtonAwardCategory* button =
            Instantiate(prefabButtonAwardCategory.Get(), containerAwardCategory.Get());
        button->Init(*award);
        button->OnAwardCategorySelected += {this, &AwardRanking::OnAwardCategorySelected};
        categories.push_back(button);
    }
    // Without any category vote stays null, and UpdateCharacterList stops at its warning.
    if (!categories.empty()) OnAwardCategorySelected(*categories.front());
}

void AwardRanking::OnEnable() {
    G::Character().OnVotesFetched += {this, &AwardRanking::UpdateCharacterList};
}

void AwardRanking::OnDisable() {
    G::Character().OnVotesFetched -= {this, &AwardRanking::UpdateCharacterList};
}

// ---- Until the season ends

void AwardRanking::Update() {
    const VotingPeriode* period = G::Voting().CurrentVotingPeriode();
    if (!period) return;
    // Held at zero once the end has passed, so that no negative time is shown.
    TimeSpan left = std::max(period->EndTime() - ODateTime::Now(), TimeSpan());
    textDay->SetText(FormatNumber(left.Days(), "d2"));
    textHour->SetText(FormatNumber(left.Hours(), "d2"));
    textMinute->SetText(FormatNumber(left.Minutes(), "d2"));
}

// ---- The categories

// Also while a tutorial runs: the first one is chosen as soon as the scene opens.
void AwardRanking::OnAwardCategorySelected(ButtonAwardCategory& button) {
    if (screen->isAnimating) return;
    for (ButtonAwardCategory* other : categories) other->SetActive(other == &button);
    // Has to be set before the list is updated, as the votes are sorted and shown for it. The
    // order goes back to rank, but the search text stays.
    vote = button.Vote;
    textTitleVote1->SetText(vote->Title());
    textVoteDescription->SetText(vote->Description());
    SortBy(UISortType::rank);
    UpdateCharacterList();
}

// ---- The candidates

// The button says what the next press sorts by.
void AwardRanking::SortBy(UISortType order) {
    _uiSortType = order;
    textSortBy->SetText(order == UISortType::rank ? "UICharacterAward_ButtonSort_Alphabet"
                                                  : "UICharacterAward_ButtonSort_Rank");
}

void AwardRanking::UI_PressedSort() {
    if (!screen->AcceptsInput()) return;
    // Silently, because the list is updated below anyway.
    inputTextFind->SetTextSilently("");
    SortBy(_uiSortType == UISortType::rank ? UISortType::alphabetically : UISortType::rank);
    UpdateCharacterList();
}

void AwardRanking::UI_PressedFind() {
    if (screen->AcceptsInput()) UpdateCharacterList();
}

// True if the player's save has at least one row of this season with more than zero votes.
static bool HasVotes(const VotingPeriode& season) {
    return std::ranges::any_of(G::Data().UserData->CharacterVotes, [&](const auto& row) {
        return row->VotingPeriodeId == season.ID() && row->NumOfVote > 0;
    });
}

void AwardRanking::UpdateCharacterList() {
    CDebug::Log("update character list");
    VotingPeriode* running = G::Voting().GetActivePeriode();
    G::Voting().SetCurrentVotingPeriode(running);
    // The sign-in fetches them, but a season may begin later, also while the page is open. Once, as the
    // server may know of none either.
    Ref<VotingPeriode> formerSeason = std::exchange(season, running);
    // On the first look at a season votes are fetched only if the save has none for it; when one
    // season follows another they are fetched in any case. The season was exchanged before this,
    // so the update that OnVotesFetched sets off finds it unchanged and does not fetch again.
    if (running && formerSeason != running && (formerSeason || !HasVotes(*running)))
        G::Character().FetchCharacterVote();
    if (!vote) return CDebug::LogWarning("no vote selected");
    // The comparison below includes the order, so the same candidates in other places count as a
    // new list.
    auto former = std::exchange(listed, FindCandidates(_uiSortType));
    LogCandidates();
    textNotification->object->SetActive(listed.empty());
    // Who comes back from the ballot finds the list as it was.
    if (listed == former) return containerAwardCharacterItem->Refresh();
    containerAwardCharacterItem->Show(int(listed.size()));
}

void AwardRanking::LogCandidates() const {
    std::string line;
    for (const Character* character : G::Character().FilteredCharacters)
        line += CDebug::Join(character->Name(), " : ", character->GetNumOfVote(vote), "\n");
    CDebug::Log(line);
}

// Works on the manager's own lists: the search, the order and the ranks stay changed there after
// the call. What is returned is a copy.
std::vector<Ref<Character>> AwardRanking::FindCandidates(UISortType order) {
    CharacterManager& cast = G::Character();
    cast.Find(inputTextFind->GetText());
    cast.Sort(vote, SortType::Descending);
    if (order == UISortType::alphabetically) {
        // Each sorting numbers the ranks anew. Those by votes count, whatever the order of the list.
        const std::vector<Character*> byVotes = cast.SortedCharacters;
        cast.Sort(CharacterField::Name, SortType::Ascending);
        for (size_t i = 0; i < byVotes.size(); ++i) byVotes[i]->Rank = int(i) + 1;
    }
    std::vector<Character*> characters = cast.FilteredCharacters;
    // Candidates without a portrait are left out but keep their rank, so a row's rank can be
    // higher than its place in the list.
    std::erase_if(characters, [](const Character* character) { return !character->Expression(); });
    return {characters.begin(), characters.end()};
}

void AwardRanking::FillRow(ButtonAwardCharacterItem& row, int place) {
    Character* character = listed[size_t(place)];
    if (!character) return;
    row.Init(character->GetNumOfVote(vote), *character);
    // The same row can be filled many times. Without removing the handler first, one press would
    // call it once for each filling.
    row.OnCharacterToVoteSelected -= {this, &AwardRanking::OnCharacterToVoteSelected};
    row.OnCharacterToVoteSelected += {this, &AwardRanking::OnCharacterToVoteSelected};
}

void AwardRanking::OnCharacterToVoteSelected(ButtonAwardCharacterItem& row) {
    if (!screen->AcceptsInput() || !row.character || !vote) return;
    // Recorded by rank even if the page shows the alphabet, as the climb is measured in ranks. A
    // search that is active now still narrows this list.
    listCharacterBeforeVote = FindCandidates(UISortType::rank);
    screen->ShowCandidate(*row.character);
}

// ---- After a vote

// Higher with each row that was passed.
static void PlayTone(int rowsPassed) {
    // From the seventh row on the tone stays at number 6.
    G::Sound()->PlaySFX("SFX/SFX_HO_ClickSuccess_0" + std::to_string(std::min(rowsPassed, 6)));
}

void AwardRanking::UpdateVoteListAfterResult(Character& character, int formerRank) {
    inputTextFind->SetTextSilently("");
    SortBy(UISortType::rank);
    UpdateCharacterList();
    // Read after the update, which sorts anew and so sets the final rank. A rise from rank 5 to
    // rank 2 gives from 4 and to 1, three places to climb.
    int from = formerRank - 1, to = character.Rank - 1;
    if (HasOnlyClimbed(from, to)) {
        placesToClimb = from - to;
        containerAwardCharacterItem->PrepareClimb(from, to);
    }
}

// Otherwise rows and ranks tell different stories: after a search, or when somebody has no portrait.
bool AwardRanking::HasOnlyClimbed(int from, int to) const {
    // Rules out a rank below 1, a candidate who has not risen, and a former place beyond the end
    // of the list.
    if (to < 0 || from <= to || from >= int(listed.size())) return false;
    std::vector<Ref<Character>> before = listed;
    // Undoes the climb in a copy. With from 3 and to 1, the new order A X B C becomes A B C X;
    // only if that is exactly the recorded order did nothing else move.
    std::rotate(before.begin() + to, before.begin() + to + 1, before.begin() + from + 1);
    return before == listCharacterBeforeVote;
}

Routine AwardRanking::ShowClimb() {
    // Taken out at once, so that a climb is played a single time.
    const int places = std::exchange(placesToClimb, 0);
    if (places == 0) co_return;
    ClimbingList& list = *containerAwardCharacterItem;
    if (ButtonAwardCharacterItem* row = ClimbingRow()) row->AnimatingClimb();
    Tween climb = list.Climb(1_s);
    // Looks once a frame for as long as the climb runs. If two rows were passed within one frame,
    // the inner loop plays both tones.
    for (int passed = 0; climb; co_await NextFrame())
        for (; passed < list.RowsPassed(); ++passed) PlayTone(passed);
    // Asked for again after the wait, as the row from before may no longer be there.
    if (ButtonAwardCharacterItem* row = ClimbingRow()) row->AnimatingRankUp(places);
    co_await Wait(1.1_s);
}

ButtonAwardCharacterItem* AwardRanking::ClimbingRow() const {
    SceneObject* row = containerAwardCharacterItem->Climber();
    return row ? row->GetComponent<ButtonAwardCharacterItem>() : nullptr;
}
