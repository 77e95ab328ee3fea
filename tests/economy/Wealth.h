#pragma once

struct GameDB;
struct UserData;

// Prices at which nobody gets richer or poorer, and no keys that come by themselves. What the player has,
// less what was received, then stays the same whatever is bought; unless something is lost or given twice.
void SetFairPrices(GameDB& tables);

// In money. Received is what the save says of rewarded ads, levels, chests, purchases, missions and presents.
double WorthOfPossessions(const UserData& user);
double WorthOfProgress(const UserData& user);  // signs, which make keys, and upgrades and chapters: paid for
double WorthOfReceived(const UserData& user);
