#pragma once

#include <map>
#include <memory>

#include "platform/services/AdsService.h"
#include "platform/services/AnalyticsService.h"
#include "platform/services/ConfigService.h"
#include "platform/services/CrashService.h"
#include "platform/services/DatabaseService.h"
#include "platform/services/MailService.h"
#include "platform/services/MessagingService.h"
#include "platform/services/NativeService.h"
#include "platform/services/SignInService.h"
#include "platform/services/SocialService.h"
#include "platform/services/StorageService.h"
#include "platform/services/StoreService.h"

// The third-party services of the game. Each is an interface, and behind it works a local fake
// (FakeService.h) that needs no network. Every callback is called once, at the beginning of a later frame.
class Services {
public:
    static SignInService& SignIn() { return *All().signIn; }
    // These give SignIn() its credentials.
    static FacebookService& Facebook() { return *All().facebook; }
    static GoogleService& Google() { return *All().google; }
    static SocialService& AppleID() { return *All().appleID; }
    static SocialService& GameCenter() { return *All().gameCenter; }
    static DatabaseService& Database(const std::string& address);
    static StorageService& Storage() { return *All().storage; }
    static ConfigService& Config() { return *All().config; }
    static AnalyticsService& Analytics() { return *All().analytics; }
    static CrashService& Crashes() { return *All().crashes; }
    static MessagingService& Messaging() { return *All().messaging; }
    static AdsService& Ads() { return *All().ads; }
    static StoreService& Store() { return *All().store; }
    static NativeService& Native() { return *All().native; }
    static MailService& Mail() { return *All().mail; }

    // From now on the users and the databases are those of this server, "http://127.0.0.1:8377/world", and
    // shared by all who use it. Without it they are this computer's own.
    static void UseOnlineServices(std::string address);

    // What works behind them. Assign something else to put it there.
    struct Providers {
        Providers();
        std::string onlineServices;  // their address; empty: this computer's own
        std::unique_ptr<SignInService> signIn;
        std::unique_ptr<FacebookService> facebook;
        std::unique_ptr<GoogleService> google;
        std::unique_ptr<SocialService> appleID, gameCenter;
        std::map<std::string, std::unique_ptr<DatabaseService>> databases;  // by address
        std::unique_ptr<StorageService> storage;
        std::unique_ptr<ConfigService> config;
        std::unique_ptr<AnalyticsService> analytics;
        std::unique_ptr<CrashService> crashes;
        std::unique_ptr<MessagingService> messaging;
        std::unique_ptr<AdsService> ads;
        std::unique_ptr<StoreService> store;
        std::unique_ptr<NativeService> native;
        std::unique_ptr<MailService> mail;
    };
    static Providers& All();

    static void Deliver();  // called by the frame loop only: calls the callbacks that are due
};
