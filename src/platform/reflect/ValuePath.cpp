#include "platform/reflect/ValuePath.h"

#include <deque>

#include "platform/base/Log.h"
#include "platform/base/Trim.h"

namespace {

// Filled while the program starts. A deque, since each type is being filled through a reference.
std::deque<ReadableType>& Types() {
    static auto* types = new std::deque<ReadableType>;
    return *types;
}

// The parts between separators that stand outside of all brackets.
std::vector<std::string_view> Split(std::string_view text, char separator) {
    std::vector<std::string_view> parts;
    int depth = 0;
    size_t start = 0;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '(') ++depth;
        if (text[i] == ')' && --depth < 0) return {};
        if (text[i] != separator || depth) continue;
        parts.push_back(text.substr(start, i - start));
        start = i + 1;
    }
    if (depth) return {};
    parts.push_back(text.substr(start));
    return parts;
}

Variant ReadStep(const Variant& object, std::string_view step) {
    size_t bracket = step.find('(');
    if (bracket == step.npos) return ReadValue(object, Trim(step));

    std::string_view call = Trim(step.substr(bracket));
    if (call.back() != ')') throw std::runtime_error("expected the end after )");
    std::string_view inside = Trim(call.substr(1, call.size() - 2));
    std::vector<std::string> arguments;
    if (!inside.empty())
        for (std::string_view argument : Split(inside, ',')) arguments.emplace_back(Trim(argument));
    return ReadValue(object, Trim(step.substr(0, bracket)), arguments);
}

}  // namespace

ReadableType& ReadableType::AddType(const void* (*find)(const Variant&)) {
    Types().emplace_back().find = find;
    return Types().back();
}

Variant ReadValue(const Variant& object, std::string_view name, const std::vector<std::string>& arguments) {
    if (object.IsNone()) throw std::runtime_error("'" + std::string(name) + "' is asked of none");
    for (const ReadableType& type : Types()) {
        const void* found = type.find(object);
        if (!found) continue;
        for (const ReadableType::Value& value : type.values)
            if (value.name == name && value.parameters == arguments.size())
                return value.read(found, arguments);
    }
    throw std::runtime_error("'" + std::string(name) + "' is unknown with " +
                             std::to_string(arguments.size()) + " arguments");
}

Variant ReadPath(const Variant& start, std::string_view path) {
    Variant value = start;
    bool read = Guarded("value path " + std::string(path), [&] {
        std::vector<std::string_view> steps = Split(path, '.');
        if (steps.empty()) throw std::runtime_error("brackets do not match");
        for (std::string_view step : steps) value = ReadStep(value, step);
    });
    return read ? value : Variant();
}
