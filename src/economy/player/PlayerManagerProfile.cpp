/*
 * Keeps the player's portrait, the logon marks of this device and the social accounts. The
 * portrait is cached in avatar, but the saved ExpressionID decides which one it is. The marks are
 * integers in G::Save(), where 1 means logged on. Accounts are found by the name of their type, in
 * any case of letters, and can be made on demand.
 */
#include "accounts/TrackingManager.h"
#include "accounts/UserManager.h"
#include "characters/CharacterManager.h"
#include "economy/player/PlayerManager.h"
#include "platform/text/ReplaceAll.h"
#include "platform/text/Utf8.h"
#include "saves/SaveDataManager.h"

// ---- The portrait

CharExpression* PlayerManager::Avatar() const {
    // Comparing with the saved ID at each call lets a change of the save show up without
    // SetAvatar. A null is never kept as an answer: the next call searches again.
    if (!avatar || avatar->ID() != ExpressionID()) avatar = G::Character().GetExpression(ExpressionID());
    return avatar;
}

// Null is allowed and saves an empty ID.
void PlayerManager::SetAvatar(CharExpression* given) {
    avatar = given;
    Save().ExpressionID = given ? given->ID() : "";
}

void PlayerManager::ChangeAvatar(CharExpression& given) {
    // Read before SetAvatar overwrites the ID, because the tracking below reports the old one. It
    // is empty when there was no portrait.
    std::string previous = Avatar() ? Avatar()->ID() : "";
    SetAvatar(&given);
    given.Save().Used = true;
    // Raised after the save has changed, so a listener that asks for ExpressionID already gets the
    // new one.
    OnAvatarChanged(&given);
    G::Tracking()->DoTrack("ChangeAvatarTapped", {{"OldId", previous}, {"NewId", given.ID()}});
}

// ---- Who is logged on, on this device

static const std::string Facebook = "IsFacebookLoggedOn", Google = "IsGoogleLoggedOn",
                         Apple = "IsAppleLoggedOn", AppleID = "IsAppleIDLoggedOn";

bool PlayerManager::IsFacebookLoggedOn() const {
    return G::Save().GetInteger(Facebook) == 1;
}
void PlayerManager::SetFacebookLoggedOn(bool isLoggedOn) {
    G::Save().SetInteger(Facebook, isLoggedOn);
}
bool PlayerManager::IsGoogleLoggedOn() const {
    return G::Save().GetInteger(Google) == 1;
}
void PlayerManager::SetGoogleLoggedOn(bool isLoggedOn) {
    G::Save().SetInteger(Google, isLoggedOn);
}
bool PlayerManager::IsAppleLoggedOn() const {
    return G::Save().GetInteger(Apple) == 1;
}
void PlayerManager::SetAppleLoggedOn(bool isLoggedOn) {
    G::Save().SetInteger(Apple, isLoggedOn);
}
bool PlayerManager::IsAppleIDLoggedOn() const {
    return G::Save().GetInteger(AppleID) == 1;
}
void PlayerManager::SetAppleIDLoggedOn(bool isLoggedOn) {
    G::Save().SetInteger(AppleID, isLoggedOn);
}

void PlayerManager::Clear() {
    for (const std::string& key : {Facebook, Google, Apple}) G::Save().SetInteger(key, 0);
}

// ---- Accounts

std::shared_ptr<SocialAccountSave> PlayerManager::GetAccountSave(SocialAccountType type, bool checkExisting) {
    return GetAccountSave(EnumName(type), checkExisting);
}

std::shared_ptr<SocialAccountSave> PlayerManager::GetAccountSave(const std::string& type,
                                                                 bool checkExisting) {
    for (const std::shared_ptr<SocialAccountSave>& account : Accounts())
        if (Utf8::EqualsIgnoreCase(account->AccountType, type)) return account;
    // With checkExisting the call is a mere lookup and may return null. Without it a missing
    // account is appended for the current user, so the result is never null.
    if (checkExisting) return nullptr;
    Accounts().push_back(std::make_shared<SocialAccountSave>(
        SocialAccountSave{.UserId = G::User().UserID(), .AccountType = type}));
    return Accounts().back();
}

void PlayerManager::RemoveAccountSave(SocialAccountType type) {
    // Passing true matters: otherwise a missing account would be made just to be erased. The
    // lookup then gives null, which matches no entry, and the list stays as it is.
    std::erase(Accounts(), GetAccountSave(type, true));
}

// ---- The agreement

std::string PlayerManager::PrivacyAgreement() const {
    // The database text marks its line breaks with a word, which is replaced at each call; no
    // result is kept.
    return ReplaceAll(db->PrivacyAgreement, "__LINEBREAK__", "\n");
}
