#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/ForEach.h"
#include "platform/reflect/Method.h"
#include "platform/reflect/TypeInfo.h"

// Reflection of classes: content, log lines and calls by name know them by their name.
//
//     // UIMenu.h
//     class UIMenu : public Component {
//     public:
//         CLASS(UIMenu, Component)
//         FIELDS(imageBackground, listUIPanel)  // what content may set
//         METHODS(OnCloseButton)                // what content may call
//         ...
//     // UIMenu.cpp
//     REGISTER_CLASS(UIMenu)
#define CLASS(Name, Base)                        \
    using Self = Name;                           \
    using Super = Base;                          \
    static const ClassInfo& StaticClass();       \
    const ClassInfo& GetClass() const override { \
        return StaticClass();                    \
    }

#define REGISTER_CLASS(Name)                                        \
    const ClassInfo& Name::StaticClass() {                          \
        static const ClassInfo info = ClassInfo::Make<Name>(#Name); \
        return info;                                                \
    }                                                               \
    [[maybe_unused]] static const bool isRegistered##Name = ClassInfo::Register(Name::StaticClass());

// Methods without overloads. For overloaded ones write DescribeMethods yourself:
//
//     static void DescribeMethods(MethodList& list) {
//         list.Add("Show", &UIPopupShop::Show);                    // only one of this name
//         list.Add("Play", With<>(&VFX::Play));                    // the overload without parameters
//         list.Add("Play", With<std::string>(&VFX::Play), "clip"); // the overload that takes a text
//     }
#define METHODS(...)                                \
    static void DescribeMethods(MethodList& list) { \
        FOR_EACH(METHOD_ENTRY, __VA_ARGS__)         \
    }
#define METHOD_ENTRY(name) list.Add(#name, &Self::name);

class Reflected;

class ClassInfo {
public:
    std::string name;
    const ClassInfo* parent = nullptr;
    Reflected* (*create)() = nullptr;             // null for abstract classes
    const RecordInfo& (*record)() = nullptr;      // fields, the parents' first; offsets count from `start`
    void* (*start)(Reflected* object) = nullptr;  // the object as its own class sees its address
    MethodList methods;                           // this class's own

    bool IsA(const ClassInfo& other) const;
    // The class itself and its parents in this order.
    std::vector<const ClassInfo*> InheritanceChain() const;

    // Compares like a value: the same class is the same object.
    bool operator==(const ClassInfo& other) const { return this == &other; }

    static const ClassInfo* Find(std::string_view name);
    static bool Register(const ClassInfo& info);  // ends the program when the name is taken

    template <class T>
    static ClassInfo Make(const char* name);
};

// Something whose class can be asked at run time.
class Reflected : public RefTarget {
public:
    virtual const ClassInfo& GetClass() const = 0;
    const std::string& ClassName() const { return GetClass().name; }

    std::string ToString() const override { return ClassName(); }
    // The text of any value. Within a class the object's own ToString() hides the free function.
    template <class T>
    static std::string ToString(const T& value) {
        return ::ToString(value);
    }
};

// ---- How the descriptions are made

template <class T>
ClassInfo ClassInfo::Make(const char* name) {
    static_assert(std::is_same_v<typename T::Self, T>, "the CLASS line names another class");
    ClassInfo info;
    info.name = name;
    if constexpr (!std::is_same_v<typename T::Super, Reflected>) info.parent = &T::Super::StaticClass();
    if constexpr (!std::is_abstract_v<T> && std::is_default_constructible_v<T>) {
        info.create = []() -> Reflected* { return new T(); };
        info.record = &RecordOf<T>;
        info.start = [](Reflected* object) -> void* { return static_cast<T*>(object); };
    }
    if constexpr (requires(MethodList & list) { T::DescribeMethods(list); }) {
        // An inherited DescribeMethods belongs to the parent, where it is already listed.
        bool inherited = false;
        if constexpr (requires(MethodList & l) { T::Super::DescribeMethods(l); })
            inherited = &T::DescribeMethods == &T::Super::DescribeMethods;
        if (!inherited) T::DescribeMethods(info.methods);
    }
    return info;
}
