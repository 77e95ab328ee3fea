#pragma once

#include <map>

#include "platform/services/DatabaseTree.h"
#include "platform/services/KeptFile.h"
#include "platform/services/StandIn.h"

// A database that only this computer sees. It begins with what content/database.json holds.
class LocalDatabase : public DatabaseService, public StandIn {
public:
    explicit LocalDatabase(const std::string& address);
    int64_t serverTimeOffset = 0;  // milliseconds

    void Read(std::string path, Callback<ServiceResult, DatabaseEntry> done) override;
    void Write(std::string path, std::string json, Callback<ServiceResult> done) override;
    void Remove(std::string path, Callback<ServiceResult> done) override;
    ListenerId Listen(std::string path, Callback<DatabaseEntry> changed,
                      Callback<ServiceResult> failed) override;
    ListenerId Listen(DatabaseQuery query, Callback<std::vector<DatabaseEntry>> changed,
                      Callback<ServiceResult> failed) override;
    void StopListening(ListenerId listener) override;

private:
    struct Listener {
        std::function<std::string()> look;  // the present value as text, to see whether it changed
        std::function<void()> tell;
        std::optional<std::string> told;
    };

    DatabaseEntry Get(const std::string& path) const;
    void Put(const std::string& path, const Json& json);
    ListenerId AddListener(const std::string& path, const Listener& listener,
                           const Callback<ServiceResult>& failed);
    void TellIfChanged(ListenerId id);

    KeptFile file;
    DatabaseTree tree;
    std::map<ListenerId, Listener> listeners;
    ListenerId lastListener = 0;
};
