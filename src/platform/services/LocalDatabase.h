#pragma once

#include "platform/services/KeptFile.h"
#include "platform/services/SharedDatabase.h"

// A database that only this computer sees, and that answers at once. It begins with what
// content/database.json holds.
class LocalDatabase : public SharedDatabase {
public:
    explicit LocalDatabase(const std::string& address);

private:
    void Send(const DatabaseRequest& request,
              std::function<void(const DatabaseResponse&)> onResponse) override;

    KeptFile file;
    DatabaseTree tree;
};
