#include "engine/ReplaceFile.h"

#include <fcntl.h>
#include <unistd.h>

namespace engine {
namespace {

bool WriteWhole(const std::filesystem::path& file, std::string_view text) {
    const int opened = open(file.c_str(), O_CREAT | O_TRUNC | O_WRONLY | O_CLOEXEC, 0600);
    if (opened < 0) return false;
    bool isWritten = true;
    while (isWritten && !text.empty()) {
        const ssize_t written = write(opened, text.data(), text.size());
        isWritten = written > 0;
        if (isWritten) text.remove_prefix(std::size_t(written));
    }
    isWritten = isWritten && fsync(opened) == 0;
    return close(opened) == 0 && isWritten;
}

}  // namespace

bool ReplaceFile(const std::filesystem::path& file, std::string_view text) {
    std::filesystem::path fresh = file;
    fresh += ".new";
    std::error_code error;
    if (!WriteWhole(fresh, text)) return false;
    std::filesystem::rename(fresh, file, error);
    return !error;
}

}  // namespace engine
