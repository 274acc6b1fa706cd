#include "SharedFolder.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <chrono>
#include <system_error>
#include <thread>

#include "core/typeParser.h"
#include "engine/Content.h"
#include "engine/Log.h"

namespace {

// Open, with their locks, until this process ends, however it does. The folder is locked by the one who has it, the
// file with his address by the games that play there, and by him alone while he starts or ends, unless games still run
// that a crash has left behind. A line feed ends the address for as long as he listens there.
int addressFile = -1;
std::filesystem::path lockedFolder;
std::string lastAddress;

int OpenForLock(const std::filesystem::path& path, int flags) {
    const int opened = open(path.c_str(), flags | O_CLOEXEC, 0600);
    if (opened < 0) throw std::system_error(errno, std::generic_category(), path);
    return opened;
}

bool IsHeldByOthers(int lock) { return flock(lock, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK; }

/// Nobody joins him there any more.
bool EndAddress() { return ftruncate(addressFile, off_t(lastAddress.size())) == 0; }

}  // namespace

std::string SharedFolder::Join(const std::filesystem::path& folder) {
    std::filesystem::create_directories(folder);
    const std::filesystem::path file = folder / "server.address";
    addressFile = OpenForLock(file, O_RDWR | O_CREAT);
    const int lock = OpenForLock(folder, O_RDONLY | O_DIRECTORY);
    constexpr int mostTries = 500;  // in five seconds
    for (int tries = 0; IsHeldByOthers(lock);) {
        flock(addressFile, LOCK_SH);  // while that server is starting or ending, this waits until it has
        const std::string address = engine::ReadFile(file).value_or("");
        if (address.ends_with('\n')) return address.substr(0, address.size() - 1);
        flock(addressFile, LOCK_UN);
        if (address.empty() && ++tries > mostTries) {  // that server won't write there any more
            throw std::runtime_error(fmt::format(
                "another one still has the folder {}, and nobody finds it since its file server.address is empty: it "
                "was deleted, or the disk is full. Start again two minutes after all who play there have ended, or "
                "take another folder with --data",
                folder.string()));
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    flock(addressFile, LOCK_EX | LOCK_NB);  // until Invite, whoever else comes waits there
    lockedFolder = fmt::format("/proc/self/fd/{}", lock);
    lastAddress = typeParser::Trim(engine::ReadFile(file).value_or(""));
    if (!EndAddress()) throw std::system_error(errno, std::generic_category(), file);
    return {};
}

const std::filesystem::path& SharedFolder::Path() { return lockedFolder; }

int SharedFolder::LastPort() {
    const std::string_view port = std::string_view(lastAddress).substr(lastAddress.rfind(':') + 1);
    return typeParser::Parse<std::uint16_t>(port).value_or(0);
}

void SharedFolder::Invite(const std::string& address) {
    lastAddress = address;
    // In place of the last one, which a full disk has room for.
    const std::string line = address + '\n';
    const bool isWritten = pwrite(addressFile, line.data(), line.size(), 0) == ssize_t(line.size()) &&
                           ftruncate(addressFile, off_t(line.size())) == 0;
    if (!isWritten) engine::log::Error("nobody else can join: server.address can't be written");
    flock(addressFile, LOCK_UN);
}

bool SharedFolder::IsJoined() {
    const bool isJoined = IsHeldByOthers(addressFile);
    if (!isJoined) flock(addressFile, LOCK_UN);
    return isJoined;
}

bool SharedFolder::Leave() { return !IsHeldByOthers(addressFile) && EndAddress(); }
