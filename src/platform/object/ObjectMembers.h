#pragma once

#include <functional>
#include <string_view>

#include "platform/object/SceneObject.h"
#include "platform/reflect/Json.h"

// The members of an object in content that are its own, not a component's: name, tag, activity and transform.
bool IsObjectMember(std::string_view name);
void ReadObjectMembers(SceneObject& object, const Json& json,
                       const std::function<void(const JsonError&)>& report);
