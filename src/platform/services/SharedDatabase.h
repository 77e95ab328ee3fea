#pragma once

#include <map>

#include "platform/services/DatabaseMessages.h"
#include "platform/services/FakeService.h"

// A database that several computers share: a server has it. It is polled, so changes that others make
// arrive within some seconds, and without a connection once it is back. Reading and writing fail then.
class SharedDatabase : public DatabaseService, public FakeService {
public:
    explicit SharedDatabase(std::string address) : address(std::move(address)) {}

    void Read(std::string path, Callback<ServiceResult, DatabaseEntry> done) override;
    void Write(std::string path, std::string json, Callback<ServiceResult> done) override;
    void Remove(std::string path, Callback<ServiceResult> done) override;
    ListenerId Listen(std::string path, Callback<DatabaseEntry> changed,
                      Callback<ServiceResult> failed) override;
    ListenerId Listen(DatabaseQuery query, Callback<std::vector<DatabaseEntry>> changed,
                      Callback<ServiceResult> failed) override;
    void StopListening(ListenerId listener) override { listeners.erase(listener); }

private:
    using Entries = std::vector<DatabaseEntry>;
    using Finish = std::function<void(const ServiceResult&, const std::string& json)>;
    struct Listener {
        DatabaseRequest::Watch watch;
        std::function<void(const Entries&)> onChange;
    };

    void Take(std::string method, Variants arguments, DatabaseRequest::Step step, Finish finish);
    ListenerId AddListener(DatabaseRequest::Watch watch, std::function<void(const Entries&)> onChange,
                           const Callback<ServiceResult>& failed);
    void SendRequest();  // with all that is new
    // To whoever has the data. Gives an empty response when there is no connection.
    virtual void Send(const DatabaseRequest& request,
                      std::function<void(const DatabaseResponse&)> onResponse);
    void TakeResponse(const std::vector<Finish>& sent, const DatabaseResponse& response);
    void Notify(const DatabaseResponse::Change& change);

    std::string address;
    std::vector<DatabaseRequest::Step> steps;  // for the next request, and their callbacks
    std::vector<Finish> finishes;
    std::map<ListenerId, Listener> listeners;
    ListenerId lastListener = 0;
    bool isRequestPending = false;  // one at a time, so that they arrive in order
    bool hasMore = false;           // than the latest request took along
    int requests = 0;
};
