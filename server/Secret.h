#pragma once

#include <string>

std::string RandomToken();  // letters and digits that nobody can guess

// To know a secret again without keeping it.
std::string DigestOf(const std::string& secret);
