#pragma once

#include <optional>

#include "platform/data/Preferences.h"
#include "support/FullDisk.h"

// As if the disk were full on the device, but not on the server: what the game saves is longer by far.
class FullDevice {
public:
    FullDevice() {
        Preferences::SetText("ballast", std::string(3'000'000, 'x'));
        Preferences::FlushAndWait();
        disk.emplace(2'000'000);
    }

private:
    std::optional<FullDisk> disk;
};
