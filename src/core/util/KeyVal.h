#pragma once

#include "platform/reflect/TypeInfo.h"

// A named value in records: KeyVal<std::string, double>{"played", 3}.
template <class K, class V>
struct KeyVal {
    K Key{};
    V Value{};

    FIELDS(Key, Value)
};
