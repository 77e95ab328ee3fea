#include "platform/routine/Background.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "platform/base/MainQueue.h"
#include "platform/base/PerGame.h"

namespace {

struct Task : AsyncOperation {
    explicit Task(std::function<void()> work) : work(std::move(work)) {}

    void Run() {
        try {
            work();
        } catch (const std::exception& problem) {
            error = problem.what();
        }
        work = nullptr;
    }
    void Finish() { done = true; }

    std::function<void()> work;
};
using TaskPtr = std::shared_ptr<Task>;

void RunAndReport(const TaskPtr& task) {
    task->Run();
    MainQueue::Post([task] { task->Finish(); });
}

class Worker {
public:
    void Add(TaskPtr task) {
        std::lock_guard lock(mutex);
        waiting.push_back(std::move(task));
        added.notify_one();
    }

private:
    void Run(std::stop_token stop) {
        std::unique_lock lock(mutex);
        while (added.wait(lock, stop, [this] { return !waiting.empty(); }) && !stop.stop_requested()) {
            TaskPtr task = std::move(waiting.front());
            waiting.pop_front();
            lock.unlock();
            RunAndReport(task);
            task = nullptr;
            lock.lock();
        }
    }

    std::mutex mutex;
    std::condition_variable_any added;
    std::deque<TaskPtr> waiting;
    std::jthread thread{[this](std::stop_token stop) { Run(stop); }};  // last: it ends first
};

PerGame<Worker> worker;

}  // namespace

AsyncOperationPtr Background::Run(std::function<void()> work) {
    auto task = std::make_shared<Task>(std::move(work));
    if (runsSynchronously)
        RunAndReport(task);
    else
        worker->Add(task);
    return task;
}
