#include "core/engine/MainThread.h"

REGISTER_CLASS(MainThread)

void MainThread::ExecuteAsync(Routine routine) {
    if (routine) StartRoutine(std::move(routine));
}
