/*
 * Joins a fixed database row with the player's save entry, so progress flags written here go
 * straight into the save object, while names, type and prices come from the row. The constructor
 * also rebuilds the options that the player took earlier, and ChooseChoice later adds to the same
 * list. Neighbours in the play order are raw, non-owning pointers in a doubly linked list that
 * AddNode keeps sorted. Nothing here takes payment: Unlock and ChooseChoice only record the
 * result.
 */
#include "story/model/SubChapter.h"

#include "accounts/TrackingManager.h"
#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/util/TextUtil.h"
#include "economy/player/PlayerManager.h"
#include "economy/rewards/RewardFactory.h"
#include "story/managers/ChapterManager.h"
#include "story/model/UnlockPrices.h"
#include "ui/localization/LocalizationManager.h"

// The save lookup reads row->Id, so row must be declared before save in the class: members are
// initialised in the order of their declaration.
SubChapter::SubChapter(std::shared_ptr<const SubChapterDB> given)
    : row(std::move(given)), save(G::Data().UserData->GetSubChapterSave(row->Id)) {
    Prices = FindRows(G::GameDB().DB->SubChapterUnlockPrices, &SubChapterUnlockPriceDB::SubChapterId, ID());
    // Goes through GetKeldDialogue, so two saved entries with the same ID and choice number end up
    // as one option.
    for (const auto& taken :
         FindRows(G::Data().UserData->KeldDialogues, &KeldDialogueSave::SubChapterId, ID()))
        GetKeldDialogue(taken->Id, taken->ChoiceNumber);
}

std::string SubChapter::Name() const {
    return G::Localization().GetValue(row->Name);
}

SubChapterType SubChapter::Type() const {
    return ParseEnum<SubChapterType>(row->Type);
}

// Travelling in time opens it without touching the save, so the saved flag counts again as soon as
// the travel ends.
bool SubChapter::Unlocked() const {
    return G::Player().TimeTravelActivated() || save->Unlocked;
}

// ---- Playing it

bool SubChapter::Unlock() {
    CDebug::Log("[SubChapter].SubChapter.Unlock : ", *this);
    save->Unlocked = true;
    return true;
}

void SubChapter::Start() {
    save->Started = true;
}

void SubChapter::Complete() {
    // Only shards report this, under a name built from their file: a file "x" gives
    // "funnel__x_completed".
    if (Type() == SubChapterType::Shard)
        G::Tracking()->DoTrackOnce("funnel__" + DialogueFile() + "_completed");
    save->Started = false;
    save->Completed = true;
}

void SubChapter::FetchReward() {
    for (const auto& choice : Choices) choice->FetchReward();
    for (const auto& option : KeldDialogues) option->FetchReward();
}

// Choices and options are reset along with the flags, but the objects stay in their lists, and so
// do the links to the neighbours.
void SubChapter::Reset() {
    CDebug::Log("[SubChapter].Reset Chapter : ", ID());
    save->Started = save->Completed = false;
    if (Type() != SubChapterType::Bonus) save->Unlocked = false;  // those were paid for
    for (const auto& choice : Choices) choice->Reset();
    for (const auto& option : KeldDialogues) option->Reset();
}

// ---- What it costs to unlock a bonus one

CurrencyType SubChapter::GetUnlockCurrencyType(int index) const {
    return CurrencyOfPrice(Prices, index);
}

double SubChapter::GetUnlockPrice(CurrencyType currencyType) const {
    return PriceIn(currencyType, Prices);
}

// Goes by way of the currency: an index past the end becomes None, and with no price row for None
// the result is -1.
double SubChapter::GetUnlockPrice(int currencyTypeIndex) const {
    return GetUnlockPrice(GetUnlockCurrencyType(currencyTypeIndex));
}

// ---- The way through the chapter

// Normal ones come before the bonus ones that they meet, and those of one type in the order of their IDs.
static bool ComesBefore(const SubChapter& first, const SubChapter& second) {
    if (first.Type() != second.Type()) return first.Type() == SubChapterType::Normal;
    return first.ID() < second.ID();
}

// Walks from this node towards the place of the added one, going back or forward one link at a
// time. With normal ones 1, 2 and 4 linked, adding bonus 3 from node 1 passes 1, because 2 is
// below 3, then stops at 2, because 4 is not, and links it between 2 and 4.
void SubChapter::AddNode(SubChapter& added) {
    if (Type() == SubChapterType::Shard || added.Type() == SubChapterType::Shard) return;
    // The search covers the whole list from its head, since linking a node twice would overwrite
    // its neighbours and could close the list into a ring.
    for (SubChapter* linked = GetFirstSubChapter(); linked; linked = linked->Next)
        if (linked == &added) return;

    // Step by step from here, so that a bonus one bought later finds its place among the normal ones.
    SubChapter* at = this;
    while (true) {
        if (ComesBefore(added, *at)) {
            if (!at->Prev || added.ID() >= at->Prev->ID()) return added.InsertAfter(at->Prev, at);
            at = at->Prev;
        } else {
            if (!at->Next || at->Next->ID() >= added.ID()) return added.InsertAfter(at, at->Next);
            at = at->Next;
        }
    }
}

// The two given nodes must be neighbours already, or null at an end of the list. Both directions
// are set together, because Count and GetFirstSubChapter rely on Prev and Next mirroring each
// other.
void SubChapter::InsertAfter(SubChapter* previous, SubChapter* next) {
    Prev = previous;
    Next = next;
    if (previous) previous->Next = this;
    if (next) next->Prev = this;
}

SubChapter* SubChapter::GetFirstSubChapter() {
    SubChapter* first = this;
    while (first->Prev) first = first->Prev;
    return first;
}

int SubChapter::Count() const {
    int count = 1;
    for (const SubChapter* each = Prev; each; each = each->Prev) ++count;
    for (const SubChapter* each = Next; each; each = each->Next) ++count;
    return count;
}

// Marks this node within the whole list: for the second of three it gives "[1]A,<<[2]B>>,[3]C".
std::string SubChapter::GetStringNodes() const {
    const SubChapter* first = this;
    while (first->Prev) first = first->Prev;
    std::string text;
    for (const SubChapter* each = first; each; each = each->Next) {
        std::string node = "[" + ::ToString(each->ID()) + "]" + each->Name();
        text += (text.empty() ? "" : ",") + (each == this ? "<<" + node + ">>" : node);
    }
    return text;
}

// ---- What can be chosen in it

void SubChapter::AddChoice(std::unique_ptr<ChapterChoice> choice) {
    const std::string& id = choice->RewardTemplateID();
    if (!id.empty()) {
        // One template ID can have several rows, and each becomes a reward of its own. This has to
        // happen before the choice is moved into the list, which leaves the pointer empty.
        for (const auto& given : FindRows(G::GameDB().DB->RewardTemplates, &RewardTemplateDB::Id, id)) {
            auto reward = RewardFactory::CreateReward(ParseEnum<RewardType>(given->RewardType), given->Value);
            reward->OneTimeReward = true;
            choice->AddReward(reward);
        }
    }
    Choices.push_back(std::move(choice));
}

ChapterChoice* SubChapter::GetChapterChoice(int choiceNumber) const {
    for (const auto& choice : Choices)
        if (choice->ChoiceNumber() == choiceNumber) return choice.get();
    return nullptr;
}

// The list holds pointers, so a returned reference stays valid when later calls make the vector
// grow.
KeldDialogue& SubChapter::GetKeldDialogue(const std::string& keldID, int choiceNumber) {
    for (const auto& option : KeldDialogues)
        if (option->ID() == keldID && option->ChoiceNumber() == choiceNumber) return *option;
    KeldDialogues.push_back(std::make_unique<KeldDialogue>(keldID, choiceNumber));
    return *KeldDialogues.back();
}

// For a choice with a price, asking is enough to create the option in KeldDialogues if it was not
// there yet.
bool SubChapter::IsFree(const ChapterChoice& choice, const std::string& keldID) {
    return choice.Price() <= 0 || GetKeldDialogue(keldID, choice.ChoiceNumber()).Bought();
}

bool SubChapter::ChooseChoice(const std::string& keldID, int choiceNumber, double price,
                              CurrencyType currencyType, int num, int inventoryID, double numOfInventory) {
    // This check comes before any change, so a repeated call neither raises the count nor
    // overwrites what was recorded the first time.
    if (G::Chapter().CheckChoiceHasChoosed(keldID, choiceNumber)) {
        CDebug::LogError("[SubChapter].Choice ", keldID, ", ", choiceNumber, " already choosen!!!");
        return false;
    }
    // A number without a matching choice is no error: only the count is skipped, and the option is
    // still recorded below.
    if (ChapterChoice* choice = GetChapterChoice(choiceNumber)) choice->Save().Count += num;

    KeldDialogue& option = GetKeldDialogue(keldID, choiceNumber);
    KeldDialogueSave& taken = option.Save();
    taken.Price = price;
    taken.CurrencyType = currencyType;
    taken.Value = num;
    taken.NumOfInventory = numOfInventory;
    option.SetInventoryID(inventoryID);
    taken.ChapterId = ChapterID();
    taken.SubChapterId = ID();
    CDebug::Log("[SubChapter].createKeldDialogue : ", option, " : ", true);
    return true;
}

std::string SubChapter::ToString() const {
    std::string text =
        CDebug::Join("SubChapter ##########\nSubChapterDB : ", *row, "\nSubChapterSave : ", *save,
                     "\nSubChapterUnlockPrices : ", TextUtil::GenerateJSONList(Prices),
                     "\nChoices : ", Choices.size(), "\n================== Choices ========================");
    for (const auto& choice : Choices)
        text += CDebug::Join("\n\nChoice[", choice->ChoiceNumber(), "] : ", *choice);
    return text + "\n==========================================";
}
