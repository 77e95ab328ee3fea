/*
 * Hashes the folder of tables at each Get or Fetch and reads it again only when the hash has
 * changed. Tables that cannot be read leave the former ones in force; with none in memory yet, the
 * copy in lastGood steps in.
 */
#include "Database.h"

#include "ApiError.h"
#include "Changes.h"
#include "backend/records/ContentRequests.h"
#include "core/records/db/GameTables.h"
#include "core/util/GameUtil.h"
#include "platform/base/Log.h"
#include "platform/data/Files.h"

void Database::Update() {
    std::string latest = Changes::HashOf(tables);
    if (latest == hash) return;
    // Set before the reading, so that damaged tables are tried once and not at every call until
    // they change.
    hash = latest;
    if (TryRun("reading the tables", [&] { Take(ReadGameTables(tables)); })) return;
    std::optional<std::string> json = db ? std::nullopt : Files::Read(lastGood);
    if (json) TryRun(lastGood, [&] { Take(std::make_shared<GameDB>(ReadJson<GameDB>(*json))); });
    if (db) Log::Warning("until that is mended, players get all tables as they were");
}

void Database::Take(std::shared_ptr<GameDB> latest) {
    std::string json = WriteJson(*latest);
    response =
        SuccessResponse(FetchGameDBRequest().GetMessageType(),
                        "{\"CRC32C\":" + WriteJson(GameUtil::GenCRC32(json)) + ",\"Records\":" + json + "}");
    db = std::move(latest);
    // Comes last: if the file cannot be written, the new tables and their response are in place
    // already.
    TryRun("keeping the tables", [&] { Files::Write(lastGood, json); });
}

const GameDB& Database::Get() {
    Update();
    if (!db) throw ApiError(APIResult::Damaged, "the tables are damaged");
    return *db;
}

JsonResponse Database::Fetch() {
    Get();
    return response;
}
