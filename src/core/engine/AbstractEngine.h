#pragma once

#include <initializer_list>
#include <vector>

#include "core/engine/CDebug.h"
#include "core/engine/IEngine.h"
#include "platform/base/PerGame.h"
#include "platform/reflect/Class.h"
#include "platform/text/DateTime.h"

// What the steps of an engine do unless it has something to add. An engine that needs others waits for them:
//
//     void TrophyManager::PreInit() {
//         Super::PreInit();
//         WaitFor({&G::GameDB(), &G::Player()});
//     }
//     void TrophyManager::InitializeEngine() {
//         if (!CanInitialize()) return;
//         CreateTrophies();
//         Super::InitializeEngine();  // tells those who wait for this one
//     }
class BaseEngine : public IEngine {
public:
    void PreInit() override;
    void StartInitializeEngine() override;
    virtual void InitializeEngine();
    void StartEngine() override;  // also when the game goes on after a pause
    void PauseEngine() override;
    void StopEngine() override;
    void ResetEngine() override;
    void UpdateTimeElapsed(double timeElapsed) override;

protected:
    BaseEngine();
    void WaitFor(std::initializer_list<IEngine*> engines);  // each calls InitializeEngine when it is ready
    bool CanInitialize() const;  // it is not initialized yet, and all that it waits for are
    virtual double UpdateInterval() const { return 0.1; }  // seconds; 0 updates in every frame
    virtual void UpdateEngine() {}                         // at most once a frame

    DateTime executionStart;

private:
    std::vector<IEngine*> awaited;
    double accumulated = 0;
};

// An engine that is no scene object. It is made on first use, by its constructor alone.
//
//     class TrophyManager : public AbstractEngine<TrophyManager> {
//     public:
//         CLASS(TrophyManager, PlainEngine)
//
// Its .cpp has REGISTER_CLASS(TrophyManager) and the accessor of G.
class PlainEngine : public Reflected, public BaseEngine {
public:
    CLASS(PlainEngine, Reflected)
    std::string ToText() const override { return ClassName(); }
};

template <class T>
class AbstractEngine : public PlainEngine {
public:
    static T& Instance() {
        static PerGame<T> instance;
        return *instance;
    }
};
