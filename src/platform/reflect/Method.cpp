/*
 * Finds registered methods by name along a class's inheritance chain and picks an overload to
 * call. CallByName picks by the argument's type, OverloadByCount by the number of arguments alone,
 * and both search the list from OverloadsOf.
 */
#include "platform/reflect/Method.h"

#include <stdexcept>

#include "platform/base/Log.h"
#include "platform/reflect/Class.h"

bool MethodInfo::Fits(const Variants& arguments) const {
    if (arguments.size() != parameters.size()) return false;
    for (size_t i = 0; i < arguments.size(); ++i)
        if (!parameters[i].fits(arguments[i])) return false;
    return true;
}

void MethodList::AddInfo(std::string name, std::string firstParameter,
                         std::initializer_list<MethodInfo::Parameter> parameters,
                         decltype(MethodInfo::call) call) {
    // The values follow the member order of MethodInfo. Adding may move the stored elements, so
    // pointers from OverloadsOf must not be kept across it.
    methods.push_back({std::move(name), std::move(firstParameter), parameters, std::move(call)});
}

void MethodList::ThrowMisfit(const RefTarget& object, const Variant& argument, size_t index) {
    throw std::runtime_error(object.ToString() + ": argument " + std::to_string(index + 1) + " '" +
                             argument.ToString() + "' is not of its parameter's type");
}

std::vector<const MethodInfo*> OverloadsOf(const ClassInfo& info, std::string_view name) {
    std::vector<const MethodInfo*> overloads;
    for (const ClassInfo* owner : info.InheritanceChain())
        for (const MethodInfo& method : owner->methods.All())
            if (method.name == name) overloads.push_back(&method);
    return overloads;
}

bool CallByName(Reflected& object, std::string_view name, const Variant& argument) {
    std::vector<const MethodInfo*> overloads = OverloadsOf(object.GetClass(), name);
    if (overloads.empty()) return false;

    Variants arguments;
    if (!argument.IsNull()) arguments.push_back(argument);
    // Overloads that take the argument are tried in all classes before those without parameters,
    // so a base's fitting overload beats the nearest class's empty one. For a null argument both
    // rounds are without arguments.
    for (const Variants& given : {arguments, Variants()}) {
        for (const MethodInfo* overload : overloads) {
            if (!overload->Fits(given)) continue;
            overload->call(&object, given);
            return true;
        }
    }
    Log::Warning(object.ClassName() + "." + std::string(name) + " has no overload for the argument '" +
                 argument.ToString() + "'");
    // Still true, since the name is known; only an unknown name gives false.
    return true;
}

const MethodInfo* OverloadByCount(const ClassInfo& info, std::string_view name, size_t count) {
    const MethodInfo* best = nullptr;
    for (const MethodInfo* overload : OverloadsOf(info, name)) {
        if (overload->parameters.size() > count) continue;
        // The strict comparison keeps the nearest class's overload on a tie. With 0, 1 and 3
        // parameters on offer and a count of 2, the one with 1 wins.
        if (!best || overload->parameters.size() > best->parameters.size()) best = overload;
    }
    return best;
}
