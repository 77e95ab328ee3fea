#pragma once

#include <functional>
#include <memory>
#include <utility>

#include "core/records/save/UserData.h"
#include "saves/DataManager.h"

// A row of the player's save, for the model that works with it. When another game takes the place of the
// player's own, this is the row of the same key there.
//
//     SaveRow<ChapterSave> save{[id](UserData& data) { return data.GetChapterSave(id); }};
template <class Row>
class SaveRow {
public:
    using Find = std::function<std::shared_ptr<Row>(UserData&)>;
    explicit SaveRow(Find find) : find(std::move(find)) {}

    const std::shared_ptr<Row>& Get() const {
        const std::shared_ptr<UserData>& data = G::Data().UserData;
        if (!row || owner.owner_before(data) || data.owner_before(owner)) {
            row = find(*data);
            owner = data;
        }
        return row;
    }
    Row& operator*() const { return *Get(); }
    Row* operator->() const { return Get().get(); }

private:
    Find find;
    mutable std::shared_ptr<Row> row;
    mutable std::weak_ptr<UserData> owner;
};
