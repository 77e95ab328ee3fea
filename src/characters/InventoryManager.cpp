/*
 * Builds one icon for each database row, then changes how many of them the player holds. Buying
 * runs through the player's purchase, raises the held count and then looks for chapters that are
 * now complete. Conversion checks all offers before it changes anything, then gives the keys and
 * takes the icons. How many were collected in the story is a separate count, summed from the saved
 * dialogue choices, so conversion does not lower it.
 */
#include "characters/InventoryManager.h"

#include <algorithm>
#include <set>

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/util/Invoker.h"
#include "core/util/ListUtil.h"
#include "economy/player/PlayerManager.h"
#include "platform/text/CompareNames.h"
#include "story/managers/ChapterManager.h"

REGISTER_CLASS(InventoryManager)
READABLE_FROM_G(Inventory, InventoryManager, GetNumOfCollectedInventory)

InventoryManager& G::Inventory() {
    return InventoryManager::Instance();
}

Engines InventoryManager::Dependencies() {
    return {&G::Player()};
}

void InventoryManager::SetUp() {
    // Clearing destroys the icons of a former set-up, so pointers from GetInventory must not be
    // kept across it.
    Inventories.clear();
    for (const std::shared_ptr<InventoryDB>& row : G::GameDB().DB->Inventories)
        Inventories.push_back(std::make_unique<::Inventory>(row));
}

int InventoryComparer::Compare(const Inventory& first, const Inventory& second) const {
    // Yields -1, 0 or 1: for 3 and 5 it is 0 - 1 = -1. Returning a - b as an int would cut a
    // difference of 0.5 to 0 and call the two equal.
    auto order = [&](auto read) {
        double a = read(first), b = read(second);
        return (a > b) - (a < b);
    };
    int result = 0;
    switch (Field) {
        case InventoryField::ID: result = order([](auto& icon) { return icon.ID(); }); break;
        case InventoryField::Name: result = CompareNames(first.Name(), second.Name()); break;
        case InventoryField::Value: result = order([](auto& icon) { return icon.Value(); }); break;
        case InventoryField::Collected:
            result = order([](auto& icon) { return G::Inventory().GetNumOfCollectedInventory(icon.ID()); });
            break;
    }
    // Flipping the sign keeps ties at 0, so equal icons stay equal in both directions.
    return SortType == ::SortType::Descending ? -result : result;
}

// ---- What the player has

::Inventory* InventoryManager::GetInventory(int id) const {
    return ListUtil::FindByID(Inventories, id);
}

bool InventoryManager::HasBought(int id) const {
    const ::Inventory* icon = GetInventory(id);
    return icon && icon->Value() > 0;
}

// What was taken in former plays is only marked as bought.
int InventoryManager::GetNumOfCollectedInventory(int inventoryID) const {
    int count = 0;
    // The larger of the two counts, not their sum: a choice with Value 0 that is marked as bought
    // adds 1, one with Value 3 adds 3 either way.
    for (const auto& choice : G::Data().UserData->KeldDialogues)
        if (choice->InventoryId == inventoryID) count += std::max(choice->Value, int(choice->Bought));
    return count;
}

// ---- Buying

bool InventoryManager::BuyInventory(int id, double price, CurrencyType currencyType, int count, bool free) {
    ::Inventory* icon = GetInventory(id);
    if (!icon) {
        CDebug::LogError("Inventory[", id, "] not found !!!");
        return false;
    }
    if (count < 1) return false;  // it would be paid for nothing
    // The same icon can be bought many times, so the mark of the last purchase is cleared and the
    // price set before Purchase sees it.
    icon->SetBought(false);
    icon->SetPrice(price, currencyType);
    bool success = G::Player().Purchase(*icon, free);
    if (success) {
        // Value() never goes below 0, so a saved -2 plus 3 bought gives 3, not 1.
        icon->SetValue(icon->Value() + count);
        // Comes before the event, so listeners of OnBuyInventory find completed chapters already
        // collected.
        CheckAllChapterInventories();
        OnBuyInventory(*icon, count);
    }
    CDebug::Log("BuyInventory[success : ", success, "] : ", *icon);
    return success;
}

void InventoryManager::CheckAllChapterInventories() {
    for (const auto& chapter : G::Chapter().Chapters) {
        // This mark keeps a chapter from being collected again on later purchases.
        if (chapter->InventoryCollected()) continue;
        int total = chapter->NumOfInventory();
        // Without the first test a chapter that has no icons would count as complete, since 0 is
        // not less than 0.
        if (total <= 0 || chapter->NumOfCollectedInventory() < total) continue;
        CDebug::Log("[", chapter->ID(), "]NumOfInventory : ", total,
                    ", curNum : ", chapter->NumOfCollectedInventory());
        chapter->CollectInventory();
        OnAllInventoryCollected(*chapter);
    }
}

// ---- Icons for platinum keys

double InventoryManager::CalcConversionValues(const InventoryConvertRequests& requests) const {
    double sum = 0;
    for (const InventoryConvertRequest& request : requests) sum += request.NumOfInventory;
    return sum;
}

static double Required(int multiplier) {
    return double(multiplier) * G::Player().InventoryToPlatinumKeyRequired();
}

bool InventoryManager::InsufficientConversionValues(const InventoryConvertRequests& requests,
                                                    int multiplier) const {
    // Compares each offer alone with what is held, and reads the icon without a null test. With 3
    // held, two offers of 2 for the same icon would both pass, so callers must rule out duplicates
    // and nulls first, as ConvertToPlatinum does with AreValid.
    for (const auto& [icon, count] : requests) {
        if (count <= icon->Value()) continue;
        CDebug::LogError("InsufficientValue for Inventory : ", icon->Name(), ", ", count, " > ",
                         icon->Value());
        return true;
    }
    return CalcConversionValues(requests) < Required(multiplier);
}

// Screens also list icons of which they offer none.
static bool AreValid(const InventoryConvertRequests& requests) {
    std::set<int> offered;
    return std::ranges::all_of(requests, [&](const InventoryConvertRequest& request) {
        // The null test has to come first, because the ID is read after it. Inserting an ID a
        // second time reports false, which rejects a list that names an icon twice.
        return request.Inventory && request.NumOfInventory >= 0 &&
               offered.insert(request.Inventory->ID()).second;
    });
}

bool InventoryManager::ConvertToPlatinum(const InventoryConvertRequests& requests, int multiplier) {
    CDebug::Log("ConvertToPlatinum(", requests.size(), ", ", multiplier, ")");
    double required = Required(multiplier);
    // Must precede the check of the amounts: with nothing required, even an empty list would
    // suffice, and a negative multiplier would take keys away.
    if (multiplier <= 0 || required <= 0 || !AreValid(requests)) {
        CDebug::LogError("ConvertToPlatinum : these offers make no sense");
        return false;
    }
    if (InsufficientConversionValues(requests, multiplier)) {
        CDebug::LogError("InsufficientConversionValues : ", CalcConversionValues(requests), " < ", multiplier,
                         " * ", required);
        return false;
    }
    G::Player().AddCurrencyValue(CurrencyType::PlatinumKey, multiplier);
    double left = required;
    for (const auto& [icon, count] : requests) {
        // Takes no more than is still needed, in the order of the list. With 10 required and
        // offers of 6, 3 and 5, it takes 6, 3 and 1, and the player keeps the other 4.
        double taken = std::min(double(count), left);
        CDebug::Log("Required : ", left, ", Offer : ", count, ", Retrieved : ", taken);
        icon->SetValue(icon->Value() - taken);
        left -= taken;
        if (left <= 0) break;
    }
    // Reports what was taken, which can be less than what was offered: 10 of the 14 above.
    OnInventoryConverted(required);
    return true;
}
