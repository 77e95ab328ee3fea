#pragma once

#include <string>

#include "platform/base/Event.h"

// The adapter of one third-party service. ThirdPartyManager owns them all and takes them through these steps.
class IThirdParty : public RefTarget {
public:
    Event<IThirdParty&> OnInitialized;

    bool Initialized() const { return isInitialized; }
    bool Started() const { return isStarted; }
    bool Paused() const { return isPaused; }
    bool Usable() const { return isUsable; }  // false after GiveUp

    // Calls ReportReady when the service can be used, synchronously or later. When it cannot be had: GiveUp,
    // as the whole game waits for one of the two. An error that this raises counts as that, and so does a
    // timeout.
    virtual void Initialize() { ReportReady(); }
    virtual void Start() {
        isStarted = true;
        isPaused = false;
    }
    virtual void Stop() { isStarted = false; }
    virtual void Pause() {
        isStarted = false;
        isPaused = true;
    }
    virtual void Reset() {}
    virtual void Update() {}  // every frame

    // The service stays as it is for this run, and is taken through no more steps.
    void GiveUp() {
        isUsable = false;
        ReportReady();
    }

    virtual std::string ToString() const override = 0;  // for log lines

protected:
    void ReportReady() {
        isInitialized = true;
        OnInitialized(*this);
    }

    bool isInitialized = false, isStarted = false, isPaused = false;

private:
    bool isUsable = true;
};
