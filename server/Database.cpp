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
            checkText = GameUtil::GenCRC32(json);
            whole = Respond(json);
        });
    }
    if (!db) throw std::runtime_error("the tables are damaged");
    return *db;
}

Reply Database::Fetch(const FetchGameDBRequest& request) {
    Get();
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
