#pragma once

#include <functional>
#include <string_view>

#include "platform/reflect/Variant.h"

// Calls a method from METHODS on every component that has it, on all objects of exactly this name, active or
// not. It is no error when nobody listens: false. `goesOn` is asked before each call: false ends it all.
bool SendByName(std::string_view objectName, std::string_view method, const Variant& argument = {},
                const std::function<bool()>& goesOn = {});
