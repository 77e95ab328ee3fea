#pragma once

#include <functional>

#include "platform/base/Callback.h"

// Work for the beginning of later frames, on the main thread.
class MainQueue {
public:
    // Runs `work` once in a later frame. Any thread may hand it over.
    static void Post(std::function<void()> work);

    // Calls back every `frames`-th frame until the callback's owner is destroyed:
    //     MainQueue::EveryFrames(5, {this, &Shop::Look});
    static void EveryFrames(int frames, Action callback);

    static void RunPosted();  // the frame loop's own
};
