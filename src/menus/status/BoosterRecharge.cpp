/*
 * Turns the saved start and finish times of one booster into a countdown, and hands out what
 * became due. UpdateUI is the hub: it looks up the commander's rule, shows the amount, rebuilds
 * the timer from the save and acts on its state. Starting an interval writes the times back, so
 * the next refresh can rely on them. Update and the manager's finished event lead back to the hub.
 */
#include "menus/status/BoosterRecharge.h"

#include "core/util/Extensions.h"
#include "hidden_object/meta/AbilityManager.h"
#include "hidden_object/meta/BoosterManager.h"
#include "hidden_object/meta/CommanderManager.h"
#include "platform/text/Format.h"
#include "platform/text/ParseNumber.h"
#include "platform/text/Rounding.h"
#include "story/managers/ChapterManager.h"

REGISTER_CLASS(BoosterRecharge)

static std::string TimeText(TimeSpan span) {
    return TimeSpanExtensions::ToHHMMSSFormat(span);
}

void BoosterRecharge::OnEnable() {
    G::BoosterManager().eventRechargeStarted += {this, &BoosterRecharge::OnRechargeStarted};
    G::BoosterManager().eventRechargeFinished += {this, &BoosterRecharge::OnRechargeFinished};
    // Picks up what became due while the component was disabled.
    UpdateUI();
}

void BoosterRecharge::OnDisable() {
    G::BoosterManager().eventRechargeStarted -= {this, &BoosterRecharge::OnRechargeStarted};
    G::BoosterManager().eventRechargeFinished -= {this, &BoosterRecharge::OnRechargeFinished};
}

Booster* BoosterRecharge::FindBooster() const {
    return G::BoosterManager().Initialized() ? G::BoosterManager().GetBooster(type) : nullptr;
}

// Gifts, shops and levels change the amount, and another chapter has another commander.
void BoosterRecharge::Update() {
    const Booster* booster = FindBooster();
    if (!booster) return;
    // Polled by comparing with what was last shown. This also catches up after an OnEnable that
    // came before the boosters were ready, once amount or chapter differs.
    if (booster->amount() != shownAmount || shownChapter != G::Chapter().CurrentChapter()) UpdateUI();
}

void BoosterRecharge::UpdateUI() {
    Booster* booster = FindBooster();
    if (!booster) return;

    // Together with shownAmount this tells Update that the display is current; without it a change
    // would cause a refresh on every frame.
    shownChapter = G::Chapter().CurrentChapter();
    std::optional<Rule> rule = FindRule();
    ShowAmount(booster->amount(), rule);
    // With no rule, or at the limit and above, nothing counts down. GiveWhatIsDue relies on this
    // check, as it expects an amount below the limit.
    if (!rule || booster->amount() >= rule->limit) {
        booster->boosterTimer.reset();
        textTimer->SetText("");
        return;
    }
    const BoosterSave& save = booster->Save();
    // Built from the saved times and not from a timer in memory, so the time with the game closed
    // counts.
    booster->boosterTimer = Timer(DateTime{save.TimerStartTime}, DateTime{save.TimerFinishTime});
    switch (booster->boosterTimer->State()) {
        case TimerState::None: return StartInterval(*booster, rule->seconds);
        case TimerState::Started: return OnRechargeStarted(*booster);
        case TimerState::Finished: return GiveWhatIsDue(*booster, *rule);
        case TimerState::Delayed: return;  // the clock was set back, and all waits until it is there again
    }
}

// None without a commander, or when its abilities cannot be read: then nothing comes back.
std::optional<BoosterRecharge::Rule> BoosterRecharge::FindRule() const {
    const CommanderData* commander = G::CommanderManager().GetSelectedCommander();
    if (!commander) return std::nullopt;
    auto find = [&](const std::string& ability) {
        auto row =
            G::AbilityManager().GetAbilityLevel(commander->GetFullIdentifier(ability), commander->level());
        return row ? row->Value : "";
    };
    // Both values must parse, since a limit without an interval, or the reverse, cannot drive the
    // timer. The invariant culture reads 1.5 the same way on a device whose language writes a
    // decimal comma.
    std::optional<int> limit = ParseInt(find(limitAbility));
    std::optional<double> seconds = ParseDouble(find(intervalAbility), Culture::Invariant());
    if (!limit || !seconds) return std::nullopt;
    return Rule{*limit, *seconds};
}

void BoosterRecharge::ShowAmount(int amount, const std::optional<Rule>& rule) {
    shownAmount = amount;
    // With a limit of 5, an amount of 3 shows as 3/5, but 7 shows as plain 7. Without a rule the
    // amount stands alone, too.
    bool isWithin = rule && amount <= rule->limit;
    std::string text = isWithin ? Format("{0}/{1}", amount, rule->limit) : std::to_string(amount);
    for (Text* shown : textAmounts) shown->SetText(text);
}

void BoosterRecharge::StartInterval(Booster& booster, double seconds) {
    // boosterTimer must hold a timer here; UpdateUI sets it before both paths that lead to this
    // method. The times are saved right after the start, so the countdown can be rebuilt later.
    booster.boosterTimer->Start(seconds);
    booster.Save().TimerStartTime = booster.boosterTimer->StartTime.ticks;
    booster.Save().TimerFinishTime = booster.boosterTimer->FinishTime.ticks;
    textTimer->SetText(TimeText(TimeSpan::FromSeconds(seconds)));
}

// One for each interval since the saved start, as long as the saved one is. What has passed of the next one
// counts, so that comes after the rest.
void BoosterRecharge::GiveWhatIsDue(Booster& booster, const Rule& rule) {
    BoosterSave& save = booster.Save();
    int64_t interval = save.TimerFinishTime - save.TimerStartTime;
    int64_t elapsed = ODateTime::Now().ticks - save.TimerStartTime;
    // Whole intervals, counted in ticks. With an interval of 600 s and 1500 s elapsed, 2 are due
    // and 300 s remain until the third.
    int64_t due = elapsed / interval;
    bool isLife = type == BoosterType::lifes;
    Log::Info(Format("{0} BOOST RECHARGE: time lapsed: {1} duration: {2} amount: {3} {4} {5}",
                     isLife ? "Lifes" : "HINT", elapsed, interval, due,
                     isLife ? "currentMaxValue" : "currentLevel", rule.limit));

    // The sum is capped as a 64-bit number before the cast, so a long absence cannot overflow int.
    // With 4 owned, 9 due and a limit of 5, the amount becomes 5.
    booster.SetAmount(int(std::min<int64_t>(booster.amount() + due, rule.limit)));
    if (booster.amount() >= rule.limit) {
        // Its end lies before its start from now on: the next one begins a whole interval.
        save.TimerStartTime = ODateTime::Now().ticks;
    } else {
        // A rest of 0.4 s rounds to 0 here and is raised to 1 below.
        double rest = RoundToEven(TimeSpan(interval - elapsed % interval).TotalSeconds());
        StartInterval(booster, std::max(rest, 1.0));  // 0 would cost a whole interval
    }
    // Runs again on the new state: below the limit it finds the interval just started and shows
    // its time, at the limit it clears timer and text.
    UpdateUI();
}

void BoosterRecharge::OnRechargeStarted(Booster& booster) {
    // The events carry whichever booster they concern, and a display of lives must ignore hints.
    if (booster.type() == type) textTimer->SetText(TimeText(booster.boosterTimer->TimeRemaining()));
}

void BoosterRecharge::OnRechargeFinished(Booster& booster) {
    // The refresh reads the saved times again, finds the interval finished and so gives what is
    // due.
    if (booster.type() == type) UpdateUI();
}

void BoosterRecharge::ShowUnlimited(bool isOn) {
    for (SceneObject* image : imagesInfinity) image->SetActive(isOn);
    for (Text* amount : textAmounts) amount->object->SetActive(!isOn);
    textTimer->object->SetActive(!isOn);
}
