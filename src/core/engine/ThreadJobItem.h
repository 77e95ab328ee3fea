#pragma once

#include <memory>

#include "platform/base/Callback.h"

// One job of a MainThreadJob's queue, no thread. It calls what it is given when it has finished, which may be
// much later.
struct ThreadJobItem : std::enable_shared_from_this<ThreadJobItem> {
    bool Done = false;  // for the job itself; the runner leaves it alone
    Callback<Action> Func;
    Callback<ThreadJobItem&> OnFinished;

    void Execute();
    std::string ToString() const;
};
