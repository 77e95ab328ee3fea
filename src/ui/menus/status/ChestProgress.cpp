/*
 * Shows the way to the chests of the current chapter as a bar with up to three chest buttons.
 * UpdateUI replays the levels from 1 to the latest one into a Group, where later chests overwrite
 * earlier ones of the same colour, and calls LookAhead when the gold chest is missing or already
 * opened. Show then turns levels into positions between the group's start and end. Apart from
 * that, Update calls CommanderChests::OpenNext at most twice a second, while no popup shows or
 * waits.
 */
#include "ui/menus/status/ChestProgress.h"

#include "core/records/db/LadderRows.h"
#include "core/records/save/UserData.h"
#include "hidden_object/meta/CommanderChests.h"
#include "hidden_object/meta/Ladder.h"
#include "platform/base/Time.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "ui/popups/UIPopupManager.h"

REGISTER_CLASS(ChestProgress)

static constexpr int Bronze = 0, Gold = 2;
static constexpr const char* colors[] = {"Bronze", "Silver", "Gold"};
static constexpr int BarLength = 500;

// What the player has reached there, or an empty save that is not kept: a kept one could become the latest
// level.
static std::shared_ptr<LevelMenuChallengeSave> FindSave(int chapterId, int level) {
    auto save = FindRow(G::Data().UserData->LevelMenuChallengeSaves, &LevelMenuChallengeSave::ChapterId,
                        chapterId, &LevelMenuChallengeSave::Level, level);
    if (save) return save;
    return std::make_shared<LevelMenuChallengeSave>(
        LevelMenuChallengeSave{.Level = level, .ChapterId = chapterId});
}

void ChestProgress::UpdateUI() {
    const Chapter* chapter = G::Data().UserData ? G::Chapter().CurrentChapter() : nullptr;
    // Without a challenge row for level 1 there is nothing to count, and the bar stays as it was.
    if (!chapter || !FindSave(chapter->ID(), 1)->GetChallengeDB()) return;

    Group group;
    int latestLevel = G::Data().UserData->GetLatestLevel(chapter->ID())->Level;
    for (int level = 1; level <= latestLevel; ++level) {
        auto save = FindSave(chapter->ID(), level);
        auto row = save->GetChallengeDB();
        if (!row) return;
        const std::string& reward = row->ChallengeChestRewardTemplateId;
        if (!reward.empty())
            group.Add({level, save, reward, save->ChallengeCompleted, save->IsChallengeChestRewardGiven});
    }
    // An unopened gold chest keeps its group on show. With start 16 and gold at the latest level
    // 30, end becomes 31, and the bar fills to 14/15, just where the gold button sits.
    const Chest& gold = group.chests[Gold];
    if (gold.level == 0 || gold.isOpened)
        group.LookAhead(chapter->ID(), latestLevel);
    else
        group.end = latestLevel + 1;
    Show(group, latestLevel);
}

void ChestProgress::Update() {
    if (Time::Now() < nextTryAt) return;
    nextTryAt = Time::Now() + 0.5;
    if (!G::Popup()->IsPopupActive()) CommanderChests::OpenNext();
}

void ChestProgress::Group::Add(Chest chest) {
    // Must read the old gold chest before the next line replaces it: a gold at level 15 followed
    // by one at 30 puts the start at 16.
    if (next == Gold) start = chests[Gold].level + 1;
    chests[next] = std::move(chest);
    next = (next + 1) % int(chests.size());
}

// To the next gold chest. Where the levels end before it, or go round in a loop without chests, the group has
// fewer.
void ChestProgress::Group::LookAhead(int chapterId, int latestLevel) {
    // The limit moves on with each chest found, so the search ends once more than LoopLevels
    // levels beyond it bring no chest.
    int lastChest = std::max(latestLevel, RegularLevels(chapterId));
    for (int level = latestLevel + 1;; ++level) {
        auto save = FindSave(chapterId, level);
        auto row = save->GetChallengeDB();
        if (!row || level > lastChest + LoopLevels) {
            // The slots from `next` on still hold chests of the group before. Level 0 makes Show
            // hide their buttons.
            std::fill(chests.begin() + next, chests.end(), Chest());
            end = level - 1;
            return;
        }
        if (row->ChallengeChestRewardTemplateId.empty()) continue;
        lastChest = std::max(lastChest, level);
        Add({level, save, row->ChallengeChestRewardTemplateId, false, save->IsChallengeChestRewardGiven});
        // `next` is back at Bronze only when a gold chest was just added. If that one is opened
        // too, the search goes on into the next group.
        if (next == Bronze && !chests[Gold].isOpened) {
            end = level;
            return;
        }
    }
}

void ChestProgress::Show(const Group& group, int latestLevel) {
    content->SetActive(true);
    int length = group.end - group.start;
    imageChestBar->fillAmount = length == 0 ? 0 : float(latestLevel - group.start) / float(length);

    for (size_t i = 0; i < group.chests.size() && i < chestRewardButtons.size(); ++i) {
        const Chest& chest = group.chests[i];
        ButtonChestItem& button = *chestRewardButtons[i];
        button.object->SetActive(chest.level != 0);
        if (chest.level == 0) continue;
        // Multiplies before it divides, since these are whole numbers. With start 16 and end 30,
        // level 20 gives 4 * 500 / 14 = 142, less 250 is -108; level 30 lands at 250, the right
        // end.
        int x = (length == 0 ? 0 : (chest.level - group.start) * BarLength / length) - BarLength / 2;
        button.object->SetAnchoredPosition({float(x), button.object->AnchoredPosition().y});
        button.Init(chest.save, chest.rewardTemplateId, chest.isCompleted, chest.isOpened, colors[i]);
    }
}
