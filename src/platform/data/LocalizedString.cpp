/*
 * Looks the pattern up anew at each fetch; an entry that is not found leaves success false.
 */
#include "platform/data/LocalizedString.h"

#include "platform/data/StringTables.h"
#include "platform/text/Format.h"

LocalizedString::Result LocalizedString::Fetch() const {
    const std::string* pattern = StringTables::Find(table, entry);
    if (!pattern) return {};
    return {.success = true, .text = Format(*pattern, arguments)};
}
