#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/ForEach.h"
#include "platform/reflect/Json.h"
#include "platform/reflect/Variant.h"

// Lets content read the state of the game by path: "Player.GetReward(3).Amount".
//
// Only what a type lists can be reached, and nothing that changes it: fields and const methods. In the .cpp:
//
//     READABLE(PlayerModel, Level, GetReward)
#define READABLE(Type, ...)                                    \
    [[maybe_unused]] static const bool isReadable##Type = [] { \
        using Self = Type;                                     \
        auto& list = ReadableType::Add<Self>();                \
        FOR_EACH(READABLE_ENTRY, __VA_ARGS__)                  \
        return true;                                           \
    }();
#define READABLE_ENTRY(name) list.template Add<Self>(#name, &Self::name);

// Follows the path from `start`. None, with an error in the log, when a step is unknown, stands on none or
// gets arguments that it cannot take. Arguments are written as they are: GetReward(Daily, 0.5).
Variant ReadPath(const Variant& start, std::string_view path);

// One step of a path. Throws where ReadPath logs.
Variant ReadValue(const Variant& object, std::string_view name,
                  const std::vector<std::string>& arguments = {});

// ---- How the tables are made

class ReadableType {
public:
    struct Value {
        std::string name;
        size_t parameters;
        std::function<Variant(const void* object, const std::vector<std::string>& arguments)> read;
    };

    template <class T>
    static ReadableType& Add() {
        return AddType([](const Variant& variant) -> const void* { return Find<T>(variant); });
    }

    template <class T, class Field, class Owner>
    requires std::is_object_v<Field>
    void Add(std::string name, Field Owner::*field) {
        values.push_back({std::move(name), 0, [field](const void* object, const std::vector<std::string>&) {
                              return Variant(static_cast<const T*>(object)->*field);
                          }});
    }
    template <class T, class Result, class Owner, class... Params>
    void Add(std::string name, Result (Owner::*method)(Params...) const) {
        values.push_back({std::move(name), sizeof...(Params),
                          [method](const void* object, const std::vector<std::string>& arguments) {
                              return Call<Params...>(*static_cast<const T*>(object), method, arguments,
                                                     std::index_sequence_for<Params...>());
                          }});
    }

    // The object as its own type sees its address; null when it is of another type.
    const void* (*find)(const Variant& object);
    std::vector<Value> values;

private:
    static ReadableType& AddType(const void* (*find)(const Variant&));

    template <class T>
    static const T* Find(const Variant& variant) {
        if constexpr (std::is_base_of_v<RefTarget, T>) {
            return variant.GetRef<T>();
        } else {
            if (auto shared = variant.Get<std::shared_ptr<T>>()) return shared->get();
            return variant.Get<T>();
        }
    }

    template <class... Params, class T, class Method, size_t... Index>
    static Variant Call(const T& object, Method method, const std::vector<std::string>& arguments,
                        std::index_sequence<Index...>) {
        return Variant((object.*method)(Argument<std::remove_cvref_t<Params>>(arguments[Index])...));
    }

    // By the rules for records: a text for a number field, a name for an enumeration.
    template <class T>
    static T Argument(const std::string& text) {
        T value{};
        if constexpr (std::is_same_v<T, bool>)
            ReadJson(text, value);
        else
            ReadJson(Json(text), value);
        return value;
    }
};
