#include "Database.h"

#include "ApiError.h"
#include "Changes.h"
#include "backend/records/ContentRequests.h"
#include "core/records/db/GameTables.h"
#include "core/util/GameUtil.h"
#include "platform/base/Log.h"

void Database::Update() {
    std::string now = Changes::HashOf(tables);
    if (now == seen) return;
    seen = now;
    try {
        db = ReadGameTables(tables);
        std::string json = WriteJson(*db);
        whole = SuccessResponse(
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
    return whole;
}
