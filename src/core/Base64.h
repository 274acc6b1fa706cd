// Bytes as a text that travels anywhere.
#pragma once

#include <string>
#include <string_view>

std::string ToBase64(std::string_view bytes);
/// Empty when the text is something else.
std::string FromBase64(std::string_view text);
