#pragma once

#include <functional>

// Work for the beginning of later frames, on the main thread.
class MainQueue {
public:
    // Runs `work` once in a later frame. Any thread may hand it over.
    static void Post(std::function<void()> work);

    static void RunPosted();  // called by the frame loop only
};
