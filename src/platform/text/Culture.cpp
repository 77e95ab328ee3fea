/*
 * Hands out two shared cultures by reference; only the device's can be assigned to.
 */
#include "platform/text/Culture.h"

#include "platform/base/PerGame.h"

const Culture& Culture::Invariant() {
    static const Culture invariant;
    return invariant;
}

Culture& Culture::Device() {
    static PerGame<Culture> device;
    return *device;
}
