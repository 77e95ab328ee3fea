#pragma once

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"

// Also those that the table leaves out: authors can switch each of them on.
inline void SwitchOnAllLessons() {
    for (auto& row : G::GameDB().DB->Tutorials) row->IsEnabled = true;
}
