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

// Reflection, what the program knows about its own types at run time: enough to read, write, copy and print
// any field.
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
#define FIELDS(...)                       \
    friend struct FieldAccess;            \
    template <class Visitor>              \
    void VisitFields(Visitor&& visit) {   \
        visit(#__VA_ARGS__, __VA_ARGS__); \
    }

// References among the fields that content may leave unbound without a word: OPTIONAL(icon, closeButton).
#define OPTIONAL(...) static constexpr const char* OptionalFields = #__VA_ARGS__;

class Asset;
class Variant;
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
        Bool,
        Int,
        Int64,
        Float,
        Double,
        Text,
        Enum,
        Vector2,
        Vector3,
        Color,
        Seconds,
        Record,   // a value with fields
        Pointer,  // std::shared_ptr to a record; may be null
        List,     // std::vector or std::deque of any of these
        Ref,      // Ref to a scene object or component
        Asset,    // std::shared_ptr to an asset
        Other,    // kept in memory only; has a text form when it has a ToString()
    };

    Kind kind = Kind::Other;
    size_t size = 0;                          // of a value, in bytes
    const TypeInfo* element = nullptr;        // List, Pointer
    const EnumInfo* enumeration = nullptr;    // Enum
    const RecordInfo& (*record)() = nullptr;  // Record
    const char* assetType = nullptr;          // Asset: "Sprite", "AudioClip", ...

    void (*copy)(void* to, const void* from) = nullptr;

    // List
    size_t (*count)(const void* list) = nullptr;
    void* (*at)(void* list, size_t index) = nullptr;
    void* (*append)(void* list) = nullptr;  // adds a default element and gives its address
    void (*clear)(void* list) = nullptr;

    // Pointer: the record pointed at, or null; and the same after putting a new one there
    void* (*get)(const void* pointer) = nullptr;
    void* (*make)(void* pointer) = nullptr;
    std::shared_ptr<void> (*makeDefault)() = nullptr;  // what an absent record is written as

    // Ref: puts `target` there when it is of the right class
    bool (*assignRef)(void* field, RefTarget* target) = nullptr;
    RefTarget* (*getRef)(const void* field) = nullptr;

    // Asset: likewise
    bool (*assignAsset)(void* field, const std::shared_ptr<::Asset>& asset) = nullptr;
    std::shared_ptr<::Asset> (*getAsset)(const void* field) = nullptr;

    std::string (*toText)(const void* value) = nullptr;  // Other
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
    static constexpr bool Has = requires(T& record, Probe probe) {
        record.VisitFields(probe);
    };

    // Collects the fields of T; their offsets count from `start`. Gives where T's own begin.
    template <class T>
    static size_t Collect(T& record, const void* start, std::vector<FieldInfo>& into) {
        size_t firstOwn = 0;
        if constexpr (Has<T>) {
            using Owner = typename OwnerOf<decltype(&T::template VisitFields<Probe&>)>::Type;
            if constexpr (requires { typename Owner::Super; }) {
                if constexpr (!std::is_same_v<typename Owner::Super, Owner>)
                    Collect<typename Owner::Super>(record, start, into);
            }
            firstOwn = into.size();
            auto add = [&]<class... Fields>(const char* text, Fields&... fields) {
                static_assert((IsKnown<Fields>() && ...),
                              "this field would be left out of every save: keep numbers as int, int64_t, "
                              "float or double, declare enumerations with ENUM, and give records FIELDS");
                Add(text, {{Offset(start, &fields), &TypeOf<Fields>()}...}, into);
                if constexpr (requires { Owner::OptionalFields; })
                    MarkOptional(SplitNames(Owner::OptionalFields), std::span(into).last(sizeof...(Fields)));
            };
            static_cast<Owner&>(record).VisitFields(add);
        }
        return firstOwn;
    }

private:
    template <class T>
    static constexpr bool IsKnown();

    template <class Method>
    struct OwnerOf;
    template <class Owner, class Param>
    struct OwnerOf<void (Owner::*)(Param)> {
        using Type = Owner;
    };

    struct Member {
        size_t offset;
        const TypeInfo* type;
    };
    static void Add(const char* names, std::initializer_list<Member> members, std::vector<FieldInfo>& into);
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
concept IsList = !std::is_same_v<T, std::string> && requires(T list) {
    typename T::value_type;
    list.emplace_back();
    list[0];
};

template <class T>
constexpr TypeInfo::Kind KindOf() {
    using Kind = TypeInfo::Kind;
    if (std::is_same_v<T, bool>) return Kind::Bool;
    // The size of these two depends on the device.
    constexpr bool isWord = std::is_same_v<T, size_t> || std::is_same_v<T, long>;
    if (std::is_same_v<T, int> || (isWord && sizeof(T) == sizeof(int))) return Kind::Int;
    if (std::is_integral_v<T> && sizeof(T) == 8) return Kind::Int64;
    if (std::is_same_v<T, float>) return Kind::Float;
    if (std::is_same_v<T, double>) return Kind::Double;
    if (std::is_same_v<T, std::string>) return Kind::Text;
    if (std::is_same_v<T, Vector2>) return Kind::Vector2;
    if (std::is_same_v<T, Vector3>) return Kind::Vector3;
    if (std::is_same_v<T, Color>) return Kind::Color;
    if (std::is_same_v<T, Seconds>) return Kind::Seconds;
    if (NamedEnum<T>) return Kind::Enum;
    if (IsRef<T>::value) return Kind::Ref;
    if (IsList<T>) return Kind::List;
    if constexpr (IsSharedPointer<T>::value) {
        using Target = typename T::element_type;
        if (std::is_base_of_v<::Asset, Target>) return Kind::Asset;
        return FieldAccess::Has<Target> ? Kind::Pointer : Kind::Other;
    }
    return FieldAccess::Has<T> ? Kind::Record : Kind::Other;
}

// Variants are the one type that is left out on purpose.
template <class T>
constexpr bool FieldAccess::IsKnown() {
    if constexpr (IsList<T>)
        return IsKnown<typename T::value_type>();
    else
        return KindOf<T>() != TypeInfo::Kind::Other || std::is_same_v<T, Variant>;
}

template <class T>
TypeInfo DescribeType() {
    using Kind = TypeInfo::Kind;
    constexpr Kind kind = KindOf<T>();
    static_assert(kind != Kind::Other || !std::is_arithmetic_v<T>,
                  "keep numbers as int, int64_t, float or double");

    TypeInfo info;
    info.kind = kind;
    info.size = sizeof(T);
    if constexpr (std::is_copy_assignable_v<T>)
        info.copy = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };

    if constexpr (kind == Kind::Enum) {
        static_assert(sizeof(T) == sizeof(int));
        info.enumeration = &EnumOf<T>();
    } else if constexpr (kind == Kind::Ref) {
        using Target = std::remove_pointer_t<decltype(T().Get())>;
        info.assignRef = [](void* field, RefTarget* target) {
            auto* fitting = dynamic_cast<Target*>(target);
            if (target && !fitting) return false;
            *static_cast<T*>(field) = fitting;
            return true;
        };
        info.getRef = [](const void* field) -> RefTarget* { return static_cast<const T*>(field)->Get(); };
    } else if constexpr (kind == Kind::Asset) {
        using Target = typename T::element_type;
        info.assetType = Target::AssetType;
        info.assignAsset = [](void* field, const std::shared_ptr<::Asset>& asset) {
            auto fitting = std::dynamic_pointer_cast<Target>(asset);
            if (asset && !fitting) return false;
            *static_cast<T*>(field) = fitting;
            return true;
        };
        info.getAsset = [](const void* field) -> std::shared_ptr<::Asset> {
            return *static_cast<const T*>(field);
        };
    } else if constexpr (kind == Kind::Pointer) {
        using Target = typename T::element_type;
        info.element = &TypeOf<Target>();
        info.get = [](const void* field) -> void* { return static_cast<const T*>(field)->get(); };
        info.make = [](void* field) -> void* {
            *static_cast<T*>(field) = std::make_shared<Target>();
            return static_cast<T*>(field)->get();
        };
        info.makeDefault = []() -> std::shared_ptr<void> { return std::make_shared<Target>(); };
    } else if constexpr (kind == Kind::List) {
        static_assert(!std::is_same_v<T, std::vector<bool>>, "keep bools in a std::deque<bool>");
        info.element = &TypeOf<typename T::value_type>();
        info.count = [](const void* list) { return static_cast<const T*>(list)->size(); };
        info.at = [](void* list, size_t index) -> void* { return &(*static_cast<T*>(list))[index]; };
        info.append = [](void* list) -> void* { return &static_cast<T*>(list)->emplace_back(); };
        info.clear = [](void* list) { static_cast<T*>(list)->clear(); };
    } else if constexpr (kind == Kind::Record) {
        info.record = &RecordOf<T>;
    } else if constexpr (requires(const T& value) { std::string(value.ToString()); }) {
        info.toText = [](const void* value) -> std::string {
            return static_cast<const T*>(value)->ToString();
        };
    }
    return info;
}

template <class T>
const TypeInfo& TypeOf() {
    static const TypeInfo info = DescribeType<T>();
    return info;
}
