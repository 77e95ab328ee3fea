#include "Database.h"

#include "Changes.h"
#include "Refusal.h"
#include "backend/GameTables.h"
#include "backend/records/ContentRequests.h"
#include "core/util/GameUtil.h"
#include "platform/base/Log.h"

const GameDB& Database::Get() {
    std::string now = Changes::LookAt(tables);
    if (now != seen) {
        seen = now;
        Guarded("reading the tables", [&] {
            db = ReadGameTables(tables);
            std::string json = WriteJson(*db);
            head = "{\"CRC32C\":" + WriteJson(GameUtil::GenCRC32(json));
            whole = head + ",\"Records\":" + json + "}";
        });
    }
    if (!db) throw std::runtime_error("the tables are damaged");
    return *db;
}

std::string Database::Fetch(const FetchGameDBRequest& request) {
    Get();
    if (request.MetadataOnly) return head + "}";
    if (request.Table.empty()) return whole;

    const FieldInfo* table = RecordOf<GameDB>().Find(request.Table);
    if (!table) throw Refusal(Refusal::NotFound, "there is no table " + request.Table);
    return head + ",\"Records\":{" + WriteJson(request.Table) + ":" +
           WriteJson(*table->type, table->In(db.get())) + "}}";
}
