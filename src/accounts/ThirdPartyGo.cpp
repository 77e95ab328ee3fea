/*
 * Carries the install referrer from the phone to the backend. OnReferrerReceived puts it into the
 * event queue, OnEventCalled holds it there until a user is logged on, and TrackInstall then sends
 * its source and medium. `processing` and `referrerProcessed` keep the same install from being
 * reported twice.
 */
#include "accounts/ThirdPartyGo.h"

#include "accounts/UserManager.h"
#include "backend/records/AffiliateRequests.h"
#include "core/engine/EventQueueEngine.h"
#include "core/util/GameUtil.h"
#include "platform/services/Services.h"

REGISTER_CLASS(ThirdPartyGo)

void ThirdPartyGo::Awake() {
    G::EventQueue().OnEventCalled += {this, &ThirdPartyGo::OnEventCalled};
    Services::Messaging().OnToken += {this, &ThirdPartyGo::OnTokenReceived};
    Log("Awake");
}

// Logs only that a token came, never the token itself, which is a secret.
void ThirdPartyGo::OnTokenReceived(std::string) {
    Log("Received a registration token");
}

void ThirdPartyGo::OnReferrerReceived(std::string referrer) {
    if (CDebug::IsUsingDebugLog()) CDebug::LogNotice(Log.name, "[Affiliate].referrer : ", referrer);
    CDebug::LogNotice(Log.name, "[Affiliate].referrerProcessed : ", referrerProcessed,
                      ", processing : ", processing);
    if (referrerProcessed || processing) return;
    processing = true;
    G::EventQueue().CallEvent("OnReceiveReferrer", {referrer}, false);
}

// Comes again and again until somebody is signed in.
void ThirdPartyGo::OnEventCalled(EventItem& item) {
    if (item.EventName != "OnReceiveReferrer") return;
    Log("[Affiliate].onEventCalled : ", item);
    item.Done = G::User().IsLoggedOn();
    Log("[Affiliate].IsLoggedOn : ", item.Done);
    // The first parameter is the referrer that OnReferrerReceived queued.
    if (item.Done && !item.EventParams.empty()) TrackInstall(item.EventParams[0].ToString());
}

void ThirdPartyGo::TrackInstall(const std::string& referrer) {
    auto campaign = GameUtil::ParseQueryString(referrer);
    // "utm_source=site&utm_medium=banner" gives the source "site" and the medium "banner". With
    // either key absent nothing is sent.
    if (!campaign.contains("utm_source") || !campaign.contains("utm_medium")) return;
    TrackInstallRequest request;
    request.UserId = G::User().UserID();
    request.Source = campaign["utm_source"];
    request.Medium = campaign["utm_medium"];
    APITools::InvokeAPIAsync<void>(request, {this, &ThirdPartyGo::OnInstallTracked});
}

void ThirdPartyGo::OnInstallTracked(const APIResult& response) {
    Log("[Affiliate].trackInstall resp : ", response);
    processing = false;
    // After a failure both flags are false, so the next OnReferrerReceived starts over.
    referrerProcessed = response.Succeeded();
    if (referrerProcessed) G::EventQueue().CallEvent("onTrackInstallSuccess");
}
