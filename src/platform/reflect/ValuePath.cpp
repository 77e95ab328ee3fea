/*
 * Reads values by a textual path such as "a.b(c.d, 1).e". ReadPath starts Follow, which splits the
 * path at its dots and feeds the result of each step into the next. ReadStep separates a step's
 * name from its arguments, and ReadValue looks both up among the types added through AddType.
 * Arguments may be paths themselves, which leads back into Follow.
 */
#include "platform/reflect/ValuePath.h"

#include <deque>

#include "platform/base/Log.h"
#include "platform/base/Trim.h"

namespace {

// Filled while the program starts. A deque, since each type is being filled through a reference.
std::deque<ReadableType>& Types() {
    // Created on first use, so types can be added from static initializers in any order, and never
    // destroyed.
    static auto* types = new std::deque<ReadableType>;
    return *types;
}

// The parts, without blanks around them, between separators that stand outside of all brackets.
std::vector<std::string_view> Split(std::string_view text, char separator) {
    std::vector<std::string_view> parts;
    int depth = 0;
    size_t start = 0;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '(') ++depth;
        // A closing bracket too many leaves depth at -1, so the check after the loop rejects it
        // just like an unclosed one.
        if (text[i] == ')' && --depth < 0) break;
        if (text[i] != separator || depth) continue;
        parts.push_back(Trim(text.substr(start, i - start)));
        start = i + 1;
    }
    if (depth) throw std::runtime_error("brackets do not match");
    parts.push_back(Trim(text.substr(start)));
    return parts;
}

Variant Follow(const Variant& start, std::string_view path, Variant& owner);

// A path that is an argument gives its value's text. Paths begin with a letter, which numbers do not.
std::string ReadArgument(const Variant& start, std::string_view argument) {
    // Text without a dot is passed on literally, and so is "-1.5". Other text with a dot is
    // followed from the path's start, not from the object the current step is read from.
    bool isNumber = argument.find_first_of("+-.0123456789") == 0;
    if (isNumber || argument.find('.') == argument.npos) return std::string(argument);
    Variant owner, value = Follow(start, argument, owner);
    if (value.IsNull()) throw std::runtime_error(std::string(argument) + " is none");
    return value.ToString();
}

Variant ReadStep(const Variant& start, const Variant& object, std::string_view step) {
    size_t bracket = step.find('(');
    if (bracket == step.npos) return ReadValue(object, step);
    if (step.back() != ')') throw std::runtime_error("expected the end after )");

    // For "Get(a, 2)" the bracket is at 3 and the size 9, so 4 characters from position 4 remain:
    // "a, 2".
    std::string_view inside = Trim(step.substr(bracket + 1, step.size() - bracket - 2));
    std::vector<std::string> arguments;
    // Split gives one empty part for empty text, so without this test "Get()" would look for a
    // method with one parameter.
    if (!inside.empty())
        for (std::string_view argument : Split(inside, ','))
            arguments.push_back(ReadArgument(start, argument));
    return ReadValue(object, Trim(step.substr(0, bracket)), arguments);
}

Variant Follow(const Variant& start, std::string_view path, Variant& owner) {
    // The limit also bounds the recursion, since each nested argument is shorter than the path
    // around it.
    if (path.size() > 1000) throw std::runtime_error("it is too long");
    Variant value = start;
    for (std::string_view step : Split(path, '.')) {
        // Set before the step is read, so it ends as the object that the last step was read from.
        // A null on the way ends the path with a null result, not an error.
        owner = value;
        if (owner.IsNull()) return {};
        value = ReadStep(start, owner, step);
    }
    return value;
}

}  // namespace

ReadableType& ReadableType::AddType(std::string name, const void* (*find)(const Variant&)) {
    ReadableType& type = Types().emplace_back();
    type.name = std::move(name);
    type.find = find;
    return type;
}

// Several types may match one object; they are tried in the order they were added, and the first
// value with this name and parameter count is read. The error names the last type that matched.
Variant ReadValue(const Variant& object, std::string_view name, const std::vector<std::string>& arguments) {
    const ReadableType* known = nullptr;
    for (const ReadableType& type : Types()) {
        const void* found = type.find(object);
        if (!found) continue;
        known = &type;
        for (const ReadableType::Value& value : type.values)
            if (value.name == name && value.parameters == arguments.size())
                return value.read(found, arguments);
    }
    std::string list;
    for (const std::string& argument : arguments) list += (list.empty() ? "" : ",") + argument;
    throw std::runtime_error("No method '" + std::string(name) + "(" + list + ")' found in object '" +
                             (known ? known->name : object.ToString()) + "'");
}

Variant ReadPath(const Variant& start, std::string_view path, Variant* owner) {
    Variant value, lastOwner;
    // `value` is assigned only once Follow has returned, so an exception leaves it null, while
    // lastOwner already holds the object reached.
    TryRun("value path " + std::string(path.substr(0, 100)), [&] { value = Follow(start, path, lastOwner); });
    if (owner) *owner = lastOwner;
    return value;
}
