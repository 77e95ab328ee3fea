#pragma once

#include <functional>

#include "platform/routine/AsyncOperation.h"

// Work that would stall a frame, such as reading and writing large files. A worker thread does it, one task
// after the other:
//
//     auto read = [=] { *sum = SumOfFile(path); };
//     co_await Background::Run(read);
//
// An error inside becomes the operation's. What has not begun when the game ends is dropped.
class Background {
public:
    static AsyncOperationPtr Run(std::function<void()> work);

    // For tests: the work is done within the call, so that no frame depends on a thread.
    static inline bool runsSynchronously = false;
};
