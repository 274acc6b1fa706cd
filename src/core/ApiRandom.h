// Random numbers and weighted picks.
#pragma once

#include <cstdint>
#include <random>
#include <vector>

namespace ApiRandom {

/// A generator with the draws that the rules are written in.
class Generator {
public:
    explicit Generator(std::uint32_t seed) : engine(seed) {}

    int Next(int below) { return Next(0, below); }
    /// From the first up to, but not including, the second; an empty range gives the first.
    int Next(int from, int below) {
        return below <= from ? from
                             : int(std::uniform_int_distribution<std::int64_t>(from, std::int64_t(below) - 1)(engine));
    }
    /// Both ends included.
    float Range(float from, float to) { return std::uniform_real_distribution<float>(from, to)(engine); }

private:
    std::mt19937 engine;
};

/// The one for ordinary draws.
Generator& Instance();
/// Makes the draws that follow repeatable, for tests and tours.
void Seed(std::uint32_t seed);

/// That many different numbers from min to max, in the order drawn; no more than there are.
std::vector<int> GetRandom(int min, int max, int count);

/// Any one of them, each as likely as the others; an empty value from an empty list.
template <class List>
typename List::value_type AnyOf(const List& list) {
    return list.empty() ? typename List::value_type() : list[std::size_t(Instance().Next(int(list.size())))];
}

/// The place of the picked row; below 0 when there is none.
int PickByWeight(const std::vector<int>& weights);

/// One row, by weight; nothing from an empty list. Rows have a `Weight`.
template <class Row>
const Row* RandomOne(const std::vector<Row>& rows) {
    std::vector<int> weights;
    for (const Row& row : rows) weights.push_back(row.Weight);
    const int picked = PickByWeight(weights);
    return picked < 0 ? nullptr : &rows[std::size_t(picked)];
}

}  // namespace ApiRandom
