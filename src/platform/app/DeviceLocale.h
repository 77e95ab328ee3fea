#pragma once

// Selects the language that the device's owner reads, if the game speaks it, and writes numbers as they do.
void ApplyDeviceLocale();
