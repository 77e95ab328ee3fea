#include "platform/base/MainQueue.h"

#include <mutex>
#include <vector>

#include "platform/base/Log.h"
#include "platform/base/PerGame.h"

namespace {

struct Work {
    std::function<void()> run;
    int game;  // work that a former run left behind is dropped
};

struct Queue {
    std::mutex mutex;
    std::vector<Work> posted;
};

// Not per run: other threads post here, also while one run ends and the next begins.
Queue& Posted() {
    static auto* queue = new Queue;
    return *queue;
}

}  // namespace

void MainQueue::Post(std::function<void()> work) {
    std::lock_guard lock(Posted().mutex);
    Posted().posted.push_back({std::move(work), PerGameBase::RunNumber()});
}

void MainQueue::RunPosted() {
    std::vector<Work> due;
    {
        std::lock_guard lock(Posted().mutex);
        due.swap(Posted().posted);
    }
    for (Work& work : due)
        if (work.game == PerGameBase::RunNumber()) TryRun("posted work", work.run);
}
