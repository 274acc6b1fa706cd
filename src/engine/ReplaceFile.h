// Files that must never be lost: a crash or a full disk leaves the old one.
#pragma once

#include <filesystem>
#include <string_view>

namespace engine {

/// Writes the text beside the file, which it then replaces. Only its user may read it. False when that failed.
bool ReplaceFile(const std::filesystem::path& file, std::string_view text);

}  // namespace engine
