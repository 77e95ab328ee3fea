/*
 * Sells chapters, bonus sub-chapters and dialogue options to the player. The purchases share one
 * path: check the balance, hand over the thing, then book the payment through Pay. For chapters
 * and bonus sub-chapters, force skips both the checks and the payment. The CanPay helpers are more
 * than questions, since a shortfall opens a popup. An option is charged when it is first chosen
 * and free later, while the choice itself is recorded again, because the tallies of icons are
 * built from that history.
 */
#include "accounts/TrackingManager.h"
#include "characters/InventoryManager.h"
#include "economy/player/PlayerManager.h"
#include "menus/popups/UIPopupManager.h"
#include "story/managers/ChapterManager.h"
#include "story/managers/EpisodeManager.h"

// What the player pays for in the story. Each purchase is atomic: a save holds the thing and its payment,
// or neither.

static void Pay(const std::string& name, CurrencyType type, double price) {
    // The price comes in positive and is booked as a negative amount: a price of 30 changes the
    // balance by -30, while the tracking is told 30.
    G::Player().AddCurrencyValue(type, -price);
    G::Tracking()->TrackEventSpendVirtualCurrency(name, type, price);
}

// A negative price means that there is none in this currency. Zero passes, so a thing can be had
// for nothing.
static bool HasPrice(const char* what, int id, CurrencyType type, double price) {
    if (price < 0)
        CDebug::LogError("[ChapterManager].", what, "[", id, "] has no price with type '", type, "'");
    return price >= 0;
}

bool ChapterManager::Exists(const RefTarget* found, const char* what, int id) {
    if (!found) CDebug::LogError("[ChapterManager].", what, " ", id, " Not found !!!");
    return found;
}

// ---- Chapters

static bool CanPay(Chapter& chapter, CurrencyType type) {
    double price = chapter.GetUnlockPrice(type);
    // Ruled out before the balance is asked, so that a negative price is not compared with it.
    if (!HasPrice("Chapter", chapter.ID(), type, price)) return false;
    if (!G::Player().InsufficientCurrency(type, price)) return true;
    CDebug::LogNotice("[ChapterManager].UnlockChapter.insufficient(", price, ") : ", true);
    // The popup for this currency is also told which chapter was wanted.
    if (type == CurrencyType::PlatinumKey)
        G::Popup()->ShowNotEnougPlatinumKeyPopup(type, &chapter);
    else
        G::Popup()->ShowNotEnoughCurrencyPopup(type);
    return false;
}

bool ChapterManager::UnlockChapter(::Chapter* chapter, CurrencyType type, bool force) {
    CDebug::Log("[ChapterManager].UnlockChapter(", Ref<::Chapter>(chapter), ")");
    if (!chapter) {
        CDebug::LogError("[ChapterManager].Chapter NULL !!!");
        return false;
    }
    // Refusing an unlocked chapter keeps it from being charged twice. With force neither test is
    // made, so even an unlocked chapter passes, raises the event and returns true.
    if (!force && (chapter->Unlocked() || !CanPay(*chapter, type))) return false;
    chapter->Unlock();
    if (!force) Pay(chapter->Name(), type, chapter->GetUnlockPrice(type));
    // Raised after the payment, so listeners find the chapter unlocked and the price already
    // booked.
    OnChapterUnlocked(chapter);
    return true;
}

bool ChapterManager::UnlockChapter(::Chapter* chapter, int priceIndex, bool force) {
    // A null chapter goes on with None and is reported by the overload that takes a type.
    CurrencyType type = chapter ? chapter->GetUnlockCurrencyType(priceIndex) : CurrencyType::None;
    return UnlockChapter(chapter, type, force);
}

bool ChapterManager::Unlockable(::Chapter* chapter) const {
    if (!chapter) return false;
    ::Chapter* active = ActiveChapter();
    CDebug::Log("[ChapterManager].Unlockable : ", *chapter, ", ActiveChapter : ", Ref<::Chapter>(active));
    if (chapter->Unlocked()) {
        CDebug::LogNotice("[ChapterManager].Chapter '", chapter->ID(), "' already unlocked !!!");
        return false;
    }
    CDebug::LogNotice("[ChapterManager].hasCompleted : ", chapter->Completed());
    // A completed chapter that is locked may be opened whatever the active chapter and the episode
    // are.
    if (chapter->Completed()) return true;
    const ::Episode* episode = chapter->GetEpisode();
    // The story must have come as far as this chapter. With 1010103 active, 1010102 and 1010103
    // pass but 1010104 doesn't. Without an active chapter the position is no obstacle, and the
    // episode alone decides.
    bool isPassed = !active || active->ID() >= chapter->ID(), isEpisodeOpen = episode && episode->Unlocked();
    if (isPassed && isEpisodeOpen) return true;
    CDebug::LogNotice("[ChapterManager].Chapter.passedBy : '", isPassed, "', episodeUnlocked : '",
                      isEpisodeOpen, "'");
    return false;
}

// ---- Bonus sub-chapters

static bool CanPay(const SubChapter& subChapter, CurrencyType type) {
    double price = subChapter.GetUnlockPrice(type);
    if (!HasPrice("SubChapter", subChapter.ID(), type, price)) return false;
    if (!G::Player().InsufficientCurrency(type, price)) return true;
    CDebug::LogNotice("[ChapterManager].UnlockBonusSubChapter.insufficient(", price, ") : ", true);
    G::Popup()->ShowNotEnoughCurrencyPopup(type);
    return false;
}

bool ChapterManager::UnlockBonusSubChapter(SubChapter* subChapter, CurrencyType type, bool force) {
    if (!subChapter) {
        CDebug::LogError("[ChapterManager].SubChapter NULL !!!");
        return false;
    }
    CDebug::Log("[ChapterManager].UnlockBonusSubChapter(", subChapter->ID(), ", ", type, ", ", force, ")");
    ::Chapter* chapter = GetChapter(subChapter->ChapterID());
    // The parent is looked up before the payment, so a part without a chapter fails at no cost.
    if (!chapter) {
        CDebug::LogError("[ChapterManager].Failed to get Parent of SubChapter '", subChapter->ID(), "' !!!");
        return false;
    }
    // By the save, because travelling in time opens all of them, but only meanwhile.
    if (!force && (subChapter->Save().Unlocked || !CanPay(*subChapter, type))) return false;
    subChapter->Unlock();
    // The chapter was given this part once already, in ChapterManager::AddSubChapter. It gets it
    // again now that the part is unlocked.
    chapter->AddSubChapter(subChapter);
    if (!force) Pay(subChapter->Name(), type, subChapter->GetUnlockPrice(type));
    return true;
}

bool ChapterManager::UnlockBonusSubChapter(SubChapter* subChapter, int priceIndex, bool force) {
    CurrencyType type = subChapter ? subChapter->GetUnlockCurrencyType(priceIndex) : CurrencyType::None;
    CDebug::Log("[ChapterManager].currencyType[", subChapter ? subChapter->ID() : 0, "] : ", type);
    return UnlockBonusSubChapter(subChapter, type, force);
}

// ---- Options of dialogues. Their names are in the players' saves.

std::string ChapterManager::GenerateKeldID(int nodeID) const {
    const SubChapter* part = CurrentSubChapter();
    // Node 7 of sub-chapter 12 gives "sc12keldNodeID7", and without a current sub-chapter
    // "sc0keldNodeID7". Another format would no longer match the names that are already saved.
    return Format("sc{0}keldNodeID{1}", part ? part->ID() : 0, nodeID);
}

std::string ChapterManager::GenerateKeldChoiceID(int nodeID, int choiceNumber) const {
    // Choice 2 of that node becomes "sc12keldNodeID7choiceNumber2".
    return GenerateKeldID(nodeID) + "choiceNumber" + std::to_string(choiceNumber);
}

bool ChapterManager::CheckChoiceHasChoosed(const std::string& keldID, int choiceNumber) const {
    auto option = G::Data().UserData->GetKeldDialogueSave(keldID, choiceNumber);
    bool isChosen = option->Value > 0;
    CDebug::Log("[ChapterManager].Choosen(", keldID, ", ", choiceNumber, ") : ", *option,
                ", Result : ", isChosen);
    return isChosen;
}

bool ChapterManager::ChooseChoice(const ChapterChoice& choice, const std::string& keldID, int num) {
    // Passing the ID selects the template in the header, which returns false for an unknown
    // sub-chapter.
    return ChooseChoice(choice.SubChapterID(), keldID, choice.ChoiceNumber(), choice.Price(),
                        choice.CurrencyType(), num, choice.InventoryID(), choice.InventoryQty());
}

static void TrackChoice(const KeldDialogue& option) {
    TrackingPayload payload = {{"SubChapterId", option.SubChapterID()},
                               {"ChoiceNumber", option.ChoiceNumber()}};
    G::Tracking()->DoTrack("ChoiceTapped", payload);
    // ChoiceTapped has gone out without the value, which is added for the currency events below.
    payload.push_back({"Value", option.Value()});
    if (option.CurrencyType() == CurrencyType::Money) G::Tracking()->DoTrack("CashChoiceTapped", payload);
    if (option.CurrencyType() == CurrencyType::Vivuziv)
        G::Tracking()->DoTrack("VivuzivChoiceTapped", payload);
}

bool ChapterManager::ChooseChoice(SubChapter* subChapter, const std::string& keldID, int choiceNumber,
                                  double unitPrice, CurrencyType currencyType, int num, int inventoryID,
                                  double numOfInventory) {
    // Counts the tap itself, so it is sent even when the choice fails further down.
    G::Tracking()->DoTrack("IconCollectedTapped", {{"IconId", inventoryID}});
    if (!subChapter) {
        CDebug::LogError("[ChapterManager].ChapterManager.ChooseChoice.FAILED : subChapter is NULL!!!");
        return false;
    }
    KeldDialogue& option = subChapter->GetKeldDialogue(keldID, choiceNumber);
    // The price covers the whole number: 2 at 15 each cost 30.
    double price = unitPrice * num;
    // Has to be read before BuyChoice marks the option as bought. For an option bought earlier the
    // balance isn't checked, so a player who has spent everything can still choose it.
    bool isNew = !option.Bought();
    if (isNew && G::Player().InsufficientCurrency(currencyType, price)) {
        CDebug::Log("[ChapterManager].Insufficient currency for this choice!!!\nprice[", currencyType,
                    "] : ", price, ", have : ", G::Player().GetCurrencyValue(currencyType));
        G::Popup()->ShowNotEnoughCurrencyPopup(currencyType);
        return false;
    }
    // Comes before recording and paying, so a refusal by the sub-chapter costs nothing and leaves
    // no history.
    if (!subChapter->ChooseChoice(keldID, choiceNumber, price, currencyType, num, inventoryID,
                                  numOfInventory))
        return false;
    RecordChoice(option);
    if (isNew) BuyChoice(option);
    TrackChoice(option);
    return true;
}

void ChapterManager::RecordChoice(const KeldDialogue& option) {
    // An option without a known icon leaves no history and so has no part in the tallies.
    if (!G::Inventory().GetInventory(option.InventoryID())) return;
    ::Chapter* chapter = GetChapter(option.ChapterID());
    if (!chapter) return CDebug::LogError("[ChapterManager].Chapter is null");
    chapter->AddChoiceHistory(option.InventoryID(), option.SubChapterID(), option.ID(),
                              option.ChoiceNumber());
}

// Later plays get the option for nothing.
void ChapterManager::BuyChoice(KeldDialogue& option) {
    option.Buy();
    // An option without an icon is charged as well, and its payment is tracked under the name
    // "NULL".
    const ::Inventory* icon = G::Inventory().GetInventory(option.InventoryID());
    if (icon) G::Tracking()->DoTrack("IconCollected", {{"IconId", icon->ID()}});
    Pay(icon ? icon->Name() : "NULL", option.CurrencyType(), option.Price());
}
