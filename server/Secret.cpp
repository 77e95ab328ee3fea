#include "Secret.h"

#include <glib.h>

#include <random>

std::string RandomToken() {
    std::random_device device;  // the system's own source
    std::string secret;
    for (int i = 0; i < 20; ++i) secret += "abcdefghijklmnopqrstuvwxyz234567"[device() % 32];
    return secret;
}

std::string Sha256Of(const std::string& secret) {
    char* made = g_compute_checksum_for_string(G_CHECKSUM_SHA256, secret.data(), gssize(secret.size()));
    std::string digest = made;
    g_free(made);
    return digest;
}
