/*
 * Takes an item through its uses: Activate starts the timer and uses up one from the stock, Stop
 * clears both flag and timer, and both send out the event. The save mirrors the timer as ticks,
 * from which the constructor rebuilds it. Update has to be called regularly, as it notices the end
 * of the time and a requirement that is met.
 */
#include "hidden_object/meta/ActiveItem.h"

#include <cmath>

#include "core/engine/EventQueueEngine.h"
#include "hidden_object/meta/ActiveItemManager.h"
#include "platform/text/Format.h"
#include "ui/localization/LocalizationManager.h"

ActiveItem::ActiveItem(std::shared_ptr<const ActiveItemDB> given)
    : row(std::move(given)), save(G::Data().UserData->GetActiveItemSave(row->Id)) {
    if (!Trigger().empty()) Requirement = RequirementFactory::CreateExpressionRequirement(Trigger());
    ActiveTimer = Timer(DateTime(save->StartTicks), DateTime(save->EndTicks));
    CDebug::Log("ActiveTimer[", ID(), ",", Activated(), "] : ", ActiveTimer);
    CurrentDuration = Duration();
    // For an item with a duration the timer decides; one without keeps its saved flag, since no
    // timer could tell.
    if (Duration() > 0) save->Activated = ActiveTimer.State() == TimerState::Started;
    // The time ran out since the last save, so the end is made up for now, event included.
    if (ActiveTimer.State() == TimerState::Finished) Stop();
}

void ActiveItem::SaveTimer() {
    save->StartTicks = ActiveTimer.StartTime.ticks;
    save->EndTicks = ActiveTimer.FinishTime.ticks;
}

// ---- Its use

void ActiveItem::Activate() {
    save->Activated = true;
    CDebug::Log("Activated : ", Activated(), ", Durable : ", Durable(), ", CurDur : ", CurrentDuration);
    if (Durable()) ActiveTimer.Start(CurrentDuration);
    SaveTimer();
    // Goes out before the stock is lowered, so listeners still see this one counted.
    PostEvent(true);
    // A met requirement can activate an item with an empty stock, which must not fall below 0.
    if (save->NumOfItem > 0) --save->NumOfItem;
}

void ActiveItem::Stop() {
    save->Activated = false;
    CDebug::Log("Stopped : ", true);
    // With the last one used up, Update no longer activates it by its requirement until Reset.
    save->Completed = save->NumOfItem == 0;
    // Added time holds for one use; the next starts from the row's duration again.
    CurrentDuration = Duration();
    // Update copies the timer into the save, so clearing the ticks alone would not last.
    ActiveTimer.Reset();
    save->StartTicks = save->EndTicks = 0;
    PostEvent(false);
}

void ActiveItem::PostEvent(bool begins) {
    G::ActiveItem().TimeTravel.OnItemChanged(*this, begins);
    if (!EventHandler().empty()) G::EventQueue().CallEvent(EventHandler(), {begins, this});
}

void ActiveItem::Update() {
    if (!Activated() && !Completed() && Requirement) {
        CDebug::Log(ID(), " : ", *Requirement);
        if (Requirement->MeetRequirement()) Activate();
    }
    if (ActiveTimer.State() == TimerState::Finished) Stop();
    SaveTimer();
}

void ActiveItem::Reset() {
    if (Activated()) Stop();
    // After Stop, which sets this flag when the stock is empty.
    save->Completed = false;
}

void ActiveItem::AddDuration(double seconds) {
    // Comes first because Activate starts the timer with it. Even an item of duration 0 becomes
    // durable for this use.
    CurrentDuration += seconds;
    if (ActiveTimer.State() == TimerState::Started) {
        ActiveTimer.AddDuration(seconds);
        SaveTimer();
        return;
    }
    ++save->NumOfItem;  // which the use takes again
    G::ActiveItem().Activate(this);
}

// ---- As players read it

std::string ActiveItem::Name() const {
    return G::Localization().GetValue(row->Name);
}

int ActiveItem::CurrentValue() const {
    return Requirement ? int(Requirement->CurrentValue) : 0;
}

std::string ActiveItem::GetDurationText() const {
    double minutes = GetDurationMinutes();
    if (minutes < 60) return Format("{0} minutes", minutes);
    if (minutes == 60) return "1 hour";
    // 5400 seconds are 90 minutes, with 30 left over, and give "1.5 hours"; 7200 give "2 hours".
    if (std::fmod(minutes, 60) > 1) return Format("{0:0.0} hours", minutes / 60);
    return Format("{0} hours", int(minutes / 60));
}

std::string ActiveItem::ToString() const {
    return "{\"DB\":" + ::ToString(*row) + ",\"Save\":" + ::ToString(*save) +
           ",\"ActiveTimer\":" + ActiveTimer.ToString() + "}";
}
