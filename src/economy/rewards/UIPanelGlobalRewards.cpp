/*
 * Queues completed global rewards and shows them one at a time in a popup, pausing a running level
 * meanwhile. Rewards arrive through the manager's events or, for those left unclaimed, through
 * OfferUnclaimed. Show takes the first from the queue, and claiming hides the popup, lets the
 * level go on and fetches the reward.
 */
#include "economy/rewards/UIPanelGlobalRewards.h"

#include "economy/rewards/GlobalRewardManager.h"
#include "platform/assets/Resources.h"
#include "ui/localization/LocalizationManager.h"

REGISTER_CLASS(UIPanelGlobalRewards)

void UIPanelGlobalRewards::Awake() {
    Super::Awake();
    buttonClaim->OnClick += {this, &UIPanelGlobalRewards::ButtonClaimPressed};
}

void UIPanelGlobalRewards::Init() {
    // Without this guard each further call would subscribe again, and a reward would be queued
    // more than once.
    if (_isInitialized) return;
    Super::Init();
    GlobalRewardManager& manager = G::GlobalReward();
    manager.OnCompleted += {this, &UIPanelGlobalRewards::AddReward};
    // Once more when the engines begin anew.
    manager.OnInitialized += {this, [this](IEngine&) { OfferUnclaimed(); }};
    // If the manager was ready before the subscription, its event has already passed.
    if (manager.Initialized()) OfferUnclaimed();
}

// What the player did not claim before the game ended.
void UIPanelGlobalRewards::OfferUnclaimed() {
    std::vector<GlobalReward*> unclaimed;
    for (const auto& reward : G::GlobalReward().GlobalRewards)
        if (reward->Completed() && !reward->Rewarded()) unclaimed.push_back(reward.get());
    // The list is rebuilt from the manager, so old entries must go or they would appear twice.
    _listReward.clear();
    AddReward(unclaimed);
}

void UIPanelGlobalRewards::AddReward(const std::vector<GlobalReward*>& rewards) {
    _listReward.insert(_listReward.end(), rewards.begin(), rewards.end());
    // While the popup is open or moving, new rewards only wait in the queue.
    if (!isActive && !isAnimating) Show();
}

void UIPanelGlobalRewards::Show() {
    if (_listReward.empty()) return;
    UIPopup::Show();
    PauseLevel();
    _reward = _listReward.front();
    _listReward.erase(_listReward.begin());
    CDebug::Log(_reward->ToString());
    textDescription->SetText(G::Localization().GetValue(_reward->Description()));
    textButtonClaim->SetText(G::Localization().GetValue("PanelInventory_Achievements_ButtonClaimReward"));
    panelLoading->SetActive(false);
    imageBackground->sprite = Resources::Load<Sprite>("Sprites/Initial/pop_up_free_ponies");
}

// A tutorial that ends meanwhile lets the level go on.
void UIPanelGlobalRewards::Update() {
    if (isActive && !isAnimating) PauseLevel();
}

void UIPanelGlobalRewards::PauseLevel() {
    CoreGameEngine* level = CoreGameEngine::myInstance();
    // A level that something else has paused is not recorded, so ContinueLevel will not wake it.
    if (!level || !level->isStarted || level->isPaused) return;
    level->PauseGame();
    pausedLevel = level;
}

void UIPanelGlobalRewards::ContinueLevel() {
    if (pausedLevel && pausedLevel->isStarted) pausedLevel->ContinueGame();
    pausedLevel = nullptr;
}

void UIPanelGlobalRewards::ButtonClaimPressed() {
    if (!AcceptsInput()) return;
    Hide();
    ContinueLevel();
    if (_reward) _reward->FetchRewards();
}
