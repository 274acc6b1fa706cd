#include "engine/Download.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/Preferences.h"

using engine::Download;

namespace {

/// Answers each connection on the loopback with one text, and counts them.
class OneTextServer {
public:
    explicit OneTextServer(std::string answer) : answer(std::move(answer)) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t length = sizeof address;
        bind(listening, reinterpret_cast<sockaddr*>(&address), length);
        listen(listening, 5);
        getsockname(listening, reinterpret_cast<sockaddr*>(&address), &length);
        port = ntohs(address.sin_port);
        thread = std::thread([this] {
            for (int client; (client = accept(listening, nullptr, nullptr)) >= 0;) {
                ++requests;
                char request[4096];
                if (read(client, request, sizeof request) > 0) {
                    (void)!write(client, this->answer.data(), this->answer.size());
                }
                close(client);
            }
        });
    }
    ~OneTextServer() {
        shutdown(listening, SHUT_RDWR);
        close(listening);
        thread.join();
    }
    std::string Address() const { return "http://127.0.0.1:" + std::to_string(port) + "/file"; }

    std::atomic<int> requests = 0;

private:
    std::string answer;
    int listening = socket(AF_INET, SOCK_STREAM, 0);
    int port = 0;
    std::thread thread;
};

Download Finished(Download download) {
    while (!download.IsDone()) usleep(1000);
    return download;
}

class Downloads : public testing::Test {
protected:
    void SetUp() override { engine::Preferences::Open(folder); }
    void TearDown() override { std::filesystem::remove_all(folder); }

    const std::filesystem::path folder =
        std::filesystem::path(testing::TempDir()) / ("cache" + std::to_string(getpid()));
};

bool IsTables(const std::string& bytes, const std::string&) { return bytes == "tables"; }

TEST_F(Downloads, AVersionIsFetchedOnceAndKeptUntilItExpires) {
    OneTextServer server("HTTP/1.0 200 OK\r\nContent-Length: 6\r\n\r\ntables");
    EXPECT_EQ(Finished(Download(server.Address())).Bytes(), "tables");
    for (int i = 0; i < 2; ++i) EXPECT_EQ(Finished(Download(server.Address(), "v1", IsTables)).Bytes(), "tables");
    EXPECT_EQ(server.requests, 2);
    Finished(Download(server.Address(), "../v2", IsTables));
    EXPECT_EQ(server.requests, 3);
    engine::SetDownloadCacheExpiry(1000);
    Finished(Download(server.Address(), "v1", IsTables));
    EXPECT_EQ(server.requests, 3);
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
    OneTextServer damaged("HTTP/1.0 200 OK\r\nContent-Length: 6\r\n\r\ntabels");
    OneTextServer torn("HTTP/1.0 200 OK\r\nContent-Length: 100\r\n\r\nhalf");
    for (const std::string& address :
         {missing.Address(), damaged.Address(), torn.Address(), std::string("http://127.0.0.1:1/"),
          std::string("file:///etc/passwd"), std::string()}) {
        const Download download = Finished(Download(address, "v1", IsTables));
        EXPECT_FALSE(download.Error().empty()) << address;
        EXPECT_TRUE(download.Bytes().empty()) << address;
    }
    EXPECT_EQ(engine::EscapeUrl("a b/ü"), "a%20b%2F%C3%BC");
}

}  // namespace
