#pragma once

#include "platform/base/Callback.h"
#include "platform/base/Seconds.h"

// Before the chapter is completed a warning comes in its place, as a shard gives away how that ends. The next
// tap plays.
void PlayShardAfterWarning(const Action& play);
// Says where shards are found, while the chapter itself cannot be played yet.
void ExplainShards(Seconds delay);
