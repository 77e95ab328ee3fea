/*
 * Makes random tokens from the system's entropy and hashes secrets to lower-case hex.
 */
#include "Secret.h"

#include <glib.h>
#include <unistd.h>

#include <stdexcept>

std::string RandomToken() {
    std::string secret(20, '\0');
    if (getentropy(secret.data(), secret.size()) != 0) throw std::runtime_error("the system has no entropy");
    // The 32 letters take the low five bits of each byte, so all are equally likely and 20 of them
    // hold 100 bits.
    for (char& letter : secret) letter = "abcdefghijklmnopqrstuvwxyz234567"[letter & 31];
    return secret;
}

std::string Sha256Of(const std::string& secret) {
    char* made = g_compute_checksum_for_string(G_CHECKSUM_SHA256, secret.data(), gssize(secret.size()));
    std::string digest = made;
    g_free(made);
    return digest;
}
