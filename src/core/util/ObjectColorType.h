/*
 * Defines the reflected colour enum, with None as its first value.
 */
#pragma once

#include "platform/reflect/Enum.h"

ENUM(ObjectColorType, None, Cyan, Magenta, Yellow)
