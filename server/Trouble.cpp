#include "Trouble.h"

#include <fstream>

namespace {

std::filesystem::path folder;

}  // namespace

void Trouble::LookIn(std::filesystem::path where) { folder = std::move(where); }
const std::filesystem::path& Trouble::Folder() { return folder; }

std::string Trouble::Read(const char* file) {
    std::string line;
    std::ifstream stream(folder / file);
    std::getline(stream, line);
    return line;
}

bool Trouble::Is(std::string_view word) { return Read("trouble.txt") == word; }
