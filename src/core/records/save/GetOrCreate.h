#pragma once

#include "core/records/Table.h"

template <class Row>
void SetKeys(Row&) {}
template <class Row, class Member, class Key, class... More>
void SetKeys(Row& row, Member member, const Key& key, const More&... more) {
    row.*member = key;
    SetKeys(row, more...);
}

// The first row with these values, as FindRow finds it; when there is none, a new one at the end.
template <class Row, class... Keys>
std::shared_ptr<Row> GetOrCreate(Table<Row>& rows, const Keys&... keys) {
    if (std::shared_ptr<Row> found = FindRow(rows, keys...)) return found;

    auto created = std::make_shared<Row>();
    SetKeys(*created, keys...);
    rows.push_back(created);
    return created;
}
