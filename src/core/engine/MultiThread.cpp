/*
 * Starts the thread on construction and sets the flag last, even without an action.
 */
#include "core/engine/MultiThread.h"

#include "platform/base/Log.h"

MultiThread::MultiThread(std::function<void()> action)
    : thread([this, action = std::move(action)] {
          if (action) TryRun("MultiThread", action);
          done = true;
      }) {}
