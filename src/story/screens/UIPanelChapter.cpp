/*
 * Lists the chapters of the current episode as story buttons or as mini game buttons, both in the
 * same container. The episode and the mode are kept in the UI manager, so they outlast this panel.
 * Each refresh goes through UpdateMode(), which clears the container, fills it for the mode and
 * fades it in. Switching the mode fades out first, and isAnimating keeps the toggle and the other
 * buttons from interfering until the new content is visible. Key counts follow currency events,
 * and the timer is polled once a second.
 */
#include "story/screens/UIPanelChapter.h"

#include "characters/inventory/UIPanelInventory.h"
#include "core/util/Extensions.h"
#include "core/util/GameColors.h"
#include "economy/player/CurrencyEngine.h"
#include "economy/player/PlayerManager.h"
#include "menus/UIManager.h"
#include "menus/status/UIStatus.h"
#include "platform/text/Format.h"
#include "story/managers/EpisodeManager.h"
#include "ui/framework/UIAnimation.h"

REGISTER_CLASS(UIPanelChapter)

void UIPanelChapter::Awake() {
    Super::Awake();
    pool.Init("ButtonChapter", buttonChapter, containerChapter->object, 6);
    gamePool.Init("ButtonMiniGame", buttonMiniGame, containerChapter->object, 6);
    // There is a single button for the end of an episode, so it is created once and switched on
    // and off instead of being pooled.
    lastButton = Instantiate(buttonChapterBonus, containerChapter->object);
    lastButton->object->name = "ButtonChapterBonus";
    lastButton->object->SetActive(false);
    toggleGames->OnValueChanged += {this, &UIPanelChapter::TogglePressedSwitchGameMode};
    buttonClose->OnClick += {this, &UIPanelChapter::ButtonPressedClose};
    // The status bar asks whether it may.
    buttonKey->OnClick += [] { G::StatusBar()->UI_PressedKey(); };
    buttonPlatinumKey->OnClick += {this, &UIPanelChapter::ButtonPressedPlatinumKey};
    G::Player().OnAfterPlatinumKeyAdded += {this, [this] { ShowKeys(); }};
}

void UIPanelChapter::OnEnable() {
    G::Currency().OnCurrencyChanged += {this, &UIPanelChapter::Currency_OnCurrencyChanged};
    StartRoutine(UpdateTimerKey());
}

void UIPanelChapter::OnDisable() {
    G::Currency().OnCurrencyChanged -= {this, &UIPanelChapter::Currency_OnCurrencyChanged};
}

void UIPanelChapter::Show() {
    G::UI()->UpdateAndroidBackButton({this, &UIPanelChapter::ButtonPressedClose});
    Super::Show();
    // Set silently, as a normal change would call the handler and start a switch of mode.
    toggleGames->SetOnSilently(!G::UI()->isStoryMode);
    UpdateUI();
}

// ---- The chapters

void UIPanelChapter::UpdateUI() {
    if (!object->IsActive()) return;
    textSwitchMode->SetText("UIPanelChapter_SwitchMode");
    ShowKeys();
    UpdateMode();
}

void UIPanelChapter::UpdateMode(Action callback) {
    // The old buttons must go first, since both modes add to the same container and would
    // otherwise mix or pile up.
    ResetContent();
    if (!G::UI()->currentEpisodeID) G::UI()->TakeCurrentChapter();  // nobody has chosen one yet
    if (const Episode* episode = G::Episode().GetEpisode(G::UI()->currentEpisodeID))
        G::UI()->isStoryMode ? UpdateStoryMode(*episode) : UpdateGameMode(*episode);
    else
        CDebug::LogNotice("[UIPanelChapter].No episode ", G::UI()->currentEpisodeID);
    UIAnimation::FadeIn(containerChapter, 0.25_s, std::move(callback));
}

void UIPanelChapter::UpdateStoryMode(const Episode& episode) {
    textTitle->SetText(episode.Name());
    textMode->SetText("UIPanelChapter_StoryMode");
    buttonTimeTravel->object->SetActive(true);
    std::vector<Chapter*> chapters = episode.Chapters();
    for (Chapter* chapter : chapters) {
        // The last chapter takes the special button. With four chapters, three come from the pool,
        // and with one chapter only the special button is shown.
        ButtonChapter* button = chapter == chapters.back() ? lastButton.Get() : pool.GetNewObject();
        button->object->SetActive(true);
        button->Init(chapter);
    }
    // Objects from the pool may have been added behind it, so it is moved to the end each time.
    lastButton->object->SetAsLastSibling();
}

// One ladder leads through all of them, and the first chapter to it.
void UIPanelChapter::UpdateGameMode(const Episode& episode) {
    textTitle->SetText("Mini Game");
    textMode->SetText("UIPanelChapter_GameMode");
    buttonTimeTravel->object->SetActive(false);
    std::vector<Chapter*> chapters = episode.Chapters();
    for (Chapter* chapter : chapters) {
        ButtonMiniGame* button = gamePool.GetNewObject();
        button->object->SetActive(true);
        button->Init(*chapter);
        // Every chapter but the first shows its game as locked.
        if (chapter != chapters.front()) button->SetLock();
    }
}

// ---- From one mode to the other

void UIPanelChapter::TogglePressedSwitchGameMode(bool isGames) {
    // The toggle has already flipped when this is called, so it is turned back to the opposite of
    // the new value, again without calling this handler.
    if (isAnimating) return toggleGames->SetOnSilently(!isGames);
    isAnimating = true;
    toggleGames->interactable = false;
    G::UI()->isStoryMode = !isGames;
    UIAnimation::FadeOut(containerChapter, 0.25_s, {this, &UIPanelChapter::ChangeContent});
}

// Runs when the old content has faded out. Input is given back only after the new content has
// faded in, because TogglePressedSwitchGameMode() has locked it for the whole way.
void UIPanelChapter::ChangeContent() {
    UpdateMode({this, [this] {
                    isAnimating = false;
                    toggleGames->interactable = true;
                }});
}

void UIPanelChapter::HideFinish() {
    Super::HideFinish();
    ResetContent();
}

// The special button belongs to no pool, so it has to be hidden separately.
void UIPanelChapter::ResetContent() {
    pool.KillAll();
    gamePool.KillAll();
    lastButton->object->SetActive(false);
}

void UIPanelChapter::ButtonPressedClose() {
    if (G::UI()->IsBlocked() || isAnimating) return;
    ResetContent();
    // isFromEpisode() is set by the episode panel when it leads here, and decides which page Close
    // returns to.
    GotoPanel(isFromEpisode() ? PanelMenuType::episode : PanelMenuType::main);
}

// ---- The player's keys

// Where icons become more of them.
void UIPanelChapter::ButtonPressedPlatinumKey() {
    if (G::UI()->IsBlocked() || isAnimating) return;
    G::StatusBar()->panelInventory->OpenInventoryTo(PanelInventoryType::PlatinumKey);
}

void UIPanelChapter::ShowKeys() {
    const PlayerManager& player = G::Player();
    // Key() includes the free ones, so the second number is the difference. With 7 keys, 5 of them
    // free, the text reads "5 + 2", the latter part in colorTextKey.
    textPlatinumKey->SetText(FormatNumber(player.PlatinumKey()));
    textKey->SetText(Format("{0:f0} <color=#{2}>+ {1:f0}</color>", player.FreeKey(),
                            player.Key() - player.FreeKey(), GameColors::ColorToHex(colorTextKey)));
}

// Platinum keys are refreshed through OnAfterPlatinumKeyAdded instead.
void UIPanelChapter::Currency_OnCurrencyChanged(double, double, CurrencyType type) {
    if (type == CurrencyType::Key) ShowKeys();
}

Routine UIPanelChapter::UpdateTimerKey() {
    // The wait stands in the step of the loop, so the first pass sets the timer without a second's
    // delay. The panel is hidden whenever the generator is not counting.
    for (;; co_await Wait(1_s)) {
        const Timer& timer = G::Player().KeyGeneratorTimer;
        bool isCounting = timer.State() == TimerState::Started;
        panelTimerKey->SetActive(isCounting);
        if (isCounting) textTimerKey->SetText(TimeSpanExtensions::ToClockFormat(timer.TimeRemaining()));
    }
}
