#pragma once

#include <vector>

#include "core/engine/ThreadJobItem.h"
#include "platform/object/Component.h"

// A job queue on the main thread that runs only so many at a time. Once a second of game time it starts what
// there is room for.
//
// A job that has not finished by the next second is started again, and again every second until it has. So it
// has to be idempotent, and may finish several times.
class MainThreadJob : public Component {
public:
    CLASS(MainThreadJob, Component)

    // With `autoDestroy` the runner goes at the first second that ends with nothing waiting or nothing
    // running. What finishes later is ignored.
    static MainThreadJob* CreateJob(const std::string& name, int maxNum, bool autoDestroy);

    void ExecuteAsync(Callback<Action> func);
    int NumOfExecution() const { return int(running.size()); }

    std::string Name;
    int MaxNum = 0;  // may change at any time
    bool AutoDestroy = false;

protected:
    void Update() override;

private:
    using JobPtr = std::shared_ptr<ThreadJobItem>;

    void Tick();
    void StartPending();
    void Report();
    void OnJobFinished(ThreadJobItem& job);
    template <class... Parts>
    void Log(const Parts&... parts) const;

    std::vector<JobPtr> pending, running;
    bool started = false;
    double accumulated = 0;  // seconds since the latest tick
};
