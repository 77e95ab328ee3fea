/*
 * Works out which three chests a chapter's bar shows, and places them on it. Find walks the levels
 * up to the player's latest one, and the chests it meets take the three places in turn, newer ones
 * over older ones. If the gold place counts as opened, LookAhead goes on past the latest level.
 * Show then turns levels into positions between start and end.
 */
#include "hidden_object/meta/ChestGroup.h"

#include "core/records/Ladder.h"
#include "core/records/db/LadderRows.h"
#include "core/records/save/UserData.h"
#include "economy/rewards/ButtonChestItem.h"
#include "saves/DataManager.h"

static constexpr size_t Gold = 2;
static constexpr const char* colors[] = {"Bronze", "Silver", "Gold"};

// What the player has reached there, or an empty save that is not kept: a kept one could become the latest
// level.
static std::shared_ptr<LevelMenuChallengeSave> FindSave(int chapterId, int level) {
    auto save = FindRow(G::Data().UserData->LevelMenuChallengeSaves, &LevelMenuChallengeSave::ChapterId,
                        chapterId, &LevelMenuChallengeSave::Level, level);
    if (save) return save;
    return std::make_shared<LevelMenuChallengeSave>(
        LevelMenuChallengeSave{.Level = level, .ChapterId = chapterId});
}

std::optional<ChestGroup> ChestGroup::Find(int chapterId, AtGold atGold) {
    auto first = FindSave(chapterId, 1)->GetChallengeDB();
    if (!first) return {};

    ChestGroup group;
    group.latest = G::Data().UserData->GetLatestLevel(chapterId)->Level;
    for (int level = 1; level <= group.latest; ++level) {
        auto row = first->GetLevelMenuChallenge(level);
        if (!row) return {};
        if (row->ChallengeChestRewardTemplateId.empty()) continue;
        group.Add({level, nullptr, row->ChallengeChestRewardTemplateId});
        // Here next is 0 right after a gold chest. Moving it past the end keeps LookAhead from
        // clearing this group when no further level exists.
        if (level == group.latest && group.next == 0 && atGold == AtGold::Stay) group.next = Gold + 1;
    }
    for (Chest& chest : group.chests) {  // not for each level: there may be thousands
        if (chest.level == 0) continue;
        chest.save = FindSave(chapterId, chest.level);
        chest.isCompleted = chest.save->ChallengeCompleted;
        chest.isOpened = chest.save->IsChallengeChestRewardGiven;
    }
    // An empty gold place has isOpened set, so a player who is still before the first gold chest
    // gets the look ahead too.
    if (group.chests[Gold].isOpened)
        group.LookAhead(chapterId);
    else
        group.end = group.latest + 1;
    return group;
}

void ChestGroup::Add(Chest chest) {
    // Must come before the next line, while chests[Gold] still holds the gold chest of the group
    // before. For the first group its level is 0, so start is 1.
    if (next == Gold) start = chests[Gold].level + 1;
    if (next <= Gold) chests[next] = std::move(chest);
    next = next < Gold ? next + 1 : 0;
}

// To the next gold chest. Where the levels end before it, or go round in a loop without chests, the group has
// fewer.
void ChestGroup::LookAhead(int chapterId) {
    int lastChest = std::max(latest, RegularLevels(chapterId));
    for (int level = latest + 1;; ++level) {
        auto save = FindSave(chapterId, level);
        auto row = save->GetChallengeDB();
        // One whole loop without a chest ends the search. From level 10 of a chapter with 30
        // regular levels, it gives up at level 46 if no chest came after 30.
        if (!row || level > lastChest + LoopLevels) {
            for (size_t i = next; i < chests.size(); ++i) chests[i] = {};
            end = level - 1;
            return;
        }
        if (row->ChallengeChestRewardTemplateId.empty()) continue;
        lastChest = std::max(lastChest, level);
        bool isGold = next == Gold;
        Add({level, save, row->ChallengeChestRewardTemplateId, false, save->IsChallengeChestRewardGiven});
        // A gold chest that is already opened does not end the search; the next group then
        // overwrites this one.
        if (isGold && !chests[Gold].isOpened) {
            end = level;
            return;
        }
    }
}

void ChestGroup::Show(Image& bar, const std::vector<Ref<ButtonChestItem>>& buttons, int barLength) const {
    int levels = end - start;
    bar.fillAmount = levels == 0 ? 0 : float(latest - start) / float(levels);

    for (size_t i = 0; i < chests.size() && i < buttons.size(); ++i) {
        const Chest& chest = chests[i];
        ButtonChestItem& button = *buttons[i];
        button.object->SetActive(chest.level != 0);
        if (chest.level == 0) continue;
        // Multiplies before dividing, to lose less in whole numbers. With start 1, end 11 and a
        // bar of 600, level 6 lands at 5 * 600 / 10 - 300 = 0, the middle.
        int x = (levels == 0 ? 0 : (chest.level - start) * barLength / levels) - barLength / 2;
        button.object->SetAnchoredPosition({float(x), button.object->AnchoredPosition().y});
        button.Init(chest.save, chest.rewardTemplateId, chest.isCompleted, chest.isOpened, colors[i]);
    }
}
