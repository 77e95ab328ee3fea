/*
 * Adds up the seconds passed to Update while started, and hands the action to the main thread once
 * they reach the interval. It has no clock of its own.
 */
#include "core/util/Scheduler.h"

#include "core/engine/MainThread.h"
#include "platform/reflect/Json.h"

Scheduler::Scheduler(std::string name, double interval, Action process)
    : Name(std::move(name)), Interval(interval), Process(std::move(process)) {
    CDebug::Log("[Scheduler].", Name, " Created...");
}

void Scheduler::Start() {
    Started = true;
    CDebug::Log("[Scheduler].", Name, " Started...");
}

void Scheduler::Pause() {
    Started = false;
    CDebug::Log("[Scheduler].", Name, " Paused...");
}

void Scheduler::Stop() {
    Started = false;
    Delta = 0;
    CDebug::Log("[Scheduler].", Name, " Stopped...");
}

void Scheduler::Update(double seconds) {
    if (!Started) return;
    Delta += seconds;
    if (Delta < Interval) return;
    // Subtracts instead of clearing, so that no time is lost: with an interval of 5, a Delta of
    // 5.1 leaves 0.1 for the next turn.
    Delta -= Interval;
    MainThread* mainThread = MainThread::Instance();
    if (Process && mainThread) mainThread->ExecuteAsync(Process);
}

std::string Scheduler::ToString() const {
    // "Inverval" is how log readers know it.
    return Json(Json::Members{{"Name", Name}, {"Inverval", ::ToString(Interval)}}).Write();
}
