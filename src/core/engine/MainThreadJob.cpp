/*
 * Queues jobs and works them off in ticks. ExecuteAsync only puts a job into `pending`; a tick
 * moves jobs from there to `running` as far as MaxNum allows, then executes those in `running`. A
 * job leaves that list through OnJobFinished, and the room it makes is filled at a later tick.
 */
#include "core/engine/MainThreadJob.h"

#include "core/engine/CDebug.h"
#include "platform/base/Time.h"

REGISTER_CLASS(MainThreadJob)

void ThreadJobItem::Execute() {
    // The callback shares ownership of the job, so a late finish still finds it alive after the
    // runner has dropped it. This needs a job made by make_shared, as ExecuteAsync does.
    if (Func) Func([job = shared_from_this()] { job->OnFinished(*job); });
}

std::string ThreadJobItem::ToString() const {
    return "Done : " + ::ToString(Done) + ", Func : " + Func.ToString() +
           ", OnFinished : " + OnFinished.ToString();
}

MainThreadJob* MainThreadJob::CreateJob(const std::string& name, int maxNum, bool autoDestroy) {
    SceneObject* object = SceneObject::Create("MainThreadJob_" + name + "_" + std::to_string(maxNum));
    object->KeepAcrossScenes();
    auto* runner = object->AddComponent<MainThreadJob>();
    runner->Name = name;
    runner->MaxNum = maxNum;
    runner->AutoDestroy = autoDestroy;
    return runner;
}

template <class... Parts>
void MainThreadJob::Log(const Parts&... parts) const {
    CDebug::Log("[MainThreadJob].", Name, "[", pending.size(), "].", parts...);
}

void MainThreadJob::ExecuteAsync(Callback<Action> func) {
    auto job = std::make_shared<ThreadJobItem>();
    job->Func = std::move(func);
    job->OnFinished = {this, &MainThreadJob::OnJobFinished};
    pending.push_back(job);
    Log("ExecuteAsync : ", *job);
}

void MainThreadJob::OnJobFinished(ThreadJobItem& job) {
    // Compared by address. A job that finishes a second time is no longer in the list, and nothing
    // is erased.
    std::erase_if(running, [&](const JobPtr& other) { return other.get() == &job; });
}

void MainThreadJob::Update() {
    accumulated += Time::Delta();
    if (accumulated < 1) return;
    // Keeps the remainder: 1.25 leaves 0.25 for the next tick. After a long frame that reaches
    // 3.5, the ticks follow one per frame, in this one and the next two.
    accumulated -= 1;
    Tick();
}

void MainThreadJob::Tick() {
    StartPending();
    // Goes through a copy, since a job may finish within Execute, and OnJobFinished then erases it
    // from `running`.
    for (const JobPtr& job : std::vector(running)) {
        Log("execute : ", *job);
        job->Execute();
    }
    // Until a first job has been started this is false, so a new runner with an empty queue is not
    // taken for finished.
    if (started) Report();
}

void MainThreadJob::StartPending() {
    if (pending.empty() || NumOfExecution() >= MaxNum) return;
    Log("Executing...");
    while (!pending.empty() && NumOfExecution() < MaxNum) {
        Log("add to executed : ", *pending.front());
        running.push_back(pending.front());
        pending.erase(pending.begin());
    }
    if (NumOfExecution() >= MaxNum)
        Log("NumOfExecution has exceeded MaxNum [", NumOfExecution(), " >= ", MaxNum, "]");
    started = true;
}

void MainThreadJob::Report() {
    Log(running.size(), "/", pending.size(), " job has been executing...");
    // With MaxNum 2 and three jobs, the first tick leaves one waiting and the runner goes on while
    // one of the other two is running. Once the third has moved to `running` nothing waits, and
    // the round ends though that job may still be at work.
    if (!running.empty() && !pending.empty()) return;
    started = false;
    Log("[AutoDestroy : ", AutoDestroy, "]Finished...");
    if (AutoDestroy) object->Destroy();
}
