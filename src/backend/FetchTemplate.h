#pragma once

#include "platform/base/Callback.h"
#include "platform/object/Template.h"

// Fetches a template (prefab) from the bundles. False when that is not possible yet, or no more.
bool FetchTemplate(const std::string& name, Callback<std::shared_ptr<Template>> onFetched);
