#pragma once

#include <string>

#include "platform/base/Event.h"

enum class EndKind { Quit, Restart };

// The running program: its settings, its pauses and its end.
class Application {
public:
    struct Settings {
        int targetFrameRate = 60;
        int verticalSync = 0;  // VSync: screen refreshes a frame; 0 goes by the frame rate alone
        bool screenNeverSleeps = true;
        bool runInBackground = true;  // frames go on while the window is minimised
        bool fullScreen = false;
    };
    static Settings& GetSettings();  // may be changed at any time; the window follows

    static std::string Version();

    // The window was minimised (true) or restored. Components hear of it first.
    static Event<bool>& OnPause();
    // The last chance to save. Components hear of it first; scene singletons are null from then on.
    static Event<>& OnQuit();

    // Both end the process, once the running frame is complete: a restart never goes on with old state.
    static void Quit();
    static void Restart();
    // Tests, and platforms that can start the game again, put their own way here. Null: the usual one.
    static void SetEndHandler(Callback<EndKind> handler);
    static bool HasEnded();     // the main loop stops
    static bool StartsAgain();  // after that

    // What the window, or a test, reports. The event is raised at the beginning of the next frame.
    static void ReportPause(bool paused);
    static bool IsPaused();

    static void DeliverEvents();  // called by the frame loop only
    static void RaiseQuit();      // the events of quitting, once a run; then everything unsaved is written
};
