/*
 * Keeps a table of classes by name, which REGISTER_CLASS fills, and answers which class stems from
 * which.
 */
#include "platform/reflect/Class.h"

#include <cstdio>
#include <cstdlib>

namespace {

// Filled while the program starts, before main.
std::map<std::string, const ClassInfo*, std::less<>>& Registry() {
    // Made on first use, because the order in which different source files register their classes
    // is not fixed.
    static auto* registry = new std::map<std::string, const ClassInfo*, std::less<>>;
    return *registry;
}

}  // namespace

bool ClassInfo::IsA(const ClassInfo& other) const {
    for (const ClassInfo* info = this; info; info = info->parent)
        if (info == &other) return true;
    return false;
}

std::vector<const ClassInfo*> ClassInfo::InheritanceChain() const {
    std::vector<const ClassInfo*> line;
    for (const ClassInfo* info = this; info; info = info->parent) line.push_back(info);
    return line;
}

const ClassInfo* ClassInfo::Find(std::string_view name) {
    auto found = Registry().find(name);
    return found == Registry().end() ? nullptr : found->second;
}

bool ClassInfo::Register(const ClassInfo& info) {
    // The table keeps the address, so `info` must live as long as the program, as the static one
    // in StaticClass() does.
    if (Registry().emplace(info.name, &info).second) return true;
    std::fprintf(stderr, "Two classes are called %s\n", info.name.c_str());
    std::abort();
}
