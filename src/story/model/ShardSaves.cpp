/*
 * Finds a shard's save by its file name through the shard's database row, or null without such a
 * row.
 */
#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"

std::shared_ptr<ShardSave> UserData::GetShardSaveByFilename(const std::string& fileName) {
    auto shard = FindRow(G::GameDB().DB->Shards, &ShardDB::FileName, fileName);
    return shard ? GetShardSave(shard->Id) : nullptr;
}
