#pragma once

#include <memory>
#include <string>
#include <vector>

#include "economy/Reward.h"
#include "platform/base/Ref.h"

// Something to do for rewards, such as coming back on the third day.
class PlayerMission : public RefTarget {
public:
    std::string Name;
    std::vector<std::shared_ptr<Reward>> Rewards;
};
