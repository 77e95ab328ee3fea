#pragma once

#include <functional>

// Work handed to the main thread from anywhere, also from other threads. It runs at the beginning of a later frame.
class MainQueue {
public:
    static void Post(std::function<void()> work);

    static void RunPosted();  // the frame loop's own
};
