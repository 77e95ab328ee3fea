#pragma once

#include <functional>

#include "platform/routine/AsyncOperation.h"

// Work that would hold up a frame, such as reading and writing large files. It is done on a thread of its
// own, one after the other:
//
//     auto read = [=] { *sum = SumOfFile(path); };
//     co_await Background::Run(read);
//
// An error inside becomes the operation's. What has not begun when the game ends is dropped.
class Background {
public:
    static AsyncOperationPtr Run(std::function<void()> work);

    // For tests: within the call, so that no frame depends on a thread.
    static inline bool runsAtOnce = false;
};
