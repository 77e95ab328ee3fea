#pragma once

#include <thread>

#include "SavedData.h"

// After a failure the server does not try it all the time.
inline void WaitUntilOpen(SavedData& saved) {
    for (int i = 0; i < 400; ++i) {
        try {
            return saved.Open();
        } catch (const std::exception&) {
            std::this_thread::sleep_for(std::chrono::milliseconds(50));
        }
    }
    saved.Open();
}
