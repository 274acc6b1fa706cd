#include "engine/Content.h"

#include <fstream>
#include <iterator>

namespace engine {
namespace {

std::filesystem::path contentFolder = "content";

}  // namespace

void SetContentFolder(std::filesystem::path folder) { contentFolder = std::move(folder); }

std::optional<std::filesystem::path> ContentFile(std::string_view path,
                                                 std::initializer_list<std::string_view> endings) {
    const std::filesystem::path relative = std::filesystem::path(path).lexically_normal();
    if (relative.empty() || relative.is_absolute() || *relative.begin() == "..") return {};
    for (const std::string_view ending : endings) {
        std::filesystem::path file = contentFolder / relative;
        file += ending;
        std::error_code error;
        if (std::filesystem::is_regular_file(file, error)) return file;
    }
    return {};
}

std::optional<std::string> ContentText(std::string_view path) {
    const auto file = ContentFile(path, {".txt", ".csv"});
    return file ? ReadFile(*file) : std::nullopt;
}

std::optional<std::string> ReadFile(const std::filesystem::path& file) {
    std::ifstream stream(file, std::ios::binary);
    if (!stream) return {};
    return std::string(std::istreambuf_iterator<char>(stream), {});
}

}  // namespace engine
