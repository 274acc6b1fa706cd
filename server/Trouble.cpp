#include "Trouble.h"

#include <fstream>
#include <string>

namespace {

std::filesystem::path file;

}  // namespace

void Trouble::LookIn(std::filesystem::path folder) { file = std::move(folder) / "trouble.txt"; }

bool Trouble::Is(std::string_view word) {
    std::string today;
    std::ifstream(file) >> today;
    return today == word;
}
