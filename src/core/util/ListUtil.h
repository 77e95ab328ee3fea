#pragma once

#include <algorithm>
#include <memory>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <vector>

#include "platform/reflect/Variant.h"
#include "platform/text/Random.h"

// Looking things up in lists, and making lists of others. Part of Util.
class ListUtil {
public:
    // The element, or an empty one when there is none at this place.
    template <class T>
    static T SafeGet(const std::vector<T>& list, int index) {
        return index >= 0 && index < int(list.size()) ? list[size_t(index)] : T();
    }
    template <class Map>
    static typename Map::mapped_type SafeGet(const Map& map, const typename Map::key_type& key) {
        auto found = map.find(key);
        return found == map.end() ? typename Map::mapped_type() : found->second;
    }

    // For the models that their manager owns; null when none has this ID.
    template <class List, class Id>
    static auto FindByID(const List& list, const Id& id) -> decltype(&*list[0]) {
        for (const auto& entry : list)
            if (entry->ID() == id) return entry.get();
        return nullptr;
    }
    // The one that lies `step` places after that with this ID; null when either does not exist.
    template <class List>
    static auto FindNeighbour(const List& list, int id, int step) -> decltype(&*list[0]) {
        for (size_t i = 0; i < list.size(); ++i)
            if (list[i]->ID() == id)
                return i + size_t(step) < list.size() ? &*list[i + size_t(step)] : nullptr;
        return nullptr;
    }
    // Those whose property has this value: FindAll(episodes, &Episode::StoryID, 1).
    template <class T, class Value>
    static std::vector<T*> FindAll(const std::vector<std::unique_ptr<T>>& list, Value (T::*property)() const,
                                   std::type_identity_t<Value> value) {
        std::vector<T*> found;
        for (const auto& entry : list)
            if ((entry.get()->*property)() == value) found.push_back(entry.get());
        return found;
    }

    template <class T>
    static T PickRandom(const std::vector<T>& list) {  // throws when the list is empty
        return list.at(size_t(Random::Shared().Range(0, int(list.size()))));
    }

    // The first one with the greatest value of all. These two throw when the list is empty.
    template <class T, class ToInt>
    static T ListFindMaxFromIntValue(const std::vector<T>& list, ToInt toInt) {
        auto isLess = [&](const T& a, const T& b) { return toInt(a) < toInt(b); };
        auto greatest = std::max_element(list.begin(), list.end(), isLess);
        if (greatest == list.end()) throw std::runtime_error("Empty list");
        return *greatest;
    }
    template <class T, class ToInt>
    static int ListFindMaxIntValue(const std::vector<T>& list, ToInt toInt) {
        return toInt(ListFindMaxFromIntValue(list, toInt));
    }

    // Takes what is null or empty out of the list itself, and returns each of the others once. Numbers and
    // enumerations are never null.
    template <class T>
    static std::vector<T> CleanList(std::vector<T>& list) {
        if constexpr (!std::is_arithmetic_v<T> && !std::is_enum_v<T>) std::erase(list, T());
        std::vector<T> distinct;
        for (const T& entry : list)
            if (std::find(distinct.begin(), distinct.end(), entry) == distinct.end())
                distinct.push_back(entry);
        return distinct;
    }

    template <class T>
    static std::vector<T> CreateArray(const T& value, int count) {
        return std::vector<T>(size_t(std::max(count, 0)), value);
    }
    template <class T, class Map>
    static auto ToArray(const std::vector<T>& list, Map map) {
        std::vector<std::decay_t<decltype(map(list[0]))>> mapped;
        for (const T& entry : list) mapped.push_back(map(entry));
        return mapped;
    }
    template <class T>
    static std::vector<std::string> ToStringArray(const std::vector<T>& list) {  // the names of enumerations
        return ToArray(list, [](const T& entry) { return ToString(entry); });
    }
};
