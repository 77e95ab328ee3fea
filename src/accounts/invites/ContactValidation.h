#pragma once

#include <string_view>

// Whether somebody may be called so: words of letters and digits, with a single blank between them.
bool IsNameOfPerson(std::string_view text);

// Whether this can be an e-mail address: "ann.reader@mail.org" or "ann@127.0.0.1".
bool IsEmailAddress(std::string_view text);
