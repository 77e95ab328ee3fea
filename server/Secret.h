#pragma once

#include <string>

std::string RandomToken();  // letters and digits that nobody can guess

// The SHA-256 hash, to recognize a secret without storing it.
std::string Sha256Of(const std::string& secret);
