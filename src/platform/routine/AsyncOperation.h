#pragma once

#include <memory>
#include <string>

// Something that takes more than a frame: a scene or a bundle being loaded, a download. Poll it each frame,
// or await it in a routine. It becomes done between two frames, never within a call of the game.
class AsyncOperation {
public:
    virtual ~AsyncOperation() = default;

    bool IsDone() const { return done; }
    float Progress() const { return done ? 1 : progress; }  // 0..1
    const std::string& Error() const { return error; }      // empty when all went well

protected:
    bool done = false;
    float progress = 0;
    std::string error;
};

using AsyncOperationPtr = std::shared_ptr<AsyncOperation>;
