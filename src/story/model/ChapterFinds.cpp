/*
 * Collects what a play of a chapter has brought by walking its characters and its linked
 * sub-chapters. Nothing is stored here: the lists are built anew on each call from flags on the
 * characters, options and choices, so they empty once those flags are cleared.
 */
#include "story/model/ChapterFinds.h"

#include <algorithm>

#include "economy/rewards/RewardFactory.h"
#include "story/model/Chapter.h"

std::vector<Ref<Character>> NewCharacters(const Chapter& chapter) {
    std::vector<Ref<Character>> found;
    for (const Ref<Character>& character : chapter.Characters)
        if (character && character->JustUnlocked && character->UnlockedOnChapterID() == chapter.ID())
            found.push_back(character);
    return found;
}

// The first reward of a type and value is added to the list, and a further equal one raises its
// RewardQuantity by one. Three equal icons thus end as one entry, raised twice.
static void AddTo(RewardList& list, RewardType type, const std::string& value) {
    auto isSame = [&](const auto& reward) { return reward->Type == type && reward->RewardValue == value; };
    auto same = std::ranges::find_if(list, isSame);
    if (same == list.end()) return list.push_back(RewardFactory::CreateReward(type, value));
    ++(*same)->RewardQuantity;
}

RewardList AnswerRewards(const Chapter& chapter) {
    RewardList given;
    for (const SubChapter* subChapter : chapter.SubChapters()) {
        // An option without an icon is also marked as rewarded by KeldDialogue::FetchReward, so
        // the check of InventoryID() is needed to keep it out.
        for (const auto& option : subChapter->KeldDialogues)
            if (option->Rewarded() && option->InventoryID() > 0)
                AddTo(given, RewardType::Inventory, option->Reward->RewardValue);
        for (const auto& choice : subChapter->Choices)
            for (const auto& reward : choice->Rewards)
                if (choice->Rewarded()) AddTo(given, reward->Type, reward->RewardValue);
    }
    return given;
}
