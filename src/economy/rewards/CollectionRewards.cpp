/*
 * Gives tickets, inventory, music albums, active items, time travel and shards by changing the
 * objects and saves that hold them. The first four round their value to an ID and look the thing
 * up; when it is not found they log an error and return 0. Time travel and shards need no ID, and
 * return NotGiven when there is nothing to add to.
 */
#include "economy/rewards/CollectionRewards.h"

#include <cmath>

#include "audio/jukebox/MusicManager.h"
#include "backend/GameDBEngine.h"
#include "characters/InventoryManager.h"
#include "characters/VotingManager.h"
#include "core/records/db/GameDB.h"
#include "hidden_object/meta/ActiveItemManager.h"
#include "platform/text/Rounding.h"
#include "story/managers/ChapterManager.h"

double VotingTicketReward::GetReward(double multiplier) {
    int id = RoundToInt(RewardValueInDouble);
    VotingTicket* ticket = G::Voting().GetVotingTicket(id);
    if (!ticket) {
        CDebug::LogError("[Reward].No ticket found for ID '", id, "'");
        return 0;
    }
    ticket->AddTickets(RoundToInt(multiplier));
    return multiplier;
}

double InventoryReward::GetReward(double multiplier) {
    int id = RoundToInt(RewardValueInDouble);
    Inventory* icon = G::Inventory().GetInventory(id);
    if (!icon) {
        CDebug::LogError("[Reward].No inventory found for ID '", id, "'");
        return 0;
    }
    icon->SetValue(icon->Value() + multiplier);
    return multiplier;
}

double MusicAlbumReward::GetReward(double multiplier) {
    int id = RoundToInt(RewardValueInDouble);
    if (!FindRow(G::GameDB().DB->MusicAlbums, &MusicAlbumDB::Id, id)) {
        CDebug::LogError("[Reward].No music album found for ID '", id, "'");
        return 0;
    }
    MusicAlbum* album = G::Music().GetMusicAlbum(id);  // null until the jukebox is ready
    // Before the jukebox is ready the save is marked directly, so that the album is not lost. An
    // album already bought takes that branch too, which keeps Buy from running again.
    if (album && !album->Bought())
        G::Music().Buy(*album, true);
    else
        G::Data().UserData->GetMusicAlbumSave(id)->Bought = true;
    return multiplier;
}

ActiveItem* ActiveItemReward::Item() const {
    // Looked up at the first call and kept; while none is found, each call looks again.
    if (!item) item = G::ActiveItem().GetActiveItem(RoundToInt(RewardValueInDouble));
    return item;
}

std::string ActiveItemReward::RewardDescLabel() const {
    return Item() ? Item()->Name() : RewardValue;
}

double ActiveItemReward::GetReward(double multiplier) {
    if (!Item()) {
        CDebug::LogError("[Reward].No active item found for ID '", RoundToInt(RewardValueInDouble), "'");
        return 0;
    }
    Item()->Save().NumOfItem = SaturatingAdd(Item()->NumOfItem(), RoundToInt(multiplier));
    return multiplier;
}

double TimeTravelReward::GetReward(double multiplier) {
    ActiveItem* item = G::ActiveItem().TimeTravel.CoreItem();
    if (!item) {
        CDebug::LogError("[Reward].No ActiveItem with TimeTravelEvent found !!!");
        return NotGiven;
    }
    // A value of 60 with a multiplier of 2 adds 120 seconds, yet the result is 1.
    item->AddDuration(RewardValueInDouble * multiplier);
    return 1;
}

double ShardReward::GetReward(double multiplier) {
    Chapter* chapter = G::Chapter().CurrentChapter();
    if (!chapter) {
        CDebug::LogError("[Reward].There is no current chapter for ", Name);
        return NotGiven;
    }
    int& shards = chapter->Save().ShardsAmount;
    // The fraction is dropped after multiplying: 1.5 times 3 is 4.5, which adds 4 shards. The
    // result is still the multiplier, 3.
    shards = SaturatingAdd(shards, std::trunc(RewardValueInDouble * multiplier));
    return multiplier;
}
