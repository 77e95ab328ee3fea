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

Engines StoryManager::Needs() {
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
    EpisodeNumber = 0;
    Stories.clear();
    for (const auto& row : G::GameDB().DB->Stories) {
        Stories.push_back(std::make_unique<::Story>(row));
        for (const auto& background : G::GameDB().DB->StoryBackgrounds)
            Stories.back()->AddStoryBackground(std::make_shared<StoryBackground>(background));
    }
    CDebug::Log("[StoryManager].StoryList[", Stories.size(), "]");
    ChooseCurrentStory();
}

// ---- The current one, and others

void StoryManager::ChooseCurrentStory() {
    ::Story* story = GetStory(G::Player().LastStoryID());
    if (!story && Stories.empty()) return CDebug::LogError("[StoryManager].No stories loaded !!!");
    SetCurrentStory(story ? story : Stories.front().get());
}

void StoryManager::SetCurrentStory(::Story* story) {
    Ref<::Story> former = std::exchange(currentStory, story);
    if (!story) return;
    G::Player().Save().LastStoryID = story->ID();
    if (former == story) return;
    CDebug::Log("[StoryManager].Story changed from '", former ? former->ID() : 0, "' to '", story->ID(), "'");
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

StoryBackground* StoryManager::GetStoryBackground(int backgroundID, int storyID) const {
    const ::Story* story = GetStory(storyID);
    return story ? story->GetStoryBackground(backgroundID) : nullptr;
}

// ---- Unlocking and starting

bool StoryManager::Unlockable(::Story* story) const {
    if (!story) return false;
    if (story->Unlocked()) {
        CDebug::Log("[StoryManager].Story '", story->ID(), "' already unlocked !!!");
        return false;
    }
    if (story->ID() < 2 || GetPreviousStory(story->ID())) return true;
    CDebug::LogError("[StoryManager].Prev Story of '", story->ID(), "' is NULL !!!");
    return false;
}

static bool Exists(const Story* story, int id) {
    if (!story) CDebug::LogError("[StoryManager].Story ", id, " not found !!!");
    return story;
}

bool StoryManager::UnlockStory(int id) {
    ::Story* story = GetStory(id);
    if (!Exists(story, id) || !Unlockable(story)) return false;
    Unlock(*story);
    return true;
}

bool StoryManager::StartStory(int id) {
    ::Story* story = GetStory(id);
    if (!Exists(story, id)) return false;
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
    if (story && EpisodeNumber == 0) Unlock(*story);
}

void StoryManager::OnEpisodeStarted(::Episode* episode) {
    ::Story* story = CountEpisodes(episode);
    if (!story || EpisodeNumber > 0) return;
    story->Start();
    OnStoryStarted(story);
    SetCurrentStory(story);
}

void StoryManager::OnEpisodeCompleted(::Episode* episode) {
    ChooseCurrentStory();
    ::Story* story = CountEpisodes(episode);
    if (!story || EpisodeNumber != int(story->Episodes().size())) return;
    story->Complete();
    OnStoryCompleted(story);
    if (!GetNextStory(story->ID())) OnAllStoryCompleted();
}

// ---- What players think of them

bool StoryManager::Rate(::Story* story, double rate) {
    if (!story) return false;
    auto onAnswered = [this](bool success, ::Story* rated, double sent) {
        OnRate(rated, sent, success);
        G::Tracking()->DoTrack("StoryRateCompleted", {{"StoryId", rated->ID()}, {"Value", sent}});
    };
    return story->Rate(rate, {this, onAnswered});
}

void StoryManager::FetchStoryRate(int storyID, Callback<StoryRate> callback) {
    FetchRates(Stories, storyID, &StoryRateFetchRequest::StoryId, &::Story::StoryRate, G::User().UserID(),
               std::move(callback));
}
