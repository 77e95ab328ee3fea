#pragma once

#include <memory>

#include "core/records/Table.h"

// Finding rows by the members that are their keys, given in pairs: a member, then the value asked for.
//
//     GetOrCreate(ChapterChoices, &ChapterChoiceSave::SubChapterId, 7, &ChapterChoiceSave::ChoiceNumber, 2)

template <class Row>
bool HasKeys(const Row&) {
    return true;
}
template <class Row, class Member, class Key, class... More>
bool HasKeys(const Row& row, Member member, const Key& key, const More&... more) {
    return row.*member == key && HasKeys(row, more...);
}

template <class Row>
void SetKeys(Row&) {}
template <class Row, class Member, class Key, class... More>
void SetKeys(Row& row, Member member, const Key& key, const More&... more) {
    row.*member = key;
    SetKeys(row, more...);
}

// The first row with these keys; when there is none, a new one at the end.
template <class Row, class... Keys>
std::shared_ptr<Row> GetOrCreate(Table<Row>& rows, const Keys&... keys) {
    for (const std::shared_ptr<Row>& row : rows)
        if (HasKeys(*row, keys...)) return row;

    auto created = std::make_shared<Row>();
    SetKeys(*created, keys...);
    rows.push_back(created);
    return created;
}
