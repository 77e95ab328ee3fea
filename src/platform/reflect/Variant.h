#pragma once

#include <memory>
#include <optional>
#include <string>
#include <typeinfo>
#include <vector>

#include "platform/reflect/TypeInfo.h"

class Variant;
template <class T>
concept IsVariantValue = !std::is_same_v<T, Variant> && !std::is_pointer_v<T> && !IsRef<T>::value &&
                         std::is_copy_constructible_v<T>;

// One argument of an event, a popup or a call by name: null, a number, a text, an enumeration value, a
// record, a scene object, a callback, a list, or any other copyable value.
class Variant {
public:
    Variant() = default;
    Variant(std::nullptr_t) {}
    Variant(const char* text) : Variant(std::string(text)) {}
    Variant(std::string_view text) : Variant(std::string(text)) {}

    // Scene objects and components are kept as a Ref, whichever way they are given.
    template <PointsTo<RefTarget> T>
    Variant(T* object) : Variant(object ? Variant(Ref<RefTarget>(object), 0) : Variant()) {}
    template <class T>
    Variant(const Ref<T>& object) : Variant(object.Get()) {}

    template <class T>
    requires IsVariantValue<std::remove_cvref_t<T>>
    explicit(false) Variant(T&& given) : Variant(Kept(std::forward<T>(given)), 0) {}

    bool IsNull() const;  // also a scene object that has been destroyed

    // The value when it is exactly a T, else null. Ask for scene things as Ref<T> with GetRef.
    template <class T>
    const T* Get() const {
        return data && *cppType == typeid(T) ? static_cast<const T*>(data.get()) : nullptr;
    }
    template <class T>
    T GetOr(T otherwise) const {
        const T* found = Get<T>();
        return found ? *found : otherwise;
    }
    template <class T>
    Ref<T> GetRef() const {
        const Ref<RefTarget>* found = Get<Ref<RefTarget>>();
        return found ? dynamic_cast<T*>(found->Get()) : nullptr;
    }

    std::optional<double> Number() const;  // of any number type

    const TypeInfo* Type() const { return type; }  // null when the value is
    const void* Data() const { return data.get(); }

    // 50, 10.5, "True", the name of an enumeration value, "" for null, a record as {"Id":1,...}.
    std::string ToString() const;

private:
    // A lambda without parameters becomes the Action that receivers expect.
    template <class T>
    static decltype(auto) Kept(T&& given) {
        if constexpr (std::is_invocable_v<T&> && !requires { given.IsCallable(); })
            return Action(std::forward<T>(given));
        else
            return std::forward<T>(given);
    }

    template <class T>
    Variant(T&& given, int)
        : data(std::make_shared<std::remove_cvref_t<T>>(std::forward<T>(given))),
          type(&TypeOf<std::remove_cvref_t<T>>()),
          cppType(&typeid(std::remove_cvref_t<T>)) {}

    std::shared_ptr<const void> data;  // never changes, so copies share it
    const TypeInfo* type = nullptr;
    const std::type_info* cppType = &typeid(void);
};

using Variants = std::vector<Variant>;

// The text form of any described value.
std::string ToString(const TypeInfo& type, const void* value);
template <class T>
std::string ToString(const T& value) {
    return ToString(TypeOf<T>(), &value);
}
