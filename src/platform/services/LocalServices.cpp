#include "platform/services/LocalServices.h"

#include "platform/text/Url.h"

void LocalStorage::GetDownloadAddress(std::string location, std::string file,
                                      Callback<ServiceResult, std::string> done) {
    Answer("GetDownloadAddress", {location, file}, [=, this](const ServiceResult& result) {
        auto known = addresses.find(file);
        std::string address = known != addresses.end() ? known->second : location + "/" + EscapeUrl(file);
        done(result, result.Succeeded() ? address : "");
    });
}

void LocalConfigService::EnsureInitialized(Callback<ServiceResult> done) {
    Answer("EnsureInitialized", {}, done);
}
void LocalConfigService::Fetch(Seconds cacheAge, Callback<ServiceResult> done) {
    Answer("Fetch", {cacheAge}, [=, this](const ServiceResult& result) {
        if (result.Succeeded()) fetched = onServer;
        done(result);
    });
}
void LocalConfigService::Activate(Callback<ServiceResult> done) {
    Answer("Activate", {}, [=, this](const ServiceResult& result) {
        if (result.Succeeded()) active = fetched;
        done(result);
    });
}
std::string LocalConfigService::GetText(std::string_view key) const {
    auto found = active.find(key);
    return found == active.end() ? "" : found->second;
}

void LocalAnalytics::LogEvent(std::string name, AnalyticsParameters parameters) {
    Record("LogEvent", {name, parameters});
}
void LocalAnalytics::LogAppEvent(std::string name, double valueToSum, AnalyticsParameters parameters) {
    Record("LogAppEvent", {name, valueToSum, parameters});
}

void LocalCrashes::Report(std::string message) {
    Record("Report", {message});
}

void LocalMessaging::Register() {
    Answer("Register", {}, [this](const ServiceResult& result) {
        if (result.Succeeded()) OnToken.Raise(token);
    });
}

void LocalNative::Share(SharedThing thing, Action) {
    Record("Share", {thing});
}
void LocalNative::ComposeMail(MailDraft draft, Action) {
    Record("ComposeMail", {draft});
}
void LocalNative::SetLayer(std::string name, bool shown) {
    Record("SetLayer", {name, shown});
}
void LocalNative::CrashForTest() {
    Record("CrashForTest");
}
void LocalNative::Notify(LocalNotification notification) {
    Record("Notify", {notification});
}
void LocalNative::CancelNotifications() {
    Record("CancelNotifications");
}

void LocalMail::Send(MailServer server, Letter letter, Callback<ServiceResult> done) {
    Answer("Send", {server, letter}, done);
}
