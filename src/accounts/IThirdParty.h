#pragma once

#include <string>

#include "platform/base/Event.h"

// The way to one outside service. ThirdPartyManager owns them all and takes them through these steps.
class IThirdParty : public RefTarget {
public:
    Event<IThirdParty&> OnInitialized;

    bool Initialized() const { return isInitialized; }
    bool Started() const { return isStarted; }
    bool Paused() const { return isPaused; }

    // Calls ReportReady when the service can be used, at once or later; also when it cannot be had, as the
    // whole game waits for it.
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

    virtual std::string ToText() const override = 0;  // for log lines

protected:
    void ReportReady() {
        isInitialized = true;
        OnInitialized(*this);
    }

    bool isInitialized = false, isStarted = false, isPaused = false;
};
