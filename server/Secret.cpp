#include "Secret.h"

#include <random>

std::string MakeSecret() {
    std::random_device device;  // the system's own source
    std::string secret;
    for (int i = 0; i < 20; ++i) secret += "abcdefghijklmnopqrstuvwxyz234567"[device() % 32];
    return secret;
}
