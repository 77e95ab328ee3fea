/*
 * Shows a countdown for each booster that is unlimited for a while. UpdateUI rebuilds the list
 * from the save, reusing the items already there, and each item runs its own routine until its
 * time is up. It then calls the parent's UpdateUI, which removes ended entries and deals the
 * remaining boosters out to the items anew.
 */
#include "menus/UnlimitedRewardTimer.h"

#include "backend/AssetBundleManager.h"
#include "economy/player/PlayerManager.h"
#include "hidden_object/meta/BoosterManager.h"
#include "menus/status/UIStatus.h"
#include "platform/object/Template.h"

REGISTER_CLASS(UnlimitedRewardTimer)
REGISTER_CLASS(UnlimitedRewardTimerItem)

void UnlimitedRewardTimer::Show(SceneObject* container) {
    if (container) object->SetParent(container, Placement::KeepLocal);
    UpdateUI();
}

void UnlimitedRewardTimer::UpdateUI() {
    // Comes before the save is read, so that ended boosters get no row.
    G::BoosterManager().RemoveEndedUnlimited();
    if (UIStatus* status = G::StatusBar()) status->UpdateUnlimited();  // it has icons of its own
    const PlayerSave& save = G::Player().Save();
    const std::vector<std::string>& names = save.UnlimitedBoosterUntilKeys;

    size_t shown = 0;
    // Counts down without going below zero: three names give i = 2, 1, 0, and an empty list skips
    // the loop. Keys and values are parallel lists, so one index must fit both.
    for (size_t i = names.size(); i-- > 0;) {  // the newest one on top
        auto type = ParseEnumExactly<BoosterType>(names[i]);
        // An unknown name takes up no row, which is why rows are counted by shown and not by i.
        if (!type) continue;
        if (shown == itemList.size()) AddItem();
        itemList[shown++]->Init(this, *type, DateTime(save.UnlimitedBoosterUntilValues[i]));
    }
    // Drops surplus rows from the end: with three items and one booster left, two are destroyed.
    for (; itemList.size() > shown; itemList.pop_back()) itemList.back()->object->Destroy();
    object->SetActive(shown > 0);
}

void UnlimitedRewardTimer::AddItem() {
    itemList.push_back(Instantiate(prefabUnlimitedRewardTimerItem.Get(), containerRT));
}

UnlimitedRewardTimerItem* UnlimitedRewardTimer::FindItem(RewardType rewardType, BoosterType type) const {
    if (rewardType != RewardType::UnlimitedBooster) return nullptr;
    for (const auto& item : itemList)
        if (item->boosterType == type) return item;
    return nullptr;
}

// ---- One of them

void UnlimitedRewardTimerItem::Init(UnlimitedRewardTimer* parent, BoosterType type, DateTime until) {
    _parent = parent;
    boosterType = type;
    end = until;
    const Booster* booster = G::BoosterManager().GetBooster(type);
    icon->ShowSprite(booster ? G::AssetBundle()->GetSprite(booster->IconName()) : nullptr);
    // Called by hand because an item that is already active gets no new enable event, and one
    // without a parent starts no routine.
    OnEnable();
}

// A gift can come while the page with the timers is hidden.
void UnlimitedRewardTimerItem::OnEnable() {
    // Init and the enable event both lead here; stopping first leaves one routine per item.
    timerCoroutine.Stop();
    if (_parent && object->IsActive()) timerCoroutine = StartRoutine(UpdateTimerCo());
}

Routine UnlimitedRewardTimerItem::UpdateTimerCo() {
    do {
        TimeSpan left = end - ODateTime::Now();
        // An hour, five minutes and nine seconds read "01h 05m 09s".
        textTimer->SetText(Format("{0:00}h {1:00}m {2:00}s", left.Hours(), left.Minutes(), left.Seconds()));
        co_await WaitReal(0.5_s);
    } while (ODateTime::Now() < end);
    // Kept as the last step, since UpdateUI may give this item another booster or destroy it.
    if (_parent) _parent->UpdateUI();
}
