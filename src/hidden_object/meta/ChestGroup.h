#pragma once

#include <array>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "platform/base/Ref.h"

class ButtonChestItem;
class Image;
struct LevelMenuChallengeSave;

// The three chests of a chapter's levels that a bar shows: bronze, silver and gold. When the gold one has
// been opened, the next three take their place.
class ChestGroup {
public:
    enum class AtGold { GoOn, Stay };

    // Empty when the database lacks one of the levels. A player whose latest level is that of a gold chest
    // sees the next group or, with `Stay`, its own for as long as there is no other.
    static std::optional<ChestGroup> Find(int chapterId, AtGold atGold = AtGold::GoOn);

    // Each chest in the place of its level on the bar, which is filled as far as the player has come.
    void Show(Image& bar, const std::vector<Ref<ButtonChestItem>>& buttons, int barLength) const;

private:
    struct Chest {
        int level = 0;  // 0: there is none
        std::shared_ptr<LevelMenuChallengeSave> save;
        std::string rewardTemplateId;
        bool isCompleted = false, isOpened = true;
    };

    void Add(Chest chest);
    void LookAhead(int chapterId);

    std::array<Chest, 3> chests;
    size_t next = 0;  // the place that the next chest takes; past the end: it gets none
    int latest = 1;   // the player's level
    int start = 1, end = 1;
};
