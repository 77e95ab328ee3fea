#pragma once

#include <string>

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"

// Also those that the tables leave out, for tests of how they follow each other. `name` may be how several
// begin.
inline void SwitchOnTutorials(const std::string& name) {
    for (const auto& row : G::GameDB().DB->Tutorials)
        if (row->Name.starts_with(name)) row->IsEnabled = true;
}
