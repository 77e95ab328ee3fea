#pragma once

struct ReceiptSave;

// What comes to the player from outside the game: paid for in the store, or a gift. The save keeps a receipt
// of each, which makes giving it idempotent. When another device's save takes the place of this one, it finds
// what it never had among those that are due (DataManager::ResolveConflict).
class Receipts {
public:
    static void Add(const ReceiptSave& receipt);
    static void GiveDue();
};
