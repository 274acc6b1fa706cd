// Texts with numbered places, such as "{0} has {1} gold". They come from tables and servers, so nothing else in them is
// ever taken for a command.
#pragma once

#include <concepts>
#include <string>
#include <string_view>
#include <vector>

/// A place without an argument stays as it stands.
std::string FormatText(std::string_view format, const std::vector<std::string>& arguments);

/// As it stands in logs.
constexpr const char* ToText(std::same_as<bool> auto value) { return value ? "True" : "False"; }
