#include "Database.h"

#include "ApiError.h"
#include "Changes.h"
#include "backend/records/ContentRequests.h"
#include "core/records/db/GameTables.h"
#include "core/util/GameUtil.h"
#include "platform/base/Log.h"

void Database::Update() {
    std::string latest = Changes::HashOf(tables);
    if (latest == hash) return;
    hash = latest;
    try {
        db = ReadGameTables(tables);
        std::string json = WriteJson(*db);
        response = SuccessResponse(
            FetchGameDBRequest().GetMessageType(),
            "{\"CRC32C\":" + WriteJson(GameUtil::GenCRC32(json)) + ",\"Records\":" + json + "}");
    } catch (const std::exception&) {
        Log::CurrentException("reading the tables");
    }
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
