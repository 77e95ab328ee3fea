/*
 * Lays out the daily login chain as a row of cells and leads the player through claiming and
 * closing. UpdateUI fetches the chain, which may start a day, and rebuilds the row only if it no
 * longer matches. A click on close claims through the active cell; the resulting event starts the
 * collect animation, and Update hides the popup once that has faded it out. While enabled, the
 * popup also follows currency changes and ended missions.
 */
#include "economy/missions/UIPopupDailyLogin.h"

#include "accounts/ThirdPartyManager.h"
#include "accounts/TrackingManager.h"
#include "accounts/UserManager.h"
#include "economy/missions/PlayerMissionManager.h"
#include "economy/player/CurrencyBalance.h"
#include "economy/player/CurrencyEngine.h"
#include "economy/player/PlayerManager.h"
#include "menus/UIManager.h"
#include "menus/status/UIStatus.h"
#include "ui/framework/UIAnimation.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(UIPopupDailyLogin)

void UIPopupDailyLogin::Awake() {
    Super::Awake();
    closeButton->OnClick += {this, &UIPopupDailyLogin::ClickClose};
    buyVivuzivButton->OnClick += {this, &UIPopupDailyLogin::OnClickAddVivuziv};
    droneButton->OnClick += {this, &UIPopupDailyLogin::ClickDrone};
    G::TableLocalization()->SetStringFormat(textButtonClose, {"String-UI-Popup", "OK"});
}

void UIPopupDailyLogin::OnEnable() {
    G::Currency().OnCurrencyChanged += {this, &UIPopupDailyLogin::UpdateUI};
    G::PlayerMission().EventOnMissionEnd += {this, &UIPopupDailyLogin::OnMissionEnd};
    G::PlayerMission().EventOnMissionRewardClaimed += {this, &UIPopupDailyLogin::OnMissionRewardClaimed};
}

void UIPopupDailyLogin::OnDisable() {
    G::Currency().OnCurrencyChanged -= {this, &UIPopupDailyLogin::UpdateUI};
    G::PlayerMission().EventOnMissionEnd -= {this, &UIPopupDailyLogin::OnMissionEnd};
    G::PlayerMission().EventOnMissionRewardClaimed -= {this, &UIPopupDailyLogin::OnMissionRewardClaimed};
}

void UIPopupDailyLogin::Show() {
    connectNFTHintGO->SetActive(G::Player().NFTActive() && !G::User().Save().NFTWalletConnected);
    ClickDrone();
    closeButton->object->SetActive(true);
    dailyCollectAnimation->Hide();
    // The last closing may have left alpha at 0, and Update would hide the popup again at once if
    // it stayed so.
    parentCanvas->alpha = 1;
    parentCanvas->blocksTaps = true;
    UpdateUI();
    Super::Show();
}

// ---- The row of days

static bool IsRunning(const PlayerMission& day) {
    // Claiming clears Started but leaves the timer running, so a claimed day keeps the large cell
    // until its time is up.
    return day.Started() || day.TimerMission().State() == TimerState::Started;
}

void UIPopupDailyLogin::UpdateUI() {
    ShowBalances(textMoney, textVivuziv);
    Days days = G::PlayerMission().GetDailyLoginMission();
    if (!ShowsInOrder(days)) PlaceCells(days);
    // This runs in every frame in which an amount counts up, and mostly finds all as it was.
    for (SceneObject* cell : ContainerDailyItem->Children()) cell->GetComponent<DailyItem>()->UpdateUI();
}

bool UIPopupDailyLogin::ShowsInOrder(const Days& days) const {
    const std::vector<SceneObject*>& cells = ContainerDailyItem->ChildList();
    // Also false when the counts differ. Besides the mission, each cell must be of the right kind:
    // the large one for a running day, an ordinary one for the others.
    return std::ranges::equal(cells, days, [this](SceneObject* object, PlayerMission* day) {
        DailyItem* cell = object->GetComponent<DailyItem>();
        return cell->Mission == day && (cell == activeDailyItem) == IsRunning(*day);
    });
}

void UIPopupDailyLogin::PlaceCells(const Days& days) {
    auto takeAway = [this](DailyItem* cell) {
        cell->object->SetActive(false);
        cell->object->SetParent(object, Placement::KeepLocal);
    };
    // All cells leave the row first, so that adding them again in the order of the days puts them
    // right. Cells that are not needed stay hidden under the popup.
    takeAway(activeDailyItem);
    for (const Ref<DailyItem>& cell : listDailyItem) takeAway(cell);

    size_t used = 0;
    for (PlayerMission* day : days) {
        // There is one large cell. Once it is in the row, a further running day gets an ordinary
        // one.
        bool isActive = IsRunning(*day) && activeDailyItem->object->Parent() != ContainerDailyItem;
        // Ordinary cells are reused and added only when they run out: seven days with one running
        // need six. New ones stay in the list for the next time.
        if (!isActive && used == listDailyItem.size())
            listDailyItem.push_back(Instantiate(prefabDailyItem, object));
        DailyItem* cell = isActive ? activeDailyItem : listDailyItem[used++];
        cell->object->SetParent(ContainerDailyItem, Placement::KeepLocal);
        cell->Init(day, isActive);
    }
}

void UIPopupDailyLogin::LateUpdate() {
    // Set anew each frame, because the active cell can be hidden or move to another place in the
    // row.
    light->SetActive(activeDailyItem->object->IsActive());
    light->SetPosition(activeDailyItem->object->Position());
}

// ---- Claiming

void UIPopupDailyLogin::ClickClose() {
    // A successful claim raises EventOnMissionRewardClaimed within this call, so the animation's
    // state afterwards tells whether the popup must stay for it.
    activeDailyItem->ButtonPressedClaim();
    if (!dailyCollectAnimation->object->IsActiveSelf()) Hide();  // there was nothing to claim
}

void UIPopupDailyLogin::OnClickAddVivuziv() {
    ClickClose();
    if (UIStatus* status = G::StatusBar()) status->ShowVivuzivShop();
}

void UIPopupDailyLogin::OnMissionRewardClaimed(PlayerMission& mission) {
    if (mission.Type() == PlayerMissionType::DailyLogin) {
        G::Player().Save().IsFirstDailyLogin = false;
        G::Tracking()->DoTrackOnce("funnel__08_daily_reward_claimed");
    }
    dailyCollectAnimation->Init(activeDailyItem, this);
}

void UIPopupDailyLogin::OnMissionEnd(PlayerMission& mission) {
    // A day that ends unclaimed comes through here; fetching the chain again then starts it over
    // and rebuilds the row.
    if (mission.Type() == PlayerMissionType::DailyLogin) UpdateUI();
}

void UIPopupDailyLogin::ClickDrone() {
    catchTheDroneGO->SetActive(false);
    droneCaughtGO->SetActive(true);
}

// ---- Closing

// The collect animation fades everything out and then closes the popup, which a tutorial may have refused.
void UIPopupDailyLogin::Update() {
    // Checked in every frame, so a refused closing is tried again as soon as the UI is no longer
    // blocked.
    if (parentCanvas->alpha == 0 && !isAnimating && !G::UI()->IsBlocked()) Hide();
}

void UIPopupDailyLogin::HideFinish() {
    // Started on G::UI() rather than on this popup, which is just being hidden, so that the delay
    // does not depend on it.
    if (Callback) G::UI()->StartRoutine(UIAnimation::DelayCallbackCoroutine(0.01_s, Callback));
    Super::HideFinish();
}
