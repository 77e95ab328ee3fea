#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "platform/base/Callback.h"
#include "platform/base/Color.h"
#include "platform/base/Seconds.h"
#include "platform/base/Vector.h"
#include "platform/reflect/Enum.h"

// What the program knows about its own types at run time: enough to read, write, copy and print any field.
//
// A record names its fields once, in order, and that line serves JSON, text forms and access by name:
//
//     struct RewardDB {
//         int Id = 0;
//         std::string Name;
//         FIELDS(Id, Name)
//     };
//     struct SpecialRewardDB : RewardDB {
//         using Super = RewardDB;  // the base's fields come first
//         int Bonus = 0;
//         FIELDS(Bonus)
//     };
//
// Fields that are left out of the line live in memory only.
#define FIELDS(...)                        \
    friend struct FieldAccess;             \
    template <class Visitor>               \
    void VisitFields(Visitor&& visit) {    \
        visit(#__VA_ARGS__, __VA_ARGS__);  \
    }

// References among the fields that content may leave unbound without a word: OPTIONAL(icon, closeButton).
#define OPTIONAL(...) static constexpr const char* OptionalFields = #__VA_ARGS__;

class Asset;
struct TypeInfo;

struct FieldInfo {
    std::string name;
    size_t offset = 0;
    const TypeInfo* type = nullptr;
    bool optional = false;

    void* In(void* record) const { return static_cast<char*>(record) + offset; }
    const void* In(const void* record) const { return static_cast<const char*>(record) + offset; }
};

struct RecordInfo {
    std::vector<FieldInfo> fields;  // the base record's first
    size_t firstOwn = 0;            // where those of the record itself begin

    const FieldInfo* Find(std::string_view name) const;
};

struct TypeInfo {
    enum class Kind {
        Bool, Int, Int64, Float, Double, Text, Enum,
        Vector2, Vector3, Color, Seconds,
        Record,   // a value with fields
        Pointer,  // std::shared_ptr to a record; may be none
        List,     // std::vector or std::deque of any of these
        Ref,      // Ref to a scene object or component
        Asset,    // std::shared_ptr to an asset
        Other,    // kept in memory only
    };

    Kind kind = Kind::Other;
    const TypeInfo* element = nullptr;           // List, Pointer
    const EnumInfo* enumeration = nullptr;       // Enum
    const RecordInfo& (*record)() = nullptr;     // Record
    const char* assetType = nullptr;             // Asset: "Sprite", "AudioClip", ...

    void (*copy)(void* to, const void* from) = nullptr;

    // List
    size_t (*count)(const void* list) = nullptr;
    void* (*at)(void* list, size_t index) = nullptr;
    void* (*append)(void* list) = nullptr;       // adds a default element and gives its place
    void (*clear)(void* list) = nullptr;

    // Pointer: the record pointed at, or none; and the same after putting a new one there
    void* (*get)(const void* pointer) = nullptr;
    void* (*make)(void* pointer) = nullptr;
    std::shared_ptr<void> (*makeDefault)() = nullptr;  // a record of its own, to show what an absent one would hold

    // Ref: puts `target` there when it is of the right class
    bool (*assignRef)(void* field, RefTarget* target) = nullptr;
    RefTarget* (*getRef)(const void* field) = nullptr;

    // Asset: likewise
    bool (*assignAsset)(void* field, const std::shared_ptr<::Asset>& asset) = nullptr;
    std::shared_ptr<::Asset> (*getAsset)(const void* field) = nullptr;
};

// The description of T, the same object on every call.
template <class T>
const TypeInfo& TypeOf();
template <class T>
const RecordInfo& RecordOf();

// Splits "a, b , c" into its names.
std::vector<std::string> SplitNames(std::string_view names);

// ---- How the descriptions are made

struct FieldAccess {
    struct Probe {
        template <class... Fields>
        void operator()(const char*, Fields&...) {}
    };

    template <class T>
    static constexpr bool Has = requires(T& record, Probe probe) { record.VisitFields(probe); };

    // Collects the fields of T from `record`, whose address the offsets count from. Gives where T's own begin.
    template <class T>
    static size_t Collect(T& record, const void* start, std::vector<FieldInfo>& into) {
        size_t firstOwn = 0;
        if constexpr (Has<T>) {
            using Owner = typename OwnerOf<decltype(&T::template VisitFields<Probe&>)>::Type;
            if constexpr (requires { typename Owner::Super; }) {
                if constexpr (!std::is_same_v<typename Owner::Super, Owner> && !std::is_void_v<typename Owner::Super>)
                    Collect<typename Owner::Super>(record, start, into);
            }
            firstOwn = into.size();
            auto add = [&]<class... Fields>(const char* text, Fields&... fields) {
                static_assert((IsKnownNumber<Fields> && ...), "keep numbers as int, int64_t, float or double");
                static_assert(((!std::is_enum_v<Fields> || NamedEnum<Fields>) && ...), "declare it with ENUM");
                Add(text, {{Offset(start, &fields), &TypeOf<Fields>()}...}, into);
                if constexpr (requires { Owner::OptionalFields; })
                    MarkOptional(SplitNames(Owner::OptionalFields), std::span(into).last(sizeof...(Fields)));
            };
            static_cast<Owner&>(record).VisitFields(add);
        }
        return firstOwn;
    }

private:
    // Others would be left out of every save without a word.
    template <class T>
    static constexpr bool IsKnownNumber = !std::is_arithmetic_v<T> || std::is_same_v<T, bool> ||
                                          std::is_same_v<T, int> || std::is_same_v<T, int64_t> ||
                                          std::is_same_v<T, float> || std::is_same_v<T, double>;

    template <class Member>
    struct OwnerOf;
    template <class Owner, class Param>
    struct OwnerOf<void (Owner::*)(Param)> {
        using Type = Owner;
    };

    struct Place {
        size_t offset;
        const TypeInfo* type;
    };
    static void Add(const char* names, std::initializer_list<Place> places, std::vector<FieldInfo>& into);
    static void MarkOptional(const std::vector<std::string>& names, std::span<FieldInfo> fields);
    static size_t Offset(const void* start, const void* field) {
        return size_t(static_cast<const char*>(field) - static_cast<const char*>(start));
    }
};

template <class T>
const RecordInfo& RecordOf() {
    static const RecordInfo info = [] {
        RecordInfo made;
        auto sample = std::make_unique<T>();
        made.firstOwn = FieldAccess::Collect<T>(*sample, sample.get(), made.fields);
        return made;
    }();
    return info;
}

template <class T>
struct IsSharedPointer : std::false_type {};
template <class T>
struct IsSharedPointer<std::shared_ptr<T>> : std::true_type {};
template <class T>
struct IsRef : std::false_type {};
template <class T>
struct IsRef<Ref<T>> : std::true_type {};
template <class T>
concept IsList = requires(T list) {
    typename T::value_type;
    list.emplace_back();
    list[0];
} && !std::is_same_v<T, std::string>;

template <class T>
TypeInfo DescribeType() {
    using Kind = TypeInfo::Kind;
    TypeInfo info;
    if constexpr (std::is_copy_assignable_v<T>)
        info.copy = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };

    if constexpr (std::is_same_v<T, bool>) info.kind = Kind::Bool;
    else if constexpr (std::is_same_v<T, int>) info.kind = Kind::Int;
    else if constexpr (std::is_integral_v<T> && sizeof(T) == 8) info.kind = Kind::Int64;
    else if constexpr (std::is_same_v<T, float>) info.kind = Kind::Float;
    else if constexpr (std::is_same_v<T, double>) info.kind = Kind::Double;
    else if constexpr (std::is_same_v<T, std::string>) info.kind = Kind::Text;
    else if constexpr (std::is_same_v<T, Vector2>) info.kind = Kind::Vector2;
    else if constexpr (std::is_same_v<T, Vector3>) info.kind = Kind::Vector3;
    else if constexpr (std::is_same_v<T, Color>) info.kind = Kind::Color;
    else if constexpr (std::is_same_v<T, Seconds>) info.kind = Kind::Seconds;
    else if constexpr (NamedEnum<T>) {
        static_assert(sizeof(T) == sizeof(int));
        info.kind = Kind::Enum;
        info.enumeration = &EnumOf<T>();
    } else if constexpr (IsRef<T>::value) {
        using Target = std::remove_pointer_t<decltype(T().Get())>;
        info.kind = Kind::Ref;
        info.assignRef = [](void* field, RefTarget* target) {
            auto* fitting = dynamic_cast<Target*>(target);
            if (target && !fitting) return false;
            *static_cast<T*>(field) = fitting;
            return true;
        };
        info.getRef = [](const void* field) -> RefTarget* { return static_cast<const T*>(field)->Get(); };
    } else if constexpr (IsSharedPointer<T>::value) {
        using Target = typename T::element_type;
        if constexpr (std::is_base_of_v<::Asset, Target>) {
            info.kind = Kind::Asset;
            info.assetType = Target::AssetType;
            info.assignAsset = [](void* field, const std::shared_ptr<::Asset>& asset) {
                auto fitting = std::dynamic_pointer_cast<Target>(asset);
                if (asset && !fitting) return false;
                *static_cast<T*>(field) = fitting;
                return true;
            };
            info.getAsset = [](const void* field) -> std::shared_ptr<::Asset> { return *static_cast<const T*>(field); };
        } else if constexpr (FieldAccess::Has<Target>) {
            info.kind = Kind::Pointer;
            info.element = &TypeOf<Target>();
            info.get = [](const void* field) -> void* { return static_cast<const T*>(field)->get(); };
            info.make = [](void* field) -> void* {
                *static_cast<T*>(field) = std::make_shared<Target>();
                return static_cast<T*>(field)->get();
            };
            info.makeDefault = []() -> std::shared_ptr<void> { return std::make_shared<Target>(); };
        }
    } else if constexpr (IsList<T>) {
        static_assert(!std::is_same_v<T, std::vector<bool>>, "keep bools in a std::deque<bool>");
        info.kind = Kind::List;
        info.element = &TypeOf<typename T::value_type>();
        info.count = [](const void* list) { return static_cast<const T*>(list)->size(); };
        info.at = [](void* list, size_t index) -> void* { return &(*static_cast<T*>(list))[index]; };
        info.append = [](void* list) -> void* { return &static_cast<T*>(list)->emplace_back(); };
        info.clear = [](void* list) { static_cast<T*>(list)->clear(); };
    } else if constexpr (FieldAccess::Has<T>) {
        info.kind = Kind::Record;
        info.record = &RecordOf<T>;
    }
    return info;
}

template <class T>
const TypeInfo& TypeOf() {
    static const TypeInfo info = DescribeType<T>();
    return info;
}
