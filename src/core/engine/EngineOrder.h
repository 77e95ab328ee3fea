#pragma once

#include "core/engine/IEngine.h"

// Finds out whether what the engines say of each other can come true.

// Logs an error for each engine that waits for one that nobody brings up, and for those that wait for each
// other: the game would never start.
void CheckEngineOrder(const Engines& engines);

// " a (waits for b, c) d": those that have not answered yet, with what they wait for.
std::string WhoIsLate(const Engines& late, bool isStart);
