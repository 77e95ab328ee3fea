#pragma once

#include "core/records/CurrencyType.h"
#include "core/records/Table.h"

// What it costs to unlock a chapter or a sub-chapter: a row for each currency that pays for it.

template <class Row>
CurrencyType CurrencyOfPrice(const Table<Row>& prices, int index) {
    return index >= 0 && index < int(prices.size()) ? prices[size_t(index)]->CurrencyType
                                                    : CurrencyType::None;
}

template <class Row>
double PriceIn(CurrencyType type, const Table<Row>& prices) {
    auto price = FindRow(prices, &Row::CurrencyType, type);
    return price ? price->Price : -1;
}
