// The accounts that are linked to the player, and the server's list of them.

#include "accounts/UserManager.h"
#include "backend/FirebaseManager.h"
#include "core/engine/EventQueueEngine.h"
#include "core/engine/MainThread.h"
#include "core/util/GameUtil.h"
#include "economy/player/PlayerManager.h"
#include "platform/services/Services.h"
#include "platform/text/Utf8.h"
#include "saves/DataManager.h"

std::shared_ptr<AccountSave> UserManager::GetAccount(SocialAccountType type) const {
    for (const std::shared_ptr<AccountSave>& account : Save().Accounts)
        if (Utf8::EqualsIgnoreCase(account->AccountType, EnumName(type))) return account;
    return nullptr;
}

// The sign-in service knows all but the affiliate service.
static bool IsSignIn(const SocialAccountSave& account) {
    return account.AccountType != EnumName(SocialAccountType::Tapfiliate);
}

void UserManager::OnQueueEvent(EventItem& item) {
    struct AccountEvent {
        const char* name;
        SocialAccountType type;
        void (UserManager::*react)(SocialAccountSave);
    };
    using enum SocialAccountType;
    static const AccountEvent events[] = {
        {"OnFacebookLoggedOn", Facebook, &UserManager::Link},
        {"OnFacebookLoggedOut", Facebook, &UserManager::Unlink},
        {"OnGoogleLoggedOn", Google, &UserManager::Link},
        {"OnGoogleLoggedOut", Google, &UserManager::Unlink},
        {"OnIOSLoggedOn", Apple, &UserManager::Link},
        {"OnIOSLoggedOut", Apple, &UserManager::Unlink},
        {"OnAppleIDLoggedOn", AppleID, &UserManager::Link},
        {"OnAppleIDLoggedOut", AppleID, &UserManager::Unlink},
        {TAPFILIATE_LOGGEDON_EVENT, Tapfiliate, &UserManager::Link},
        {TAPFILIATE_LOGGEDOUT_EVENT, Tapfiliate, &UserManager::Unlink},
    };
    Log("UserManager.onEventCalled : ", item);
    for (const AccountEvent& event : events) {
        if (item.EventName != event.name || !Initialized()) continue;
        item.Done = true;
        const auto* given = item.EventParams.empty() ? nullptr : item.EventParams[0].Get<SocialAccountSave>();
        if (!given) return CDebug::LogError("[UserManager].", event.name, " came without an account");
        SocialAccountSave account = *given;
        account.AccountType = EnumName(event.type);
        (this->*event.react)(account);
    }
}

// Google and Facebook would keep the player signed in on this device.
static void SignOutOf(SocialAccountType type) {
    if (type == SocialAccountType::Google) G::EventQueue().CallEvent("DoGoogleLogout", {}, false);
    if (type == SocialAccountType::Facebook) G::EventQueue().CallEvent("DoFacebookLogout", {}, false);
}

// ---- Linking: first at the sign-in service, which may refuse, then on the game's server

// What was played so far must be in the cloud before another user can take this one's place.
void UserManager::Link(SocialAccountSave account) {
    auto onSaved = [=, this](bool success) {
        if (!success) Log("SaveToCloud failed !!!");
        StartLink(account);
    };
    G::Data().SaveToCloud({this, onSaved});
}

void UserManager::StartLink(SocialAccountSave account) {
    if (hasSignedOut) return;
    IsRefreshing = true;
    StartAuthentication();
    if (IsSignIn(account))
        G::Firebase().ConnectToFirebase(account);
    else
        ConnectOnServer(account);
}

// Who comes to a new device is a guest there at first, and would never find the way back otherwise.
// After a double tap the refusal comes twice; whoever said "no" to a second question would lose the account.
void UserManager::OnAccountTaken(SocialAccountSave account) {
    if (std::exchange(isAccountTaken, true)) return;
    G::EventQueue().CallEvent("OnProgressFinish");  // it would lie over the question
    Action refuse = [=, this] { OnLinkRefused(account); };
    if (!Listener.OnBeforeUsePrevAccount) return refuse();
    Action accept = [=] {
        G::EventQueue().CallEvent("OnProgressStart");
        G::Firebase().SignInWith(account);
    };
    Listener.OnBeforeUsePrevAccount(
        IsGuestUser() ? "UserManager_UsePreviousAccount" : "UserManager_ChangeAccount", {this, accept},
        {this, refuse});
}

void UserManager::OnLinkRefused(SocialAccountSave account) {
    CompleteAuthentication(false);
    SignOutOf(ParseEnum<SocialAccountType>(account.AccountType));
    if (account.AccountType != EnumName(SocialAccountType::Firebase)) FinishLink(account, false);
}

// When the account has signed somebody in, the server has to hear of that first.
Routine UserManager::TellServerOfLink(SocialAccountSave account) {
    co_await WaitReal(1_s);  // the sign-in service tells of both in no fixed order
    while (isSigningIn) co_await NextFrame();
    ConnectOnServer(account);
}

void UserManager::ConnectOnServer(SocialAccountSave account) {
    if (!IsLoggedOn()) return FinishLink(account, false);
    ConnectAccountRequest request;
    request.UserId = UserID();
    request.AccountType = account.AccountType;
    request.AccountId = account.AccountId;
    request.Email = account.Email;
    auto onResponse = [=, this](const APIResponse<std::shared_ptr<UserSave>>& response) {
        bool success = response.Succeeded() && response.MessageBody && request.UserId == UserID();
        if (!success) {
            Log("Failed to connect account : ", response.ResponseDesc);
            return FinishLink(account, false);
        }
        TakeServerRow(*response.MessageBody);
        FetchAffiliateData({this, [=, this] { FinishLink(account, true); }});
    };
    APITools::InvokeAPIAsync<std::shared_ptr<UserSave>>(request, {this, onResponse});
}

void UserManager::FinishLink(SocialAccountSave account, bool success) {
    IsRefreshing = isAccountTaken = false;
    if (Save().DisplayName.empty()) Save().DisplayName = account.DisplayName;
    auto row = GetAccount(ParseEnum<SocialAccountType>(account.AccountType));
    OnAccountConnected(success, row ? *row : AccountSave());
    G::EventQueue().CallEvent("OnProgressFinish");
    if (success) FindAffiliate(0);
}

// ---- Unlinking

void UserManager::Unlink(SocialAccountSave account) {
    IsRefreshing = true;
    DisconnectAccountRequest request;
    request.UserId = UserID();
    request.AccountType = account.AccountType;
    auto onResponse = [=, this](const APIResponse<void>& response) {
        IsRefreshing = false;
        if (response.Succeeded())
            OnUnlinked(account.AccountType);
        else
            Log("Failed to disconnect account : ", response.ResponseDesc);
        G::EventQueue().CallEvent("OnProgressFinish");
    };
    APITools::InvokeAPIAsync<void>(request, {this, onResponse});
    if (IsSignIn(account)) G::Firebase().DisconnectFromFirebase(account);
}

void UserManager::OnUnlinked(const std::string& accountType) {
    std::shared_ptr<AccountSave> row = GetAccount(ParseEnum<SocialAccountType>(accountType));
    if (row) std::erase(Save().Accounts, row);
    if (Save().Accounts.empty()) Save().DeviceId = GameUtil::GetDeviceID();
    OnAccountDisconnected(row ? *row : AccountSave());
}

// ---- The server's list

void UserManager::MoveAccountRows(const std::string& formerUserId) {
    UpdateUserIdRequest request;
    request.Table = "Accounts";
    request.Data.UserId = UserID();
    request.Query.UserId = formerUserId;
    Action again = [=, this] {
        if (request.Data.UserId == UserID()) MoveAccountRows(formerUserId);
    };
    auto onResponse = [=, this](const APIResponse<Table<AccountSave>>& response) {
        if (response.ResponseCode == APIResult::NoResponse) RetryWithBackoff(cloudBackoff, {this, again});
        if (!response.Succeeded())
            Log("Failed to update : ", response.ResponseDesc);
        else if (!response.MessageBody.empty())
            TakeAccounts(response.MessageBody);
    };
    APITools::InvokeAPIAsync<Table<AccountSave>>(request, {this, onResponse});
}

// A game that ended in the middle of a link leaves the player signed in at the network. The settings would
// call that account linked, and nobody would save the game in time.
void UserManager::SignOutOfUnlinkedNetworks() {
    if (IsRefreshing || !Services::SignIn().CurrentUser()) return;
    if (G::Player().IsGoogleLoggedOn() && !G::Firebase().IsConnectedTo(SocialAccountType::Google))
        SignOutOf(SocialAccountType::Google);
    if (G::Player().IsFacebookLoggedOn() && !G::Firebase().IsConnectedTo(SocialAccountType::Facebook))
        SignOutOf(SocialAccountType::Facebook);
}

// It was out of reach when they were linked, or the game ended too early.
void UserManager::TellServerOfLostLinks() {
    if (IsRefreshing) return;
    using enum SocialAccountType;
    for (SocialAccountType type : {Google, Facebook, Tapfiliate}) {
        std::shared_ptr<SocialAccountSave> account = G::Player().GetAccountSave(type, true);
        if (!account || GetAccount(type)) continue;
        // The sign-in service knows nothing of affiliates; a former player's save may still be here.
        bool isLinked = type == Tapfiliate ? !account->AccountId.empty() && !G::Data().IsCloudLoadPending()
                                           : G::Firebase().IsConnectedTo(type);
        if (isLinked) ConnectOnServer(*account);
    }
}

// Facebook may still have the former player signed in.
void UserManager::TakeAccounts(const Table<AccountSave>& rows) {
    Save().Accounts = rows;
    if (!GetAccount(SocialAccountType::Facebook) && Services::Facebook().IsSignedIn() &&
        !G::Firebase().IsConnectedTo(SocialAccountType::Facebook))
        SignOutOf(SocialAccountType::Facebook);
}
