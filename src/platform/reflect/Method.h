#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/reflect/Variant.h"

class ClassInfo;
class Reflected;

// A method that can be called by its name, with arguments that are known only at run time.
struct MethodInfo {
    struct Parameter {
        const TypeInfo* type;  // to turn a text into the argument
        bool (*fits)(const Variant& argument);
    };

    std::string name;
    std::string firstParameter;  // its name, for log lines
    std::vector<Parameter> parameters;
    // `arguments` has one element for each parameter. Numbers turn into the parameter's type, and null into
    // its default value. Throws, without calling, when one does not fit.
    std::function<Variant(RefTarget* object, const Variants& arguments)> call;

    bool Fits(const Variants& arguments) const;  // as many, and each of its parameter's type
};

class MethodList {
public:
    template <class T, class Result, class... Params>
    void Add(std::string name, Result (T::*method)(Params...), std::string firstParameter = "") {
        AddCall<T, Result, Params...>(std::move(name), method, std::move(firstParameter));
    }
    template <class T, class Result, class... Params>
    void Add(std::string name, Result (T::*method)(Params...) const, std::string firstParameter = "") {
        AddCall<T, Result, Params...>(std::move(name), method, std::move(firstParameter));
    }

    const std::vector<MethodInfo>& All() const { return methods; }

private:
    template <class T, class Result, class... Params, class Method>
    void AddCall(std::string name, Method method, std::string firstParameter) {
        auto call = [method](RefTarget* object, const Variants& arguments) -> Variant {
            return Invoke<Result, Params...>(dynamic_cast<T&>(*object), method, arguments,
                                             std::index_sequence_for<Params...>());
        };
        AddInfo(std::move(name), std::move(firstParameter),
                {{&TypeOf<std::remove_cvref_t<Params>>(), &Fits<std::remove_cvref_t<Params>>}...}, call);
    }
    // What all have in common is compiled once, not again in each class's file.
    void AddInfo(std::string name, std::string firstParameter,
                 std::initializer_list<MethodInfo::Parameter> parameters, decltype(MethodInfo::call) call);

    template <class Result, class... Params, class T, class Method, size_t... Index>
    static Variant Invoke(T& object, Method method, const Variants& arguments,
                          std::index_sequence<Index...>) {
        if constexpr (std::is_void_v<Result>) {
            (object.*method)(Argument<Params>(object, arguments, Index)...);
            return {};
        } else {
            return Variant((object.*method)(Argument<Params>(object, arguments, Index)...));
        }
    }

    // Scene things fit by class, everything else by its exact type.
    template <class T>
    static bool Fits(const Variant& argument) {
        if constexpr (std::is_same_v<T, Variant>)
            return true;
        else if constexpr (std::is_pointer_v<T>)
            return argument.GetRef<std::remove_pointer_t<T>>();
        else if constexpr (IsRef<T>::value)
            return argument.GetRef<std::remove_pointer_t<decltype(T().Get())>>();
        else
            return argument.Get<T>();
    }

    template <class Param>
    static std::remove_cvref_t<Param> Argument(const RefTarget& object, const Variants& arguments,
                                               size_t index) {
        using T = std::remove_cvref_t<Param>;
        if (index >= arguments.size()) return T();
        const Variant& given = arguments[index];
        if constexpr (std::is_same_v<T, Variant>) {
            return given;
        } else {
            if (Fits<T>(given)) {
                if constexpr (std::is_pointer_v<T>)
                    return given.GetRef<std::remove_pointer_t<T>>();
                else if constexpr (IsRef<T>::value)
                    return given.GetRef<std::remove_pointer_t<decltype(T().Get())>>();
                else
                    return *given.Get<T>();
            }
            if constexpr (std::is_arithmetic_v<T> && !std::is_same_v<T, bool>)
                if (std::optional<double> number = given.Number()) return T(*number);
            if (!given.IsNull()) ThrowMisfit(object, given, index);
            return T();
        }
    }
    [[noreturn]] static void ThrowMisfit(const RefTarget& object, const Variant& argument, size_t index);

    std::vector<MethodInfo> methods;
};

// Picks one overload of a method by its parameters: With<int, bool>(&Shop::Show).
template <class... Params>
struct WithParameters {
    template <class Result, class T>
    constexpr auto operator()(Result (T::*method)(Params...)) const {
        return method;
    }
};
template <class... Params>
inline constexpr WithParameters<Params...> With;

// Calls `name` on `object` with at most one argument. The overload whose parameter type equals the
// argument's runs, else the one without parameters; when there is neither, a line is logged. False when the
// class knows no such name.
bool CallByName(Reflected& object, std::string_view name, const Variant& argument = {});

// All overloads of a method, those of the nearest class first.
std::vector<const MethodInfo*> OverloadsOf(const ClassInfo& info, std::string_view name);

// The overload with the most parameters that `count` arguments can fill, whatever their types; null when
// there is none.
const MethodInfo* OverloadByCount(const ClassInfo& info, std::string_view name, size_t count);
