/*
 * Declares the encoding of bytes as Base64 text with padding.
 */
#pragma once

#include <string>
#include <string_view>

std::string EncodeBase64(std::string_view bytes);
