#pragma once

#include "core/engine/CDebug.h"
#include "core/engine/IEngine.h"
#include "platform/base/PerGame.h"
#include "platform/reflect/Class.h"
#include "platform/text/DateTime.h"

// An engine names its dependencies, and what it does once they are initialized. When is decided here. To
// write one:
//
//     class TrophyManager : public AbstractEngine<TrophyManager> {
//     public:
//         CLASS(TrophyManager, PlainEngine)
//         Engines Dependencies() override;  // in the .cpp: return {&G::GameDB(), &G::Player()};
//     protected:
//         void SetUp() override;  // creates the trophies
//     };
//
// It also has its accessor in G, REGISTER_CLASS(TrophyManager), and its place in start/Initializer.cpp.
class BaseEngine : public IEngine {
public:
    virtual Engines Dependencies() { return {}; }  // to be initialized before this one
    virtual Engines StartsAfter() { return {}; }   // to be started before it

    void PreInit() override;  // the place to subscribe to events of others
    void StartInitializeEngine() override;
    void InitializeEngine();  // nothing when it is too early, or done
    void StartEngine() override;
    void PauseEngine() override;
    void StopEngine() override;
    void ResetEngine() override;
    void UpdateTimeElapsed(double timeElapsed) override;

protected:
    BaseEngine();

    // Called once, when all dependencies are initialized, and once more after a reset. What takes longer
    // calls ReadyLater here and Ready in the end: only then this engine is initialized, and others go on.
    virtual void SetUp() {}
    void ReadyLater() { isReadyLater = true; }
    void Ready();

    // Called at each start, also after a pause, when all that it starts after have started.
    virtual void Begin() {}

    virtual double UpdateInterval() const { return 0.1; }  // seconds; 0 updates in every frame
    virtual void UpdateEngine() {}                         // at most once a frame

    DateTime executionStart;

private:
    bool isSettingUp = false, isReadyLater = false;
    bool isOutdated = false;      // a reset came while it was being set up
    bool isStartPending = false;  // it is to start, but others come first
    double accumulated = 0;
};

// An engine that is no scene object. It is made on first use, by its constructor alone.
class PlainEngine : public Reflected, public BaseEngine {
public:
    CLASS(PlainEngine, Reflected)
    std::string ToString() const override { return ClassName(); }
};

template <class T>
class AbstractEngine : public PlainEngine {
public:
    static T& Instance() {
        static PerGame<T> instance;
        return *instance;
    }
};
