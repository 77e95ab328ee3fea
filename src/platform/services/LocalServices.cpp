/*
 * Implements the small services on top of FakeService. Calls with a result to wait for go through
 * Respond and end in a later frame; the others are only recorded. The config has three stages:
 * ReadServer gathers the values, Fetch keeps them in `fetched`, and Activate copies them to
 * `active`, the only one that GetText reads.
 */
#include "platform/services/LocalServices.h"

#include <sstream>

#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/reflect/Json.h"
#include "platform/text/Url.h"

// The folders stay visible, as any file server knows them.
static std::string Address(const std::string& location, const std::string& file) {
    std::string address = location;
    std::istringstream parts(file);
    // "levels/a b.json" is escaped as "levels" and "a b.json", each added after a slash of its
    // own.
    for (std::string part; std::getline(parts, part, '/');) address += "/" + EscapeUrl(part);
    return address;
}

void LocalStorage::GetDownloadAddress(std::string location, std::string file,
                                      Callback<ServiceResult, std::string> done) {
    Respond("GetDownloadAddress", {location, file}, [=, this](const ServiceResult& result) {
        // Looked up on delivery, so an address that a test adds after the call still counts.
        auto known = addresses.find(file);
        std::string address = known != addresses.end() ? known->second : Address(location, file);
        done(result, result.Succeeded() ? address : "");
    });
}

void LocalConfigService::EnsureInitialized(Callback<ServiceResult> done) {
    Respond("EnsureInitialized", {}, done);
}
void LocalConfigService::Fetch(Seconds cacheAge, Callback<ServiceResult> done) {
    Respond("Fetch", {cacheAge}, [=, this](ServiceResult result) {
        // ReadServer throws before the assignment, so a damaged file leaves the values of the
        // former fetch in place. A scripted failure does not read the file at all.
        if (result.Succeeded() && !TryRun("remote-config.json", [&] { fetched = ReadServer(); }))
            result = ServiceResult::Failed("remote-config.json is damaged");
        done(result);
    });
}
LocalConfigService::Values LocalConfigService::ReadServer() const {
    // Starting with the test's values makes them win, because emplace leaves existing keys alone.
    // A missing file counts as "{}" and is no failure.
    Values values = onServer;
    std::optional<std::string> text = Files::Read(Folders::Content() + "/remote-config.json");
    Json file = Json::ParseContent(text.value_or("{}"));
    if (!file.AsObject()) file.Fail("settings are an object");
    for (const auto& [key, value] : *file.AsObject())
        values.emplace(key, value.AsText() ? *value.AsText() : value.Write());
    return values;
}
void LocalConfigService::Activate(Callback<ServiceResult> done) {
    Respond("Activate", {}, [=, this](const ServiceResult& result) {
        // Copies rather than moves, so activating again without a new fetch keeps the same values.
        if (result.Succeeded()) active = fetched;
        done(result);
    });
}
std::string LocalConfigService::GetText(std::string_view key) const {
    // The map's std::less<> lets it search by string_view without making a string.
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
    Respond("Register", {}, [this](const ServiceResult& result) {
        // After a failure no token is raised, so listeners hear nothing.
        if (result.Succeeded()) OnToken.Raise(token);
    });
}

// The callback is never called, so nothing may wait for it. Earlier shares lose their content but
// still count; the latest keeps its own for a test to look at.
void LocalNative::Share(SharedContent content, Callback<int>) {
    ForgetArguments("Share");  // each has a picture of the whole screen
    Record("Share", {content});
}
// `done` is not run here either.
void LocalNative::ComposeMail(MailDraft draft, Action) {
    Record("ComposeMail", {draft});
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

void LocalMail::Send(MailServer server, MailMessage message, Callback<ServiceResult> done) {
    Respond("Send", {server, message}, done);
}
