#pragma once

#include <memory>
#include <vector>

// The rows of the game's database and of a player's save. They are shared: whoever remembers one keeps it,
// and adding others does not move it.
template <class Row>
using Table = std::vector<std::shared_ptr<Row>>;

// Finding rows by some of their members, given in pairs: a member, then the value asked for.
//
//     FindRow(db.SubChapters, &SubChapterDB::ChapterId, 1010101, &SubChapterDB::Type, "Bonus")

template <class Row>
bool HasKeys(const Row&) {
    return true;
}
template <class Row, class Member, class Key, class... More>
bool HasKeys(const Row& row, Member member, const Key& key, const More&... more) {
    return row.*member == key && HasKeys(row, more...);
}

// The first row with these values, or null.
template <class Row, class... Keys>
std::shared_ptr<Row> FindRow(const Table<Row>& rows, const Keys&... keys) {
    for (const std::shared_ptr<Row>& row : rows)
        if (HasKeys(*row, keys...)) return row;
    return nullptr;
}

// All rows with these values, in their order.
template <class Row, class... Keys>
Table<Row> FindRows(const Table<Row>& rows, const Keys&... keys) {
    Table<Row> found;
    for (const std::shared_ptr<Row>& row : rows)
        if (HasKeys(*row, keys...)) found.push_back(row);
    return found;
}
