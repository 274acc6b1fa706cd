// The content folder: everything that the game reads as data, by path from there and without its ending.
#pragma once

#include <filesystem>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

void SetContentFolder(std::filesystem::path folder);

/// The file content/PATH with the first of the endings that exists; nothing when there is none, or when the path leads
/// out of the folder (tables and servers name files, too).
std::optional<std::filesystem::path> ContentFile(std::string_view path,
                                                 std::initializer_list<std::string_view> endings);

/// The text in content/PATH.txt or PATH.csv.
std::optional<std::string> ContentText(std::string_view path);

std::optional<std::string> ReadFile(const std::filesystem::path& file);

}  // namespace engine
