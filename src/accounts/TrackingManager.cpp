/*
 * Takes in the game's analytics events, adds their values to the statistics and passes them to the
 * services. Calls meet in the longer DoTrack, which either sends at once or, while the privacy
 * answer is due, puts the sending in a list. OnAgreementAnswered ends the waiting and runs or
 * drops that list. Apart from this, Update refreshes the total time about once a second.
 */
#include "accounts/TrackingManager.h"

#include <cmath>
#include <utility>

#include "accounts/UserManager.h"
#include "core/config/IGameConfig.h"
#include "core/engine/CDebug.h"
#include "core/records/save/UserData.h"
#include "core/util/ODateTime.h"
#include "economy/player/StatisticEngine.h"
#include "platform/base/Time.h"
#include "platform/services/AnalyticsNames.h"
#include "platform/services/Services.h"
#include "platform/text/Utf8.h"
#include "saves/DataManager.h"
#include "saves/SaveDataManager.h"

void TrackingManager::Initialize() {
    Log("TrackingManager.Initialized(", isInitialized, ")");
    // Subscribed before the report, so nothing that reacts to it can fire an event unheard.
    Listen();
    ReportReady();
}

// ---- Sending

AnalyticsValue TrackedValue::FromDouble(double number) {
    // Neither infinity nor anything from 2^63 on has a whole number to become.
    bool isWhole = std::abs(number) < 0x1p63 && number == std::trunc(number);
    // 3.0 becomes the integer 3, while 2.5 stays a double. NaN fails the comparison and stays one
    // too, since casting it would be undefined.
    return isWhole ? AnalyticsValue(int64_t(number)) : AnalyticsValue(number);
}

void TrackingManager::DoTrack(const std::string& eventName, const TrackingPayload& payload) {
    DoTrack(eventName, 0, payload);
}

void TrackingManager::DoTrack(const std::string& eventName, double value, const TrackingPayload& payload) {
    AnalyticsParameters parameters;
    // The values are turned into their final form now, so an event that waits tells what was true
    // when it happened.
    for (const auto& [name, told] : payload) parameters.emplace_back(name, told.Get());

    G::Statistic().AddStatisticValue(eventName, value);
    // The lambda copies the name and the parameters, because the caller's references may be gone
    // when the answer comes. The statistic has been raised already, whatever the answer.
    if (isWaiting)
        waiting.push_back([=, this] { Send(eventName, value, parameters); });
    else
        Send(eventName, value, std::move(parameters));
}

void TrackingManager::Send(const std::string& name, double value, AnalyticsParameters parameters) {
    Services::Analytics().LogAppEvent(name, value, parameters);
    // Moved in the last use only; the service above still needs the parameters whole.
    LogFirebaseEvent(name, value, std::move(parameters));
    Log("DoTrack[", name, " : ", value, "]");
}

void TrackingManager::WaitForAgreement() {
    isWaiting = true;
}

void TrackingManager::OnAgreementAnswered(bool accepted) {
    // Cleared before the list runs, or a waiting DoTrackOnce would put itself back in. The list is
    // also taken out of the member first, so a second answer finds nothing to send again.
    isWaiting = false;
    for (const auto& send : std::exchange(waiting, {}))
        if (accepted) send();
}

static std::string ToLine(const AnalyticsParameters& parameters) {
    std::string line;
    for (const auto& [name, value] : parameters)
        line +=
            "\"" + name + "\": \"" + std::visit([](auto& known) { return ::ToString(known); }, value) + "\",";
    return line;
}

void TrackingManager::LogFirebaseEvent(const std::string& name, double value,
                                       AnalyticsParameters parameters) {
    // Logged before the value joins the parameters, so it is added to the count: two parameters
    // and a value of 5 make 3.
    if (!parameters.empty() && CDebug::IsUsingDebugLog())
        Log("logFirebaseEvent : ", name, ", value : ", value,
            ", total payload :", parameters.size() + (value > 0), ", Payloads : {", ToLine(parameters), "}");
    // The value goes first, under the event's own name. 0 stands for no value and is left out.
    if (value > 0) parameters.insert(parameters.begin(), {name, value});
    Services::Analytics().LogEvent(name, std::move(parameters));
}

void TrackingManager::DoTrackOnce(const std::string& eventName) {
    // The mark is not set while waiting. The same event may wait twice, but the first one to run
    // sets the mark and the second stops at it.
    if (isWaiting) return waiting.push_back([=, this] { DoTrackOnce(eventName); });  // it may never be sent
    if (G::Save().GetInteger(eventName) != 0) return;
    DoTrack(eventName);
    // The event's name is the key of the mark, so a renamed event is sent once more.
    G::Save().SetInteger(eventName, 1);
}

// ---- Events that the services have reports of their own for

void TrackingManager::TrackAppOpen() {
    DoTrack(AnalyticsEvent::AppOpen);
}

void TrackingManager::LogGoToMainMenu() {
    DoTrack("to_main_menu");
}

void TrackingManager::TrackEventShare(const std::string& contentType, const std::string& itemID,
                                      TrackingPayload payload) {
    payload.emplace_back(AnalyticsParameter::ContentType, contentType);
    payload.emplace_back(AnalyticsParameter::ItemId, itemID);
    DoTrack(AnalyticsEvent::Share, payload);
}

static std::string CurrencyName(CurrencyType type) {
    return G::GameConfig().GetPublishPrefix() + "_" + EnumName(type);
}

void TrackingManager::TrackEventEarnVirtualCurrency(CurrencyType type, double amount) {
    if (amount <= 0) return;
    DoTrack(
        AnalyticsEvent::EarnVirtualCurrency,
        {{AnalyticsParameter::VirtualCurrencyName, CurrencyName(type)}, {AnalyticsParameter::Value, amount}});
}

void TrackingManager::TrackEventSpendVirtualCurrency(const std::string& itemName, CurrencyType type,
                                                     double price, TrackingPayload payload) {
    if (price <= 0) return;
    payload.emplace_back(AnalyticsParameter::ItemName, itemName);
    payload.emplace_back(AnalyticsParameter::VirtualCurrencyName, CurrencyName(type));
    payload.emplace_back(AnalyticsParameter::Value, price);
    DoTrack(AnalyticsEvent::SpendVirtualCurrency, payload);
}

void TrackingManager::TrackEventUnlockAchievement(const std::string& achievementID) {
    DoTrack(AnalyticsEvent::UnlockAchievement, {{AnalyticsParameter::AchievementId, achievementID}});
}

TrackingPayload TrackingManager::CreateUserPayload() {
    // IsGuestUser reads the user data without checking that it is there, unlike UserID, so this
    // must not run before the save is loaded.
    return {{"UserId", G::User().UserID()}, {"IsGuestUser", G::User().IsGuestUser()}};
}

void TrackingManager::TrackNumberOfLogins(const std::string& accountType) {
    for (const auto& account : G::Data().UserData->Player.Accounts) {
        if (!Utf8::EqualsIgnoreCase(account->AccountType, accountType)) continue;
        // Returns at the first match, so two accounts of one type still count as one login.
        return DoTrack("NumOfLogin", 1, CreateUserPayload());
    }
}

// ---- The playing time

void TrackingManager::Update() {
    elapsed += Time::Delta();
    if (elapsed < 1) return;
    // Subtracting keeps the remainder: 1.25 leaves 0.25 for the next second.
    elapsed -= 1;

    double firstStart = G::Statistic().GetStatisticValue("InitialTime");
    if (firstStart <= 0) return;  // not noted yet
    double ticks = double(ODateTime::Now().ticks) - firstStart;
    // Set and not added: it is worked out anew from the first start, so a skipped second is made
    // up by the next.
    G::Statistic().SetStatisticValue("TotalTime", ticks / TimeSpan::TicksPerSecond);
}
