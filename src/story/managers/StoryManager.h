#pragma once

#include <memory>
#include <vector>

#include "core/engine/AbstractEngine.h"
#include "story/model/Story.h"

// The stories, and the one that the player follows.
class StoryManager : public AbstractEngine<StoryManager> {
public:
    CLASS(StoryManager, PlainEngine)

    std::vector<std::unique_ptr<Story>> Stories;  // in the order of the database

    Story* CurrentStory() const { return currentStory; }  // none until the stories are there
    void SetCurrentStory(Story* story) { currentStory = story; }
    Story* GetStory(int id) const;  // none when there is no such story

    // Both make it the current story. False when there is no such story, or a locked one shall start.
    bool UnlockStory(int id);
    bool StartStory(int id);

    bool UseUpdate() const override { return true; }
    Engines Needs() override;

protected:
    void SetUp() override;
    double UpdateInterval() const override { return 0.5; }

private:
    Story* currentStory = nullptr;
};

namespace G {
StoryManager& Story();
}
