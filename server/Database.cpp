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
    } catch (const std::exception& error) {
        Log::CurrentException("reading the tables");
        damage = error.what();
    }
}

const GameDB& Database::Get() {
    Update();
    if (!db) throw std::runtime_error("the tables are damaged");
    return *db;
}

Reply Database::Fetch() {
    Update();
    if (!db) throw Refusal(Refusal::Damaged, damage);  // whoever starts the game reads it there
    return whole;
}
