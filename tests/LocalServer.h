// The local server as a program of its own, with a folder of its own.
#pragma once

#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <stdexcept>
#include <string>
#include <utility>

class LocalServer {
public:
    explicit LocalServer(const std::filesystem::path& folder, const char* listen = "127.0.0.1",
                         const std::filesystem::path& content = CONTENT) {
        int ends[2];
        if (pipe(ends) != 0) throw std::runtime_error("no pipe");
        process = fork();
        if (process == 0) {
            prctl(PR_SET_PDEATHSIG, SIGTERM);  // also when the test crashes
            dup2(ends[1], STDOUT_FILENO);
            execl(SERVER, SERVER, "--content", content.c_str(), "--data", folder.c_str(), "--listen", listen, nullptr);
            _exit(1);
        }
        close(ends[1]);
        FILE* const output = fdopen(ends[0], "r");
        char line[100] = "";
        if (fgets(line, sizeof line, output)) address = std::string(line).substr(0, std::string(line).find('\n'));
        fclose(output);
    }
    ~LocalServer() { Stop(); }
    LocalServer(const LocalServer&) = delete;

    void Tell(int signal) const { kill(process, signal); }
    /// It takes nothing in from now on, and answers nothing.
    void Freeze() const { Tell(SIGSTOP); }
    void Stop(int signal = SIGTERM) {
        if (process <= 0) return;
        Tell(signal);
        waitpid(std::exchange(process, 0), nullptr, 0);
    }
    bool IsRunning() const { return process > 0 && waitpid(process, nullptr, WNOHANG) == 0; }

    std::string address;

private:
    pid_t process = 0;
};
