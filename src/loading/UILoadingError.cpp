#include "loading/UILoadingError.h"

#include <algorithm>

#include "backend/GameDBEngine.h"
#include "platform/app/Application.h"
#include "platform/data/Preferences.h"

REGISTER_CLASS(UILoadingError)

// The latest is the most likely to have stopped the start. Empty when there was none.
static std::string LastException() {
    std::string last;
    for (const Log::Entry& entry : Log::Entries())
        if (entry.level == Log::Level::Exception) last = entry.text;
    return last;
}

void UILoadingError::Start() {
    switch (Preferences::FindObstacle()) {
        case Preferences::Obstacle::None: StartRoutine(WatchStart()); return;
        case Preferences::Obstacle::OtherRun:
            return Show("The library is already open.\nThis window closes by itself.", "Quit",
                        &Application::Quit);
        case Preferences::Obstacle::Unreadable:
            return Show("Your bookmark cannot be read at the moment. It has been left alone.", "Start again",
                        &Application::Restart);
    }
}

// Then nothing is wrong here: the game's database is still to come.
static bool IsWaitingForServer() {
    return std::ranges::all_of(G::GameDB().Dependencies(), &IEngine::Initialized) && !G::GameDB().DB;
}

// The loading screen ends this when the start goes on in spite of what went wrong.
Routine UILoadingError::WatchStart() {
    for (double seconds = 0; seconds < 6; seconds += 0.25) {
        if (LastException().empty() || IsWaitingForServer()) seconds = 0;
        co_await WaitReal(0.25_s);
    }
    Show("The library cannot open: something is missing or damaged.", "Start again", &Application::Restart);
}

void UILoadingError::Show(const char* text, const char* wayOn, Action go) {
    panelError->SetActive(true);
    textError->SetText(text);
    textDetails->SetText(LastException());
    buttonTry->object->GetComponentInChildren<Text>(Inactive::Include)->SetText(wayOn);
    buttonTry->OnClick += std::move(go);
}
