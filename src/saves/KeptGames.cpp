/*
 * Keeps whole games in Preferences, one for each player name, beside numbered copies of damaged
 * records and notes on who is buying what. The prefixes and the damage mark tell these apart, so
 * changing one would cut the code off from entries already stored. A purchase is first noted under
 * its product, and IsForAnother later moves that note to the receipt.
 */
#include "saves/KeptGames.h"

#include <algorithm>

#include "core/util/TextUtil.h"
#include "platform/base/Log.h"
#include "platform/data/Preferences.h"

static const std::string Damaged = ".Damaged-", Game = "KeptGame.", Buyer = "Buyer.";

// All guests are one.
static std::string NameOf(const UserSave& player) {
    return player.IsGuestUser ? "" : player.UserId;
}

static std::string KeyOf(const UserSave& player) {
    return Game + NameOf(player);
}

static bool IsDamagedCopy(const std::string& key) {
    return key.find(Damaged) != key.npos;
}

std::string KeptGames::KeepDamaged(const std::string& key) {
    std::string copy;
    // The empty text forces the first pass. If numbers 1 and 2 are taken, the copy gets 3, so no
    // earlier copy is overwritten.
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
    // A record that could not be read, or has no UserData, becomes null, so callers may use
    // UserData unchecked.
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

// Under the product are those who wait for the store, parted by blanks; under a receipt is its buyer.
static void AddBuyer(const std::string& productId, const std::string& name) {
    std::string key = Buyer + productId;
    // Has decides, not the text, because a guest's name is empty and yet takes a place in the
    // list.
    Preferences::SetText(key, Preferences::Has(key) ? Preferences::GetText(key) + " " + name : name);
}

static bool RemoveBuyer(const std::string& productId, const std::string& name) {
    std::string key = Buyer + productId;
    if (!Preferences::Has(key)) return false;
    std::vector<std::string> buyers = TextUtil::Split(Preferences::GetText(key), ' ');
    auto found = std::ranges::find(buyers, name);
    if (found == buyers.end()) return false;
    buyers.erase(found);
    // AddBuyer appends, so the old list must go first. When no name is left the key stays deleted.
    Preferences::Delete(key);
    for (const std::string& buyer : buyers) AddBuyer(productId, buyer);
    return true;
}

void KeptGames::NoteBuyer(const std::string& productId, const UserSave& player) {
    AddBuyer(productId, NameOf(player));
    Preferences::Flush();
}

void KeptGames::ForgetBuyer(const std::string& productId, const UserSave& player) {
    RemoveBuyer(productId, NameOf(player));
}

// The first call for a receipt binds it to a waiting buyer: this player, else a guest, else the
// first in line. Later calls read that binding. With "B A" waiting, A gets the receipt and the
// answer is false; for C it goes to B and the answer is true.
bool KeptGames::IsForAnother(const std::string& receipt, const std::string& productId,
                             const UserSave& player) {
    std::string key = Buyer + receipt;
    if (!Preferences::Has(key)) {
        std::string first = TextUtil::Split(Preferences::GetText(Buyer + productId), ' ')[0];
        for (const std::string& name : {NameOf(player), std::string(), first})
            if (RemoveBuyer(productId, name)) {
                Preferences::SetText(key, name);
                break;
            }
    }
    std::string buyer = Preferences::GetText(key);
    // An empty name, from a guest or from no note at all, belongs to nobody else.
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
