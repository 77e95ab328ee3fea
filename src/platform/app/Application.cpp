#include "platform/app/Application.h"

#include <optional>
#include <utility>
#include <vector>

#include "platform/base/PerGame.h"
#include "platform/data/Preferences.h"
#include "platform/object/Lifecycle.h"

namespace {

struct State {
    Application::Settings settings;
    Event<bool> onPause;
    Event<> onQuit;
    Callback<EndKind> endHandler;
    std::vector<bool> reportedPauses;
    bool isPaused = false;
    std::optional<EndKind> ended;
    bool hasRaisedQuit = false;
};
PerGame<State> state;

void End(EndKind kind) {
    if (state->endHandler)
        state->endHandler(kind);
    else
        state->ended = kind;
}

}  // namespace

Application::Settings& Application::GetSettings() {
    return state->settings;
}
std::string Application::Version() {
    return "1.0.0";
}
Event<bool>& Application::OnPause() {
    return state->onPause;
}
Event<>& Application::OnQuit() {
    return state->onQuit;
}

void Application::Quit() {
    End(EndKind::Quit);
}
void Application::Restart() {
    End(EndKind::Restart);
}
void Application::SetEndHandler(Callback<EndKind> handler) {
    state->endHandler = std::move(handler);
}
bool Application::HasEnded() {
    return state->ended.has_value();
}
bool Application::StartsAgain() {
    return state->ended == EndKind::Restart;
}

void Application::ReportPause(bool paused) {
    state->reportedPauses.push_back(paused);
}
bool Application::IsPaused() {
    return state->isPaused;
}

void Application::DeliverNotices() {
    for (bool paused : std::exchange(state->reportedPauses, {})) {
        if (paused == state->isPaused) continue;
        state->isPaused = paused;
        Lifecycle::RunPause(paused);
        state->onPause.Raise(paused);
    }
}

void Application::RaiseQuit() {
    if (std::exchange(state->hasRaisedQuit, true)) return;
    Lifecycle::RunQuit([] { state->onQuit.Raise(); });
    Preferences::FlushAndWait();
}
