/*
 * Holds the services behind the accessors of Services, each a local one at first. Databases are
 * made when first asked for and then kept by address. UseOnlineServices replaces the sign-in and
 * decides what later databases will be, so it has to come before the first call of Database; those
 * already made stay as they are.
 */
#include "platform/services/Services.h"

#include "platform/base/PerGame.h"
#include "platform/services/LocalAds.h"
#include "platform/services/LocalDatabase.h"
#include "platform/services/LocalServices.h"
#include "platform/services/LocalSignIn.h"
#include "platform/services/LocalSocial.h"
#include "platform/services/LocalStore.h"
#include "platform/services/SharedDatabase.h"
#include "platform/services/SharedSignIn.h"

static PerGame<Services::Providers> providers;

Services::Providers::Providers()
    : signIn(std::make_unique<LocalSignIn>()),
      facebook(std::make_unique<LocalFacebook>()),
      google(std::make_unique<LocalGoogle>()),
      appleID(std::make_unique<LocalAppleID>()),
      gameCenter(std::make_unique<LocalGameCenter>()),
      storage(std::make_unique<LocalStorage>()),
      config(std::make_unique<LocalConfigService>()),
      analytics(std::make_unique<LocalAnalytics>()),
      crashes(std::make_unique<LocalCrashes>()),
      messaging(std::make_unique<LocalMessaging>()),
      ads(std::make_unique<LocalAds>()),
      store(std::make_unique<LocalStore>()),
      native(std::make_unique<LocalNative>()),
      mail(std::make_unique<LocalMail>()) {}

Services::Providers& Services::All() {
    return *providers;
}

DatabaseService& Services::Database(const std::string& address) {
    // A reference into the map: a new address gets an empty entry, which the lines below fill in
    // place.
    std::unique_ptr<DatabaseService>& database = All().databases[address];
    if (!database && All().onlineServices.empty()) database = std::make_unique<LocalDatabase>(address);
    // The path comes from the online server, not from the argument: two addresses get two objects
    // that talk to the same "/database".
    if (!database) database = std::make_unique<SharedDatabase>(All().onlineServices + "/database");
    return *database;
}

void Services::UseOnlineServices(std::string address) {
    // Destroys the former sign-in service, so no reference from SignIn() may be kept across this
    // call. The address is still needed here and is moved only afterwards.
    All().signIn = std::make_unique<SharedSignIn>(address + "/sign-in");
    All().onlineServices = std::move(address);
}

void Services::Deliver() {
    FakeService::DeliverDue();
}
