#pragma once

#include "platform/base/Callback.h"
#include "platform/object/Template.h"

// Asks the bundles for a template. False when that is not possible yet, or no more.
bool FetchTemplate(const std::string& name, Callback<std::shared_ptr<Template>> onFetched);
