#pragma once

#include "core/records/save/PlayerSaves.h"
#include "economy/player/IPurchasable.h"
#include "platform/object/Component.h"

// Tells the player what engines report: a lost connection, accounts that collide, a new version. Before the
// game ends or an account is signed out it asks first. Part of the popup manager's object.
class SystemNotices : public Component {
public:
    CLASS(SystemNotices, Component)

    void Init();  // listens from then on, to the accounts as soon as the third-party services are ready

private:
    void startListening();

    void onPurchase(IPurchasable& item, bool success, std::string errorMessage);
    void onLevelUp(int level);
    Routine WatchDisk();
    void onNetworkStateChanged(bool connected);
    void CheckConnectionSoon();

    void onBeforeQuit(std::string reason, double delay, Action onSuccess);
    void onBeforeRestart(std::string reason, double delay, Action onSuccess);
    void onNeedUpdate();

    void onBeforeLoggedOut(std::string accountType, Action onSuccess);
    void onFirebaseAuthFailed(std::string message, SocialAccountSave account);
    void OnBeforeUsePrevAccount(std::string message, Action onSuccess, Action onCancel);
    void OnForceLogout(std::string message, Action onSuccess);
    void OnAlreadyLoggedOn(std::string message, Action onSuccess, Action onCancel);

    bool _isListening = false;  // to the accounts
};
