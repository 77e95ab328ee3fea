#pragma once

#include <map>

#include "platform/services/AnalyticsService.h"
#include "platform/services/ConfigService.h"
#include "platform/services/CrashService.h"
#include "platform/services/FakeService.h"
#include "platform/services/MailService.h"
#include "platform/services/MessagingService.h"
#include "platform/services/NativeService.h"
#include "platform/services/StorageService.h"

// The fakes that do little more than record their calls.

class LocalStorage : public StorageService, public FakeService {
public:
    std::map<std::string, std::string> addresses;  // by file; others get one made of location and file

    void GetDownloadAddress(std::string location, std::string file,
                            Callback<ServiceResult, std::string> done) override;
};

// Sends what content/remote-config.json holds: texts as they are, everything else as JSON text. The file is
// read with each fetch, so it may change while the game runs; a damaged one makes the fetch fail.
class LocalConfigService : public ConfigService, public FakeService {
public:
    using Values = std::map<std::string, std::string, std::less<>>;
    Values onServer;  // a test's own values, which take the place of those in the file

    void EnsureInitialized(Callback<ServiceResult> done) override;
    void Fetch(Seconds cacheAge, Callback<ServiceResult> done) override;
    void Activate(Callback<ServiceResult> done) override;
    std::string GetText(std::string_view key) const override;

private:
    Values ReadServer() const;

    Values fetched, active;
};

class LocalAnalytics : public AnalyticsService, public FakeService {
public:
    void LogEvent(std::string name, AnalyticsParameters parameters) override;
    void LogAppEvent(std::string name, double valueToSum, AnalyticsParameters parameters) override;
};

class LocalCrashes : public CrashService, public FakeService {
public:
    void Report(std::string message) override;
};

class LocalMessaging : public MessagingService, public FakeService {
public:
    std::string token = "local-device";
    void Register() override;
};

class LocalNative : public NativeService, public FakeService {
public:
    void Share(SharedContent content, Callback<int> done) override;
    void ComposeMail(MailDraft draft, Action done) override;
    void CrashForTest() override;
    void Notify(LocalNotification notification) override;
    void CancelNotifications() override;
};

class LocalMail : public MailService, public FakeService {
public:
    void Send(MailServer server, MailMessage message, Callback<ServiceResult> done) override;
};
