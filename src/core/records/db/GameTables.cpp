/*
 * Builds a GameDB by walking its described fields, so a new table needs no code here. Each file is
 * parsed, checked for unknown members and only then read into its field.
 */
#include "core/records/db/GameTables.h"

#include "core/records/db/GameDB.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/reflect/Json.h"

namespace {

void RefuseUnknownMembers(const Json& json, const TypeInfo& type) {
    if (type.element && json.AsList())
        for (const Json& element : *json.AsList()) RefuseUnknownMembers(element, *type.element);
    // Tables are lists of shared pointers, so the check has to pass through the pointer to reach
    // the row.
    if (type.kind == TypeInfo::Kind::Pointer) return RefuseUnknownMembers(json, *type.element);
    if (type.kind != TypeInfo::Kind::Record || !json.AsObject()) return;

    for (const auto& [name, member] : *json.AsObject()) {
        const FieldInfo* field = type.record().Find(name);
        // Fail has to throw, as the next line dereferences field.
        if (!field) member.Fail("there is no '" + name + "' in this table");
        RefuseUnknownMembers(member, *field->type);
    }
}

void ReadTable(const std::string& text, const TypeInfo& type, void* table) {
    Json json = Json::ParseContent(text);
    // Done before ReadJson, so a misspelled member stops the load instead of leaving a default
    // unnoticed.
    RefuseUnknownMembers(json, type);
    ReadJson(json, type, table);
}

}  // namespace

std::shared_ptr<GameDB> ReadGameTables(const std::string& folder) {
    auto db = std::make_shared<GameDB>();
    for (const FieldInfo& table : RecordOf<GameDB>().fields) {
        std::string file = folder + "/" + table.name + ".json";
        std::optional<std::string> text = Files::Read(file);
        if (!text) throw std::runtime_error(file + " is missing; a table without rows is []");
        ReadingFile(file, [&] { ReadTable(*text, *table.type, table.In(db.get())); });
    }
    return db;
}

std::shared_ptr<GameDB> ReadGameTables() {
    return ReadGameTables(Folders::Content() + "/tables");
}
