#include "loading/UILoadingError.h"

#include <algorithm>

#include "backend/GameDBEngine.h"
#include "backend/download/DownloadEngine.h"
#include "platform/app/Application.h"
#include "platform/data/Preferences.h"
#include "ui/localization/LocalizationManager.h"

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

// Then nothing is wrong here. It sends the game's database, then the languages, then files that have changed,
// for which the loading screen has a job beside the main one.
static bool IsWaitingForServer() {
    if (!G::GameDB().DB) return std::ranges::all_of(G::GameDB().Dependencies(), &IEngine::Initialized);
    auto isAwaited = [](const Language& language) { return !language.Data; };
    return std::ranges::any_of(G::Localization().Languages, isAwaited) || G::Download().NumOfJobs() > 1;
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
