/*
 * Runs downloads against small servers on the local machine and counts their requests to tell a
 * fetch from a hit in the cache. Each test opens Preferences in a folder of its own, which also
 * holds the cache under "downloads", and removes it afterwards. The tests cover keeping and
 * expiry, the ways a transfer can fail, ending while transfers still wait, and the clearing of
 * leftovers.
 */
#include "engine/Download.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "OneTextServer.h"
#include "engine/Preferences.h"

using engine::Download;

namespace {

// Looks again every millisecond and has no time limit, so a download that never finishes hangs the
// test.
Download Finished(Download download) {
    while (!download.IsDone()) usleep(1000);
    return download;
}

class Downloads : public testing::Test {
protected:
    void SetUp() override { engine::Preferences::Open(folder); }
    void TearDown() override { std::filesystem::remove_all(folder); }

    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "cache";
};

bool IsTables(const std::string& bytes) { return bytes == "tables"; }

TEST_F(Downloads, AVersionIsFetchedOnceAndKeptUntilItExpires) {
    OneTextServer server("HTTP/1.0 200 OK\r\nContent-Length: 6\r\n\r\ntables");
    EXPECT_EQ(Finished(Download(server.Address())).Bytes(), "tables");
    // Without a version nothing is kept, so the first of these two goes to the server as well. The
    // second comes from the cache, which makes two requests in all.
    for (int i = 0; i < 2; ++i) EXPECT_EQ(Finished(Download(server.Address(), "v1", IsTables)).Bytes(), "tables");
    EXPECT_EQ(server.requests, 2);
    // Another version at the same address is fetched anew; its name holds a path on purpose.
    Finished(Download(server.Address(), "../v2", IsTables));
    EXPECT_EQ(server.requests, 3);
    engine::SetDownloadCacheExpiry(1000);
    Finished(Download(server.Address(), "v1", IsTables));
    EXPECT_EQ(server.requests, 3);
    // A negative age makes even a file written just now too old.
    engine::SetDownloadCacheExpiry(-1000);
    Finished(Download(server.Address(), "v1", IsTables));
    EXPECT_EQ(server.requests, 4);
    // What was damaged in the cache is fetched again.
    for (const auto& file : std::filesystem::directory_iterator(folder / "downloads"))
        std::ofstream(file.path()) << "?";
    EXPECT_EQ(Finished(Download(server.Address(), "v1", IsTables)).Bytes(), "tables");
    EXPECT_EQ(server.requests, 5);
}

TEST_F(Downloads, WhatGoesWrongIsToldInsteadOfBytes) {
    OneTextServer missing("HTTP/1.0 404 Not Found\r\n\r\nno such file");
    // The length is right and the status is 200, so only the check of the content can find this
    // one out.
    OneTextServer damaged("HTTP/1.0 200 OK\r\nContent-Length: 6\r\n\r\ntabels");
    OneTextServer torn("HTTP/1.0 200 OK\r\nContent-Length: 100\r\n\r\nhalf");
    OneTextServer tornEarly("HTTP/1.0 200 OK\r\nContent-Le");
    for (const std::string& address :
         {missing.Address(), damaged.Address(), torn.Address(), tornEarly.Address(), std::string("http://127.0.0.1:1/"),
          std::string("file:///etc/passwd"), std::string()}) {
        // All of them use the same version: had one failure been kept as a good file, the next
        // download would succeed.
        const Download download = Finished(Download(address, "v1", IsTables));
        EXPECT_FALSE(download.Error().empty()) << address;
        EXPECT_TRUE(download.Bytes().empty()) << address;
    }
    EXPECT_FALSE(Finished(Download(tornEarly.Address())).Error().empty()) << "also without a check";
    // The slash is escaped too, and a letter beyond ASCII gives one escape for each of its UTF-8
    // bytes.
    EXPECT_EQ(engine::EscapeUrl("a b/ü"), "a%20b%2F%C3%BC");
}

TEST_F(Downloads, TheGameMayEndAtAnyMoment) {
    // Who connects waits for ever: nobody takes the connection.
    const int silent = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in place{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t length = sizeof place;
    ASSERT_EQ(bind(silent, reinterpret_cast<sockaddr*>(&place), length), 0);
    // The system completes connections to a listening socket by itself, so both clients get
    // through and then wait for an answer that never comes.
    ASSERT_EQ(listen(silent, 5), 0);
    // The port was bound as 0, which lets the system choose a free one; only now can it be asked
    // for.
    getsockname(silent, reinterpret_cast<sockaddr*>(&place), &length);
    const std::string address = "://127.0.0.1:" + std::to_string(ntohs(place.sin_port)) + "/";
    const Download plain("http" + address), secret("https" + address);
    EXPECT_TRUE(Download::IsAnyUnderWay());
    // Must end the waiting transfers at once, the one in its TLS handshake included, and leave
    // each with an error.
    Download::EndAll();
    EXPECT_FALSE(plain.Error().empty() || secret.Error().empty());
    EXPECT_FALSE(Download::IsAnyUnderWay());
    close(silent);
}

TEST_F(Downloads, WhatAKilledClientLeftHalfWrittenGoesSoon) {
    std::filesystem::create_directories(folder / "downloads");
    const auto now = std::filesystem::file_time_type::clock::now();
    for (const char* name : {"kept", "left.1.new", "writing.2.new"}) std::ofstream(folder / "downloads" / name) << "?";
    for (const char* name : {"kept", "left.1.new"})
        std::filesystem::last_write_time(folder / "downloads" / name, now - std::chrono::hours(1));
    // The limit is a day. "kept" is an hour old and stays, while the equally old .new file goes,
    // since nobody finishes it any more. The fresh .new file may still be in the hands of another
    // client and has to stay.
    engine::SetDownloadCacheExpiry(86400);
    EXPECT_TRUE(std::filesystem::exists(folder / "downloads/kept"));
    EXPECT_TRUE(std::filesystem::exists(folder / "downloads/writing.2.new"));
    EXPECT_FALSE(std::filesystem::exists(folder / "downloads/left.1.new"));
}

}  // namespace
