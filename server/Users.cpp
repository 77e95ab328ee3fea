// Who plays, and on which device.

#include <algorithm>

#include "Backend.h"
#include "Routes.h"
#include "User.h"
#include "backend/records/UserRequests.h"

namespace {

const std::string kind = "users";

// Works for unknown players too: their record has no ID yet, so it is filled in before anyone
// writes the record back.
User Find(Backend& backend, const std::string& userId) {
    auto user = backend.saved.Read<User>(kind, userId);
    user.UserId = userId;
    return user;
}

// The user's other devices listen to this entry.
void PublishDevice(Backend& backend, const UserSave& user) {
    OnlineUserDataUser presence{.DeviceId = user.DeviceId, .UserId = user.UserId};
    backend.saved.Write("OnlineUserData/Users", user.UserId, presence);
}

UserSave Login(Backend& backend, const LoginRequest& request) {
    User user = Find(backend, request.UserId);
    // Who has signed in on two devices before the first login has played on the other one.
    bool isKnown = !user.DeviceId.empty() || user.Proofs.size() > 1;
    // With A saved, a login from B is refused unless UpdateDeviceId is set; then B replaces A. A
    // request without a device is neither refused nor does it change the saved one.
    bool isBound = isKnown && !request.DeviceId.empty() && user.DeviceId != request.DeviceId;
    if (isBound && !request.UpdateDeviceId)
        throw ApiError(APIResult::OtherDevice, "the user plays on another device");
    if (!request.DeviceId.empty()) user.DeviceId = request.DeviceId;
    backend.saved.Write(kind, user.UserId, user);
    PublishDevice(backend, user);
    // Copies only the UserSave part, so Proofs and IsDeleted stay on the server.
    return user;
}

void Remove(UserSave& user, const std::string& accountType) {
    std::erase_if(user.Accounts, [&](const auto& account) { return account->AccountType == accountType; });
}

UserSave ConnectAccount(Backend& backend, const ConnectAccountRequest& request) {
    if (!ParseEnumExactly<SocialAccountType>(request.AccountType))
        throw ApiError(APIResult::BadRequest, "there is no such kind of account");
    User user = Find(backend, request.UserId);
    // Keeps one account of each type: connecting again replaces the old one.
    Remove(user, request.AccountType);
    auto account = std::make_shared<AccountSave>();
    account->UserId = request.UserId;
    account->AccountType = request.AccountType;
    account->AccountId = request.AccountId;
    account->Email = request.Email;
    user.Accounts.push_back(account);
    backend.saved.Write(kind, user.UserId, user);
    return user;
}

void DisconnectAccount(Backend& backend, const DisconnectAccountRequest& request) {
    User user = Find(backend, request.UserId);
    // Having no such account is no error: the record is then saved as it was.
    Remove(user, request.AccountType);
    backend.saved.Write(kind, user.UserId, user);
}

std::vector<UserSave> UpdateUser(Backend& backend, const UpdateFacebookLikeRequest& request) {
    User user = Find(backend, request.Query.UserId);
    user.PageLiked = request.Data.PageLiked;
    backend.saved.Write(kind, user.UserId, user);
    return {user};
}

// The accounts of a guest who has signed in. What the new user has already stays.
Table<AccountSave> MoveAccounts(Backend& backend, const UpdateUserIdRequest& request) {
    if (request.Table != "Accounts") throw ApiError(APIResult::BadRequest, "only accounts can be moved");
    User from = Find(backend, request.Query.UserId), to = Find(backend, request.Data.UserId);
    // Both are separate copies. With one ID, saving `from` last would overwrite `to` with a record
    // without accounts.
    if (from.UserId == to.UserId) return to.Accounts;
    for (const std::shared_ptr<AccountSave>& account : from.Accounts) {
        // If the guest has types X and Y and the new user has Y, X moves and the guest's Y is
        // dropped with the clear below.
        if (FindRow(to.Accounts, &AccountSave::AccountType, account->AccountType)) continue;
        account->UserId = to.UserId;
        to.Accounts.push_back(account);
    }
    from.Accounts.clear();
    // Changes only UserId within the stored JSON; the values fill the question marks in order, new
    // ID first.
    backend.saved.Run(
        "UPDATE saved SET json = json_set(json, '$.UserId', ?) WHERE kind = 'affiliates' AND player = ?",
        {to.UserId, from.UserId});
    // The receiver comes first, so a failure between the two writes cannot leave the accounts with
    // nobody.
    backend.saved.Write(kind, to.UserId, to);
    backend.saved.Write(kind, from.UserId, from);
    return to.Accounts;
}

}  // namespace

// The handlers are local to this file, so one that is not added here cannot be reached.
void Routes::AddUsers() {
    Add(Login);
    Add(ConnectAccount);
    Add(DisconnectAccount);
    Add(UpdateUser);
    Add(MoveAccounts);
}
