// What testers can type into the console: a name and its arguments, with single blanks between them.
#pragma once

#include <span>
#include <string>
#include <vector>

class ConsoleDebug;

struct ConsoleCommand {
    /// The first word is the name.
    using Words = std::vector<std::string>;

    const char* name;
    /// Throws when a word is missing.
    void (*run)(ConsoleDebug& console, const Words& words);
};
std::span<const ConsoleCommand> ConsoleCommands();
