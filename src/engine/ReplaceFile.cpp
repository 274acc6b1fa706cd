#include "engine/ReplaceFile.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>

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

/// Only then a new name outlives a power cut. Where folders can't be opened or synced, nothing more can be done.
bool SyncFolderOf(const std::filesystem::path& file) {
    const int opened = open(file.has_parent_path() ? file.parent_path().c_str() : ".", O_RDONLY | O_CLOEXEC);
    if (opened < 0) return true;
    const bool isSynced = fsync(opened) == 0 || errno != EIO;
    close(opened);
    return isSynced;
}

}  // namespace

bool ReplaceFile(const std::filesystem::path& file, std::string_view text) {
    std::filesystem::path fresh = file;
    fresh += ".new";
    std::error_code error;
    if (!WriteWhole(fresh, text)) return false;
    std::filesystem::rename(fresh, file, error);
    return !error && SyncFolderOf(file);
}

}  // namespace engine
