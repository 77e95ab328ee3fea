#pragma once

#include "core/engine/AbstractEngine.h"
#include "story/model/Episode.h"

// The episodes of all stories, and the one that is played.
class EpisodeManager : public AbstractEngine<EpisodeManager> {
public:
    CLASS(EpisodeManager, PlainEngine)

    std::vector<std::unique_ptr<::Episode>> Episodes;  // in the order of the database

    ::Episode* CurrentEpisode() const { return currentEpisode; }  // null until the episodes are there
    ::Episode* GetCurrentEpisode() const { return currentEpisode; }
    void SetCurrentEpisode(::Episode* episode);             // also remembers it in the save
    Event<::Episode*, ::Episode*> OnCurrentEpisodeChanged;  // the former and the new one

    // Null when there is no such episode. The neighbours are those in the current story.
    ::Episode* GetEpisode(int id) const;
    ::Episode* GetNextEpisode(int id) const;
    ::Episode* GetPreviousEpisode(int id) const;
    int CalcTotalCompleted(const std::vector<::Episode*>& episodes) const;

    bool Unlockable(::Episode* episode) const;
    // Pays the price, unless forced. False without enough of the currency, which the player is told.
    bool UnlockEpisode(::Episode* episode, CurrencyType type, bool force);
    bool UnlockEpisode(::Episode* episode, int priceIndex, bool force);
    template <class Price>
    bool UnlockEpisode(int id, Price price, bool force) {
        return Exists(id) && UnlockEpisode(GetEpisode(id), price, force);
    }
    bool ForceUnlock(::Episode* episode) { return UnlockEpisode(episode, 0, true); }
    bool ForceUnlock(int episodeID) { return UnlockEpisode(episodeID, 0, true); }
    Event<::Episode*> OnEpisodeUnlocked, OnEpisodeStarted, OnEpisodeCompleted, OnFetchReward;
    Event<> OnAllEpisodeCompleted;
    int ChapterNumber = 0;  // completed in the episode that was played last

    Engines Dependencies() override;
    Engines StartsAfter() override;
    void PreInit() override;

protected:
    void SetUp() override;

private:
    void UnlockFirstEpisodes();   // of every story, with their rewards
    void ChooseCurrentEpisode();  // the one that the save names, or the first of the current story
    bool Exists(int id) const;
    ::Episode* CountChapters(const ::Chapter* chapter);  // of its episode
    void OnChapterStarted(::Chapter* chapter);
    void OnChapterCompleted(::Chapter* chapter);

    Ref<::Episode> currentEpisode;
};

namespace G {
EpisodeManager& Episode();
}
