/*
 * Decides when the player has earned the reward of a bundle and hands it out. Update goes through
 * the requirements, the completion and the claim in that order, and stops at the first that fails.
 * Completion depends on the packs, which the manager holds, while the results are kept in the
 * save.
 */
#include "economy/shop/GameItemBundle.h"

#include "core/util/Util.h"
#include "economy/player/StatisticEngine.h"
#include "economy/rewards/RewardFactory.h"
#include "economy/shop/GameItemBundleManager.h"
#include "menus/popups/UIPopupManager.h"

// The two lists are declared before the row and so are built first. They must read itsRow, which
// is empty after the move; later members read row.
GameItemBundle::GameItemBundle(std::shared_ptr<const GameItemBundleDB> itsRow)
    : listRequirement(RequirementFactory::CreateRequirementFromTemplate(itsRow->RequirementTemplateId)),
      listReward(RewardFactory::CreateRewardFromTemplate(itsRow->RewardTemplateId)),
      row(std::move(itsRow)),
      save(G::Data().UserData->GetGameItemBundleSave(row->Id)),
      start(Util::GetDateTimeFromString(row->StartTime)),
      end(Util::GetDateTimeFromString(row->EndTime)) {}

bool GameItemBundle::TimeValid() const {
    CDebug::Log("[GameItemBundle].", start, " ", end);
    return Util::IsTimeValid(start, end);
}

void GameItemBundle::Update() {
    if (!claimed() && MeetRequirements() && CheckCompleted()) ClaimReward();
}

// Its template only says that it may be offered at all. When is the same for every bundle.
bool GameItemBundle::MeetRequirements() {
    if (listRequirement.empty() || G::Statistic().GetStatisticValue("NumOfChapterCompleted") < 1)
        return false;
    isMeetRequirement = true;
    // Raised on each call that passes, so listeners can hear it again with every update until the
    // reward is claimed.
    G::GameItemBundle().eventOnGameItemBundleMeetRequirement(*this);
    return true;
}

bool GameItemBundle::CheckCompleted() {
    if (completed()) return true;
    std::vector<GameItemBundlePack*> packs = G::GameItemBundle().GetGameItemBundlePack(ID());
    // The check for an empty list is needed because all_of is true for no packs, which would
    // complete the bundle at once.
    if (packs.empty() || !std::ranges::all_of(packs, &GameItemBundlePack::completed)) return false;

    save->completed = true;
    G::GameItemBundle().eventOnGameItemBundleCompleted(*this);
    CDebug::Log("[GameItemBundle].check complete ", completed());
    return true;
}

void GameItemBundle::ClaimReward() {
    if (claimed()) return;
    // Marked before the rewards go out, so a call from within that step stops at the check above.
    // The popup below only shows them.
    save->claimed = true;
    RewardFactory::FetchRewardFromList(listReward);
    if (UIPopupManager* popups = G::Popup())
        popups->ShowRewards({.type = PopupType::Reward, .sTitle = name(), .sOptionYES = "TextOK"},
                            listReward);
}
