/*
 * Starts each path at an empty marker type, on which AddAccessor lists the accessors as readable
 * values.
 */
#include "core/util/Invoker.h"

namespace {

struct Root {};  // stands for G where paths begin

}  // namespace

Variant Invoker::Invoke(std::string_view path) {
    return ReadPath(Root(), path);
}

Variant Invoker::Invoke(std::string_view path, Variant& owner) {
    Variant value = ReadPath(Root(), path, &owner);
    // After a single step the owner would be the marker, which means nothing outside, so it is
    // cleared.
    if (owner.Get<Root>()) owner = {};
    return value;
}

Variant Invoker::processExpression(std::string_view segment, const Variant& object) {
    return ReadPath(object.IsNull() ? Root() : object, segment);
}

bool Invoker::AddAccessor(std::string name, std::function<Variant()> read) {
    ReadableType& root = ReadableType::Add<Root>("G");
    root.values.push_back({std::move(name), 0, [read = std::move(read)](auto&&...) { return read(); }});
    return true;
}
