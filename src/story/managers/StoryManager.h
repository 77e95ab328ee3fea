#pragma once

#include "core/engine/AbstractEngine.h"
#include "story/model/Story.h"

// The stories, and the one that the player follows.
class StoryManager : public AbstractEngine<StoryManager> {
public:
    CLASS(StoryManager, PlainEngine)

    std::vector<std::unique_ptr<::Story>> Stories;  // in the order of the database

    ::Story* CurrentStory() const { return currentStory; }  // null until the stories are there
    ::Story* GetCurrentStory() const { return currentStory; }
    void SetCurrentStory(::Story* story);             // also remembers it in the save
    Event<::Story*, ::Story*> OnCurrentStoryChanged;  // the former and the new one

    // Null when there is no such story.
    ::Story* GetStory(int id) const;
    ::Story* GetNextStory(int id) const;
    ::Story* GetPreviousStory(int id) const;

    bool Unlockable(::Story* story) const;
    // Both make it the current story. False when there is no such story, or a locked one shall start.
    bool UnlockStory(::Story* story);
    bool UnlockStory(int id) { return Exists(id) && UnlockStory(GetStory(id)); }
    bool StartStory(::Story* story);
    bool StartStory(int id) { return Exists(id) && StartStory(GetStory(id)); }
    Event<::Story*> OnStoryUnlocked, OnStoryStarted, OnStoryCompleted;
    Event<> OnAllStoryCompleted;
    int EpisodeNumber = 0;  // completed in the story that was played last

    // Along its timeline: all in their order, or one of them.
    std::vector<std::shared_ptr<StoryBackground>> GetStoryBackgrounds(int storyID) const;
    StoryBackground* GetStoryBackground(int backgroundID, int storyID) const;

    // ---- What players think of them
    bool Rate(::Story* story, double rate);
    bool Rate(int storyID, double rate) { return Rate(GetStory(storyID), rate); }
    Event<::Story*, double, bool> OnRate;                                     // whether it was received
    void FetchStoryRate(int storyID = 0, Callback<StoryRate> callback = {});  // 0: of all
    void FetchStoryRate(::Story* story, Callback<StoryRate> callback);

    Engines Dependencies() override;
    Engines StartsAfter() override;
    void PreInit() override;

protected:
    void SetUp() override;

private:
    void ChooseCurrentStory();  // the one that the save names, or the first
    bool Exists(int id) const;
    void Unlock(::Story& story);
    ::Story* CountEpisodes(const ::Episode* episode);  // of its story
    void OnEpisodeUnlocked(::Episode* episode);
    void OnEpisodeStarted(::Episode* episode);
    void OnEpisodeCompleted(::Episode* episode);

    Ref<::Story> currentStory;
};

namespace G {
StoryManager& Story();
}
