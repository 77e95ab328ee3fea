/*
 * Builds the episodes from the database, keeps the current one and unlocks, starts and completes
 * them. The current episode follows the current story, and its change is announced so that the
 * chapters can follow in turn. In the other direction, the events of chapters come back here: each
 * one recounts the completed chapters of its episode, and that count decides whether the episode
 * starts or is complete. SetCurrentEpisode is the usual way to switch, as it saves the choice and
 * raises the event.
 */
#include "story/managers/EpisodeManager.h"

#include "accounts/TrackingManager.h"
#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/util/ListUtil.h"
#include "menus/popups/UIPopupManager.h"
#include "story/managers/ChapterManager.h"
#include "story/managers/StoryManager.h"

REGISTER_CLASS(EpisodeManager)

static constexpr int RequiredChapters = 5;  // completed in the episode before

EpisodeManager& G::Episode() {
    return EpisodeManager::Instance();
}

Engines EpisodeManager::Dependencies() {
    return {&G::Story()};
}

Engines EpisodeManager::StartsAfter() {
    return {&G::Chapter()};
}

void EpisodeManager::PreInit() {
    Super::PreInit();
    auto onStoryChanged = [this] {
        // Before SetUp there are no episodes to choose from, and SetUp makes the choice itself at
        // its end.
        if (Initialized()) ChooseCurrentEpisode();
    };
    G::Story().OnCurrentStoryChanged += {this, onStoryChanged};
    G::Chapter().OnChapterStarted += {this, &EpisodeManager::OnChapterStarted};
    G::Chapter().OnChapterCompleted += {this, &EpisodeManager::OnChapterCompleted};
}

void EpisodeManager::SetUp() {
    ChapterNumber = 0;
    Episodes.clear();
    for (const auto& row : G::GameDB().DB->Episodes) Episodes.push_back(std::make_unique<::Episode>(row));
    // Comes before the choice, since unlocking may already set a current episode and save it as
    // the last one of its story.
    UnlockFirstEpisodes();
    ChooseCurrentEpisode();
}

void EpisodeManager::UnlockFirstEpisodes() {
    for (const auto& episode : Episodes) {
        // An ID that ends in 1 marks an episode that opens by itself: 21 % 10 is 1, so 21 is
        // unlocked, while 22 has to be earned.
        if (episode->ID() % 10 != 1 || episode->Unlocked()) continue;
        CDebug::Log("Episode '", episode->ID(), "' has been automatically unlocked !!!");
        episode->Unlock();
        if (!currentEpisode) SetCurrentEpisode(episode.get());
    }
}

// ---- The current one, and others

void EpisodeManager::ChooseCurrentEpisode() {
    const ::Story* story = G::Story().CurrentStory();
    if (!story) return CDebug::LogError("Failed to get CurrentStory !!!");
    ::Episode* episode = GetEpisode(story->LastEpisodeID());
    std::vector<::Episode*> ofStory = story->Episodes();
    // Used when the save names no known episode.
    if (!episode && !ofStory.empty()) episode = ofStory.front();
    if (episode) return SetCurrentEpisode(episode);
    CDebug::LogWarning("No episodes loaded for story '", story->ID(), "' !!!");
    // Cleared directly, because SetCurrentEpisode ignores null. No event is raised in this case.
    currentEpisode = nullptr;
}

void EpisodeManager::SetCurrentEpisode(::Episode* episode) {
    if (!episode) return;
    // The new episode is in place before the event goes out, so listeners that ask for the current
    // one get the new one.
    Ref<::Episode> former = std::exchange(currentEpisode, episode);
    if (::Story* story = episode->GetStory())
        story->Save().LastEpisodeID = episode->ID();
    else
        CDebug::LogError("Episode '", episode->ID(), "' doesn't belong to any Story !!!");
    // Choosing the same episode again still writes the save above, but isn't announced.
    if (former == episode) return;
    CDebug::Log("Episode changed from '", former, "' to '", *episode, "'");
    OnCurrentEpisodeChanged(former, episode);
}

::Episode* EpisodeManager::GetEpisode(int id) const {
    return ListUtil::FindByID(Episodes, id);
}

// Looks through the episodes of the current story alone, so a step doesn't lead into another
// story.
static Episode* FindNeighbour(int id, int step) {
    const Story* story = G::Story().CurrentStory();
    return story ? ListUtil::FindNeighbour(story->Episodes(), id, step) : nullptr;
}

::Episode* EpisodeManager::GetNextEpisode(int id) const {
    return FindNeighbour(id, 1);
}

::Episode* EpisodeManager::GetPreviousEpisode(int id) const {
    return FindNeighbour(id, -1);
}

int EpisodeManager::CalcTotalCompleted(const std::vector<::Episode*>& episodes) const {
    return int(std::ranges::count_if(episodes, &::Episode::Completed));
}

// ---- Unlocking

bool EpisodeManager::Unlockable(::Episode* episode) const {
    if (!episode) return false;
    int id = episode->ID();
    if (episode->Unlocked()) {
        CDebug::LogNotice("Episode '", id, "' already unlocked !!!");
        return false;
    }
    // IDs below 2 have no predecessor to check.
    if (id < 2) return true;
    const ::Episode* previous = GetEpisode(id - 1);
    if (!previous) {
        CDebug::LogError("Prev Episode of '", id, "' is NULL !!!");
        return false;
    }
    int completed = previous->CalcNumOfCompletedChapters();
    // With 4 completed chapters in episode 21, episode 22 stays locked; the fifth one makes it
    // unlockable.
    if (completed >= RequiredChapters) return true;
    CDebug::LogNotice("PrevEpisode[", previous->ID(), "] of '", id,
                      "' has insufficient number of completed chapter[", completed, "] which is '",
                      RequiredChapters, "' !!!");
    return false;
}

bool EpisodeManager::Exists(int id) const {
    if (!GetEpisode(id)) CDebug::LogError("Episode ", id, " Not found !!!");
    return GetEpisode(id);
}

static bool CanPay(Episode& episode, CurrencyType type) {
    const Price* price = episode.GetPrice(type);
    // The price may be missing altogether or negative, and both count as none. Zero is a valid
    // price.
    if (!price || price->Value < 0) {
        CDebug::LogError("Episode[", episode.ID(), "] has no price with type '", type, "'");
        return false;
    }
    if (!price->InsufficientCurrency()) return true;
    CDebug::LogNotice("UnlockEpisode.insufficient(", price->Value, ") : ", true);
    G::Popup()->ShowNotEnoughCurrencyPopup(type);
    return false;
}

bool EpisodeManager::UnlockEpisode(::Episode* episode, CurrencyType type, bool force) {
    CDebug::LogNotice("UnlockEpisode(", Ref<::Episode>(episode), ")");
    if (!episode) {
        CDebug::LogError("Episode NULL !!!");
        return false;
    }
    // Force doesn't get past this test, unlike with chapters. It spares the player the price, not
    // the completed chapters.
    if (!Unlockable(episode)) {
        CDebug::LogNotice("Episode '", episode->ID(), "' can not be unlocked yet !!!");
        return false;
    }
    if (!force && !CanPay(*episode, type)) return false;
    episode->Unlock();
    if (!force) {
        // Not null here, since CanPay has found a price of this type.
        const Price& price = *episode->GetPrice(type);
        price.ProceedPurchasing();
        G::Tracking()->TrackEventSpendVirtualCurrency(episode->Name(), type, price.Value);
    }
    OnEpisodeUnlocked(episode);
    OnFetchReward(episode);
    // Comes last, so the change of episode is announced after the unlocking and its reward.
    SetCurrentEpisode(episode);
    return true;
}

bool EpisodeManager::UnlockEpisode(::Episode* episode, int priceIndex, bool force) {
    // A null episode or an unknown index goes on with None, and the other overload deals with it.
    const Price* price = episode ? episode->GetPriceByIndex(priceIndex) : nullptr;
    return UnlockEpisode(episode, price ? price->CurrencyType : CurrencyType::None, force);
}

// ---- Following its chapters

::Episode* EpisodeManager::CountChapters(const ::Chapter* chapter) {
    ::Episode* episode = chapter ? GetEpisode(chapter->EpisodeID()) : nullptr;
    // Counted anew from the episode each time, so ChapterNumber belongs to the episode of the
    // latest event. Both handlers read it right after this call.
    if (episode) ChapterNumber = episode->CalcTotalCompleted();
    return episode;
}

void EpisodeManager::OnChapterStarted(::Chapter* chapter) {
    ::Episode* episode = CountChapters(chapter);
    // An episode starts with a chapter begun while none of its chapters is completed. After the
    // first completion, later starts change nothing here, not even the current episode.
    if (!episode || ChapterNumber > 0) return;
    episode->Start();
    OnEpisodeStarted(episode);
    SetCurrentEpisode(episode);
}

void EpisodeManager::OnChapterCompleted(::Chapter* chapter) {
    ::Episode* episode = CountChapters(chapter);
    // In an episode of 8 chapters, a count of 7 ends here and 8 goes on. The chapter must be
    // marked as completed before its event is raised, or the last one would be missing from the
    // count.
    if (!episode || ChapterNumber != int(episode->Chapters().size())) return;
    episode->Complete();
    OnEpisodeCompleted(episode);
    // Without a next episode in the current story, this was its last one.
    if (!GetNextEpisode(episode->ID())) OnAllEpisodeCompleted();
}
