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
        checkText = GameUtil::GenCRC32(json);
        whole = Respond(json);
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

Reply Database::Fetch(const FetchGameDBRequest& request) {
    Update();
    if (!db) throw Refusal(Refusal::Damaged, damage);  // whoever starts the game reads it there
    if (request.MetadataOnly) return Respond("{}");
    if (request.Table.empty()) return whole;

    const FieldInfo* table = RecordOf<GameDB>().Find(request.Table);
    if (!table) throw Refusal(Refusal::NotFound, "there is no table " + request.Table);
    std::string rows = WriteJson(*table->type, table->In(db.get()));
    return Respond("{" + WriteJson(request.Table) + ":" + rows + "}");
}

Reply Database::Respond(const std::string& records) const {
    return SuccessReply(FetchGameDBRequest().GetMessageType(),
                        "{\"CRC32C\":" + WriteJson(checkText) + ",\"Records\":" + records + "}");
}
