/*
 * Keeps the pause and end state of the running game in one record that the static methods share. A
 * reported pause waits in a list until DeliverEvents, which the frame loop calls, turns it into a
 * new state and an event. Quit and Restart note how the game ends, or hand that to a handler, and
 * the main loop learns of it through HasEnded.
 */
#include "platform/app/Application.h"

#include <optional>
#include <utility>
#include <vector>

#include "platform/base/PerGame.h"
#include "platform/data/Preferences.h"
#include "platform/object/Lifecycle.h"

namespace {

struct ApplicationState {
    Application::Settings settings;
    Event<bool> onPause;
    Event<> onQuit;
    Callback<EndKind> endHandler;
    std::vector<bool> reportedPauses;
    bool isPaused = false;
    std::optional<EndKind> ended;
    bool hasRaisedQuit = false;
};
PerGame<ApplicationState> applicationState;

void End(EndKind kind) {
    // With a handler `ended` stays untouched, so HasEnded does not turn true through this call.
    // Without one the latest call counts: Quit and then Restart leaves Restart.
    if (applicationState->endHandler)
        applicationState->endHandler(kind);
    else
        applicationState->ended = kind;
}

}  // namespace

Application::Settings& Application::GetSettings() {
    return applicationState->settings;
}
std::string Application::Version() {
    return "1.0.0";
}
Event<bool>& Application::OnPause() {
    return applicationState->onPause;
}
Event<>& Application::OnQuit() {
    return applicationState->onQuit;
}

void Application::Quit() {
    End(EndKind::Quit);
}
void Application::Restart() {
    End(EndKind::Restart);
}
void Application::SetEndHandler(Callback<EndKind> handler) {
    applicationState->endHandler = std::move(handler);
}
bool Application::HasEnded() {
    return applicationState->ended.has_value();
}
bool Application::StartsAgain() {
    return applicationState->ended == EndKind::Restart;
}

void Application::ReportPause(bool paused) {
    applicationState->reportedPauses.push_back(paused);
}
bool Application::IsPaused() {
    return applicationState->isPaused;
}

void Application::DeliverEvents() {
    // The list is swapped for an empty one first, so a listener that reports a pause adds to the
    // next frame's list and not to the one being walked.
    for (bool paused : std::exchange(applicationState->reportedPauses, {})) {
        // From false, the reports true, true, false raise true and then false.
        if (paused == applicationState->isPaused) continue;
        applicationState->isPaused = paused;
        Lifecycle::RunPause(paused);
        applicationState->onPause.Raise(paused);
    }
}

void Application::RaiseQuit() {
    // Set before the listeners run, so a nested call from one of them returns at once.
    if (std::exchange(applicationState->hasRaisedQuit, true)) return;
    Lifecycle::RunQuit([] { applicationState->onQuit.Raise(); });
    Preferences::FlushAndWait();
}
