#pragma once

#include "platform/reflect/Json.h"

// Reads a saved record as far as it can be read: a value that does not fit its field is left out, all others
// are kept. False when one was left out; keep the text aside then. Throws JsonError when the text as a whole
// is no JSON object.
bool ReadSave(std::string_view text, const TypeInfo& type, void* record);

template <class T>
bool ReadSave(std::string_view text, T& into) {
    return ReadSave(text, TypeOf<T>(), &into);
}
