#pragma once

#include <string>

std::string MakeSecret();  // letters and digits that nobody can guess
