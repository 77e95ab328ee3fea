#pragma once

#include <chrono>
#include <functional>
#include <future>
#include <optional>
#include <string>
#include <vector>

#include "JsonResponse.h"
#include "platform/data/Sqlite.h"
#include "platform/reflect/Json.h"
#include "platform/text/DateTime.h"

// What players saved: the SQLite database players.db, with a JSON text for each thing. Not even a power cut
// loses it.
//
//     auto user = saved.Read<User>("users", userId);
//
// What nobody has saved yet begins with the seed data in `seedFile`: { "users": { "ann": { ... } } }.
class SavedData {
public:
    explicit SavedData(std::string folder, std::string seedFile = "")
        : folder(std::move(folder)), seedFile(std::move(seedFile)) {}

    void Open();  // otherwise the first use does it

    // Gives the response once all that `respond` has written is kept. When it throws, nothing is.
    JsonResponse AllOrNothing(const std::function<JsonResponse()>& respond);

    template <class T>
    T Read(const std::string& kind, const std::string& name) {
        T record;
        return Read(kind, name, TypeOf<T>(), &record) ? record : T();
    }
    template <class T>
    void Write(const std::string& kind, const std::string& name, const T& record) {
        WriteText(kind, name, WriteJson(record));
    }

    // The same for what has no record.
    Json ReadAny(const std::string& kind, const std::string& name);
    void WriteAny(const std::string& kind, const std::string& name, const Json& json) {
        WriteText(kind, name, json.Write());
    }

    // Whether anything was ever saved there, also when it is damaged.
    bool IsKnown(const std::string& kind, const std::string& name);
    void Delete(const std::string& kind, const std::string& name);
    void DeletePlayer(const std::string& userId);  // with all that belongs to the player

    // For searches: SavedData.cpp lists the columns. Each ? takes one of the values.
    using Row = std::vector<std::string>;
    std::vector<Row> Run(const std::string& sql, const std::vector<std::string>& values = {});

    // Copies the database once a day, beside the requests. To be called now and then.
    void Backup();

private:
    using Clock = std::chrono::steady_clock;

    void Connect();
    void Repair(const std::string& damage);
    void Rebuild(const Sqlite& next) const;  // from all that can be read
    static void TakeReadable(const Sqlite& from, const Sqlite& into);
    static std::string NameAside(const std::string& path, const std::string& ending);  // that is still free
    void TakeFormerFiles();
    void TakeFormerFile(const std::string& kind, const std::string& name, const std::string& text,
                        bool isFirstTime);

    std::optional<std::string> Find(const std::string& kind, const std::string& name);
    bool Read(const std::string& kind, const std::string& name, const TypeInfo& type, void* record);
    bool ReadSeed(const std::string& kind, const std::string& name, const TypeInfo& type, void* record) const;
    bool TryToRead(const std::string& kind, const std::string& name, const std::function<void()>& read);
    void WriteText(const std::string& kind, const std::string& name, const std::string& text);

    static const std::string schema;
    static constexpr const char* putAside = "damaged ";  // in front of the kind of what could not be read

    std::string folder, seedFile;
    std::string file = folder + "/players.db", dayBefore = folder + "/day-before.db";
    Sqlite database;                // opened when it is first needed
    Clock::time_point nextAttempt;  // to open or repair it
    bool isRequest = false;         // whose first use of the database begins a transaction
    bool logKnowsDeleted = false;   // a player who is gone

    // The copy is made beside the requests, and of what they write to, whatever became of its name.
    Sqlite forCopy;
    std::future<void> backup;
    DateTime lastBackup;
};
