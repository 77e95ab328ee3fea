#include "story/managers/StoryManager.h"

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "core/util/ListUtil.h"
#include "saves/DataManager.h"

REGISTER_CLASS(StoryManager)

StoryManager& G::Story() {
    return StoryManager::Instance();
}

Engines StoryManager::Needs() {
    return {&G::GameDB()};
}

void StoryManager::SetUp() {
    Stories.clear();
    for (const auto& row : G::GameDB().DB->Stories) Stories.push_back(std::make_unique<Story>(row));
    currentStory = Stories.empty() ? nullptr : Stories.front().get();
}

Story* StoryManager::GetStory(int id) const {
    return ListUtil::FindByID(Stories, id);
}

static bool Exists(const Story* story, int id) {
    if (!story) CDebug::LogError("Story ", id, " not found !!!");
    return story;
}

bool StoryManager::UnlockStory(int id) {
    Story* story = GetStory(id);
    if (!Exists(story, id)) return false;
    G::Data().UserData->GetStorySave(id)->Unlocked = true;
    SetCurrentStory(story);
    return true;
}

bool StoryManager::StartStory(int id) {
    Story* story = GetStory(id);
    if (!Exists(story, id)) return false;
    StorySave& save = *G::Data().UserData->GetStorySave(id);
    if (!save.Unlocked) {
        CDebug::LogError("Story ", id, " still locked !!!");
        return false;
    }
    save.Started = true;
    SetCurrentStory(story);
    return true;
}
