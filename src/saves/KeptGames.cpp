#include "saves/KeptGames.h"

#include "platform/base/Log.h"
#include "platform/data/Preferences.h"

static const std::string Damaged = ".Damaged-", Game = "KeptGame.", Buyer = "Buyer.";

static std::string KeyOf(const UserSave& player) {
    return Game + (player.IsGuestUser ? "" : player.UserId);
}

static bool IsDamagedCopy(const std::string& key) {
    return key.find(Damaged) != key.npos;
}

std::string KeptGames::KeepDamaged(const std::string& key) {
    std::string copy;
    for (int number = 1; copy.empty() || Preferences::Has(copy); ++number)
        copy = key + Damaged + std::to_string(number);
    Preferences::Copy(key, copy);
    Preferences::Flush();
    return copy;
}

void KeptGames::Keep(const KeptGame& game) {
    Preferences::SetRecord(KeyOf(game.UserData->User), game);
}

static std::shared_ptr<KeptGame> Read(const std::string& key) {
    std::shared_ptr<KeptGame> game;
    Guarded("reading a kept game", [&] { game = Preferences::GetRecord<KeptGame>(key); });
    return game && game->UserData ? game : nullptr;
}

std::shared_ptr<KeptGame> KeptGames::Find(const UserSave& player) {
    return Read(KeyOf(player));
}

bool KeptGames::HaveReceived(const std::string& receipt) {
    for (const std::string& key : Preferences::Keys()) {
        std::shared_ptr<KeptGame> game = key.starts_with(Game) ? Read(key) : nullptr;
        if (game && game->UserData->HasReceived(receipt)) return true;
    }
    return false;
}

void KeptGames::Forget(const UserSave& player) {
    Preferences::Delete(KeyOf(player));
}

void KeptGames::NoteBuyer(const std::string& productId, const UserSave& player) {
    Preferences::SetText(Buyer + productId, player.IsGuestUser ? "" : player.UserId);
    Preferences::Flush();
}

bool KeptGames::IsForAnother(const std::string& productId, const UserSave& player) {
    std::string buyer = Preferences::GetText(Buyer + productId);
    return !buyer.empty() && buyer != player.UserId;
}

void KeptGames::ForgetAll(const UserSave& player) {
    Forget(player);
    for (const std::string& key : Preferences::Keys())
        if (IsDamagedCopy(key) || key.starts_with(Buyer)) Preferences::Delete(key);
}

bool KeptGames::Holds(const std::string& key) {
    return key.starts_with(Game) || key.starts_with(Buyer) || IsDamagedCopy(key);
}
