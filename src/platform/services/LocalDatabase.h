#pragma once

#include "platform/services/SharedDatabase.h"
#include "platform/services/StateFile.h"

// A database that only this computer sees, and that responds synchronously. content/database.json is its seed
// data.
class LocalDatabase : public SharedDatabase {
public:
    explicit LocalDatabase(const std::string& address);

private:
    void Send(const DatabaseRequest& request,
              std::function<void(const DatabaseResponse&)> onResponse) override;

    StateFile file;
    DatabaseTree tree;
};
