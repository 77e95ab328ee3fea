/*
 * Compares two UTF-8 names character by character in lower case, and remembers the first
 * difference in case for a tie.
 */
#include "platform/text/CompareNames.h"

#include <utf8proc.h>

#include "platform/text/Utf8.h"

namespace {

int32_t Lower(char32_t character) {
    return utf8proc_tolower(int32_t(character));
}

}  // namespace

int CompareNames(std::string_view a, std::string_view b) {
    int byCase = 0;  // decides only when nothing else does
    size_t inA = 0, inB = 0;
    while (inA < a.size() && inB < b.size()) {
        char32_t fromA = Utf8::Next(a, inA), fromB = Utf8::Next(b, inB);
        if (fromA == fromB) continue;
        int32_t lowerA = Lower(fromA), lowerB = Lower(fromB);
        if (lowerA != lowerB) return lowerA < lowerB ? -1 : 1;
        // Lower case comes first: "anna" against "Anna" gives -1.
        if (byCase == 0) byCase = int32_t(fromA) == lowerA ? -1 : 1;
    }
    // The shorter name comes first, whatever the case: "Ann" before "anna".
    if (inA < a.size()) return 1;
    if (inB < b.size()) return -1;
    return byCase;
}
