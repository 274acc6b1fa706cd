// How each result says no. Many have a code for it; others a flag, which is no by itself; the rest is empty.
#pragma once

#include <optional>
#include <string>

/// As a record; nothing for a call that gets no reply, or that doesn't exist.
std::optional<std::string> RefusalOf(const std::string& service);
