#pragma once

#include "platform/reflect/TypeInfo.h"

// What never leaves this device.
struct DeviceData {
    bool FirstTimeLogin = true;

    FIELDS(FirstTimeLogin)
};
