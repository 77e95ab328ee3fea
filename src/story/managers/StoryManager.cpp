#include "story/managers/StoryManager.h"

#include "backend/GameDBEngine.h"
#include "core/engine/G.h"
#include "core/records/db/GameDB.h"
#include "core/util/ListUtil.h"

REGISTER_CLASS(StoryManager)

StoryManager& G::Story() {
    return StoryManager::Instance();
}

void StoryManager::PreInit() {
    Super::PreInit();
    WaitFor({&G::GameDB()});
}

void StoryManager::InitializeEngine() {
    if (!CanInitialize()) return;
    Stories.clear();
    for (const auto& row : G::GameDB().DB->Stories) Stories.push_back(std::make_unique<Story>(row));
    currentStory = Stories.empty() ? nullptr : Stories.front().get();
    Super::InitializeEngine();
}

Story* StoryManager::GetStory(int id) const {
    return ListUtil::FindByID(Stories, id);
}
