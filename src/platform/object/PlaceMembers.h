#pragma once

#include <functional>
#include <string_view>

#include "platform/object/SceneObject.h"
#include "platform/reflect/Json.h"

// The members of an object in content that say what it is called and where it is.
bool IsPlaceMember(std::string_view name);
void ReadPlace(SceneObject& object, const Json& json, const std::function<void(const JsonError&)>& report);
