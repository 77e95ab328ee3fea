#include "Database.h"

#include "Changes.h"
#include "Refusal.h"
#include "backend/records/ContentRequests.h"
#include "core/records/db/GameTables.h"
#include "core/util/GameUtil.h"
#include "platform/base/Log.h"

void Database::Update() {
    std::string now = Changes::LookAt(tables);
    if (now == seen) return;
    seen = now;
    try {
        db = ReadGameTables(tables);
        std::string json = WriteJson(*db);
        whole =
            SuccessReply(FetchGameDBRequest().GetMessageType(),
                         "{\"CRC32C\":" + WriteJson(GameUtil::GenCRC32(json)) + ",\"Records\":" + json + "}");
    } catch (const std::exception&) {
        Log::CurrentException("reading the tables");
    }
}

const GameDB& Database::Get() {
    Update();
    if (!db) throw Refusal(APIResult::Damaged, "the tables are damaged");
    return *db;
}

Reply Database::Fetch() {
    Get();
    return whole;
}
