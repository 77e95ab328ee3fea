/*
 * Builds a story for each database row, keeps one of them current and lets the stories follow
 * their episodes. SetUp fills the list and picks the current story from the player's save, where
 * SetCurrentStory writes the choice back. PreInit subscribes to the episode events. Their handlers
 * go through CountEpisodes, which stores the completed episodes in EpisodeNumber; zero or the full
 * number then decides whether the story is unlocked, started or completed.
 */
#include "story/managers/StoryManager.h"

#include "accounts/TrackingManager.h"
#include "accounts/UserManager.h"
#include "backend/GameDBEngine.h"
#include "backend/records/RateRequests.h"
#include "core/records/db/GameDB.h"
#include "core/util/ListUtil.h"
#include "economy/player/PlayerManager.h"
#include "story/managers/EpisodeManager.h"

REGISTER_CLASS(StoryManager)

StoryManager& G::Story() {
    return StoryManager::Instance();
}

Engines StoryManager::Dependencies() {
    return {&G::Player()};
}

Engines StoryManager::StartsAfter() {
    return {&G::Episode()};
}

void StoryManager::PreInit() {
    Super::PreInit();
    G::Episode().OnEpisodeUnlocked += {this, &StoryManager::OnEpisodeUnlocked};
    G::Episode().OnEpisodeStarted += {this, &StoryManager::OnEpisodeStarted};
    G::Episode().OnEpisodeCompleted += {this, &StoryManager::OnEpisodeCompleted};
}

void StoryManager::SetUp() {
    CDebug::Log("[StoryManager].CREATE STORY...");
    EpisodeNumber = 0;
    Stories.clear();
    for (const auto& row : G::GameDB().DB->Stories) {
        Stories.push_back(std::make_unique<::Story>(row));
        for (const auto& background : G::GameDB().DB->StoryBackgrounds)
            Stories.back()->AddStoryBackground(std::make_shared<StoryBackground>(background));
    }
    CDebug::LogWarning("[StoryManager].StoryList[", Stories.size(), "] ##################\n");
    ChooseCurrentStory();
}

// ---- The current one, and others

void StoryManager::ChooseCurrentStory() {
    ::Story* story = GetStory(G::Player().LastStoryID());
    // A saved ID that matches no story falls back to the first one. Only an empty list is an
    // error, and it must be caught here, as front() needs an element.
    if (!story && Stories.empty()) return CDebug::LogError("[StoryManager].No stories loaded !!!");
    SetCurrentStory(story ? story : Stories.front().get());
}

void StoryManager::SetCurrentStory(::Story* story) {
    // The pointer changes before the event is raised, so handlers already see the new story. Null
    // only clears it: the save keeps its ID and no event follows.
    Ref<::Story> former = std::exchange(currentStory, story);
    if (!story) return;
    G::Player().Save().LastStoryID = story->ID();
    if (former == story) return;
    CDebug::Log("[StoryManager].Story changed from '", former, "' to '", *story, "'");
    OnCurrentStoryChanged(former, story);
}

::Story* StoryManager::GetStory(int id) const {
    return ListUtil::FindByID(Stories, id);
}

::Story* StoryManager::GetNextStory(int id) const {
    return ListUtil::FindNeighbour(Stories, id, 1);
}

::Story* StoryManager::GetPreviousStory(int id) const {
    return ListUtil::FindNeighbour(Stories, id, -1);
}

std::vector<std::shared_ptr<StoryBackground>> StoryManager::GetStoryBackgrounds(int storyID) const {
    const ::Story* story = GetStory(storyID);
    if (!story) return {};
    // This sorts a copy, so the story keeps its own order, while the backgrounds themselves are
    // shared through their pointers.
    auto sorted = story->StoryBackgrounds;
    std::ranges::sort(sorted, [](const auto& first, const auto& second) {
        return StoryBackgroundComparer().Compare(*first, *second) < 0;
    });
    return sorted;
}

StoryBackground* StoryManager::GetStoryBackground(int backgroundID, int storyID) const {
    const ::Story* story = GetStory(storyID);
    return story ? story->GetStoryBackground(backgroundID) : nullptr;
}

// ---- Unlocking and starting

bool StoryManager::Unlockable(::Story* story) const {
    if (!story) return false;
    if (story->Unlocked()) {
        CDebug::LogNotice("[StoryManager].Story '", story->ID(), "' already unlocked !!!");
        return false;
    }
    // IDs below 2 need no predecessor. From 2 on there must be a story before this one in the
    // list, whatever its state.
    if (story->ID() < 2 || GetPreviousStory(story->ID())) return true;
    CDebug::LogError("[StoryManager].Prev Story of '", story->ID(), "' is NULL !!!");
    return false;
}

bool StoryManager::Exists(int id) const {
    if (!GetStory(id)) CDebug::LogError("[StoryManager].Story ", id, " not found !!!");
    return GetStory(id);
}

static bool IsGiven(const Story* story) {
    if (!story) CDebug::LogError("[StoryManager].Story NULL !!!");
    return story;
}

bool StoryManager::UnlockStory(::Story* story) {
    if (!IsGiven(story)) return false;
    CDebug::Log("[StoryManager].UnlockStory(", story->ID(), ")");
    if (!Unlockable(story)) {
        CDebug::LogNotice("[StoryManager].Story '", story->ID(), "' can not be unlocked yet !!!");
        return false;
    }
    Unlock(*story);
    return true;
}

bool StoryManager::StartStory(::Story* story) {
    if (!IsGiven(story)) return false;
    CDebug::Log("[StoryManager].StartStory(", story->ID(), ")");
    if (!story->Unlocked()) {
        CDebug::LogError("[StoryManager].Story ", story->Name(), " still locked !!!");
        return false;
    }
    story->Start();
    SetCurrentStory(story);
    OnStoryStarted(story);
    return true;
}

void StoryManager::Unlock(::Story& story) {
    story.Unlock();
    // Handlers of this event may still find the former story as the current one, whereas
    // StartStory switches first and raises its event afterwards.
    OnStoryUnlocked(&story);
    SetCurrentStory(&story);
}

// ---- Following its episodes

::Story* StoryManager::CountEpisodes(const ::Episode* episode) {
    ::Story* story = GetStory(episode->StoryID());
    if (story) EpisodeNumber = story->CalcTotalCompleted();
    return story;
}

void StoryManager::OnEpisodeUnlocked(::Episode* episode) {
    ::Story* story = CountEpisodes(episode);
    // As long as no episode is completed, an unlocked episode takes its story along. This goes
    // past Unlockable, so neither the story's state nor its predecessor is checked.
    if (story && EpisodeNumber == 0) Unlock(*story);
}

void StoryManager::OnEpisodeStarted(::Episode* episode) {
    ::Story* story = CountEpisodes(episode);
    // Once an episode of the story is completed, starting another one neither starts the story
    // again nor makes it current here.
    if (!story || EpisodeNumber > 0) return;
    story->Start();
    OnStoryStarted(story);
    SetCurrentStory(story);
}

void StoryManager::OnEpisodeCompleted(::Episode* episode) {
    ChooseCurrentStory();
    ::Story* story = CountEpisodes(episode);
    // With 10 episodes this goes on at a count of 10, not at 9. The cast keeps the comparison
    // between signed numbers.
    if (!story || EpisodeNumber != int(story->Episodes().size())) return;
    story->Complete();
    OnStoryCompleted(story);
    // Having no successor in the list makes this the last story, and that alone raises the event.
    if (!GetNextStory(story->ID())) OnAllStoryCompleted();
}

// ---- What players think of them

bool StoryManager::Rate(::Story* story, double rate) {
    if (!story) return false;
    // Runs for a failed rating as well: success is passed on to OnRate, while the tracked event is
    // the same either way.
    auto onResponse = [this](bool success, ::Story* rated, double sent) {
        OnRate(rated, sent, success);
        G::Tracking()->DoTrack("StoryRateCompleted", {{"StoryId", rated->ID()}, {"Value", sent}});
    };
    return story->Rate(rate, {this, onResponse});
}

void StoryManager::FetchStoryRate(int storyID, Callback<StoryRate> callback) {
    CDebug::Log("[StoryManager].FetchStoryRate(", storyID, ")");
    FetchRatings(Stories, storyID, &StoryRateFetchRequest::StoryId, &::Story::StoryRate, G::User().UserID(),
                 std::move(callback));
}

void StoryManager::FetchStoryRate(::Story* story, Callback<StoryRate> callback) {
    // A null story asks for nothing and the callback is not called; it does not turn into ID 0,
    // which would fetch all.
    if (story) FetchStoryRate(story->ID(), std::move(callback));
}
