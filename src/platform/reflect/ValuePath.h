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
        auto& list = ReadableType::Add<Self>(#Type);           \
        FOR_EACH(READABLE_ENTRY, __VA_ARGS__)                  \
        return true;                                           \
    }();
#define READABLE_ENTRY(name) list.template Add<Self>(#name, &Self::name);

// Follows the path from `start`. Null when a step gives null; also, with an error in the log, when one is
// unknown or gets arguments that it cannot take. Arguments are written as they are, GetReward(Daily, 0.5), or
// as a path from `start` of at least two steps. `owner` gets what the last step was read from.
Variant ReadPath(const Variant& start, std::string_view path, Variant* owner = nullptr);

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
    static ReadableType& Add(std::string typeName) {
        return AddType(std::move(typeName),
                       [](const Variant& variant) -> const void* { return Find<T>(variant); });
    }

    template <class T, class Field, class Owner>
    requires std::is_object_v<Field>
    void Add(std::string name, Field Owner::*field) {
        values.push_back({std::move(name), 0, [field](const void* object, const std::vector<std::string>&) {
                              return Result(static_cast<const T*>(object)->*field);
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

    // What a step gives. Objects that cannot be copied, or should not, are passed on as they are.
    template <class T>
    static Variant Result(const T& value) {
        if constexpr (std::is_pointer_v<T> && std::is_class_v<std::remove_pointer_t<T>>) {
            using Target = std::remove_cv_t<std::remove_pointer_t<T>>;
            if constexpr (std::is_base_of_v<RefTarget, Target>)
                return Variant(const_cast<Target*>(value));
            else
                return value ? Variant(Borrowed<Target>{value}) : Variant();
        } else if constexpr (std::is_base_of_v<RefTarget, T> || !std::is_copy_constructible_v<T>) {
            return Result(&value);
        } else {
            return Variant(value);
        }
    }

    std::string name;
    // The object as its own type sees its address; null when it is of another type.
    const void* (*find)(const Variant& object);
    std::vector<Value> values;

private:
    template <class T>
    struct Borrowed {
        const T* object;
    };

    static ReadableType& AddType(std::string name, const void* (*find)(const Variant&));

    template <class T>
    static const T* Find(const Variant& variant) {
        if constexpr (std::is_base_of_v<RefTarget, T>) {
            return variant.GetRef<T>();
        } else {
            if (auto borrowed = variant.Get<Borrowed<T>>()) return borrowed->object;
            if (auto shared = variant.Get<std::shared_ptr<T>>()) return shared->get();
            return variant.Get<T>();
        }
    }

    template <class... Params, class T, class Method, size_t... Index>
    static Variant Call(const T& object, Method method, const std::vector<std::string>& arguments,
                        std::index_sequence<Index...>) {
        return Result((object.*method)(Argument<std::remove_cvref_t<Params>>(arguments[Index])...));
    }

    // By the rules for records: a text for a number field, a name for an enumeration.
    template <class T>
    static T Argument(const std::string& text) {
        T value{};
        if constexpr (std::is_same_v<T, bool>)
            ReadJson(text == "True" ? "true" : text == "False" ? "false" : text, value);
        else
            ReadJson(Json(text), value);
        return value;
    }
};
