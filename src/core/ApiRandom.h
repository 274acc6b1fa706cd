// Random numbers and weighted picks.
#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>
#include <random>
#include <utility>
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
int GetRandomSeed();

/// That many different numbers from min to max, in the order drawn; no more than there are.
std::vector<int> GetRandom(int min, int max, int count);

/// Any one of them, each as likely as the others; an empty value from an empty list.
template <class List>
typename List::value_type AnyOf(const List& list) {
    return list.empty() ? typename List::value_type() : list[std::size_t(Instance().Next(int(list.size())))];
}

/// The place of the picked row; below 0 when there is none.
int PickByWeight(const std::vector<int>& weights);

// Rows by weight. They have a `Weight`; what else holds the weight of others is named by its field.

/// One row; nothing from an empty list.
template <class Row>
const Row* RandomOne(const std::vector<Row>& rows) {
    std::vector<int> weights;
    for (const Row& row : rows) weights.push_back(row.Weight);
    const int picked = PickByWeight(weights);
    return picked < 0 ? nullptr : &rows[std::size_t(picked)];
}

/// So many different rows, or as many as there are, in the order drawn.
template <class Row, class Field>
std::vector<Row> DrawByWeight(std::vector<Row> rows, int count, Field weight) {
    std::vector<Row> drawn;
    while (int(drawn.size()) < count && !rows.empty()) {
        std::vector<int> weights;
        for (const Row& row : rows) weights.push_back(std::invoke(weight, row));
        const auto picked = rows.begin() + PickByWeight(weights);
        drawn.push_back(std::move(*picked));
        rows.erase(picked);
    }
    return drawn;
}

/// The same; all rows in their own order when there are no more than that.
template <class Row>
std::vector<Row> RandomList(std::vector<Row> rows, int count) {
    return count >= int(rows.size()) ? rows : DrawByWeight(std::move(rows), count, &Row::Weight);
}

/// With chance added to each row's weight, so that heavy rows only tend to the front; all of them for a count of 0.
template <class Row>
std::vector<Row> GetRandomList(std::vector<Row> rows, int count) {
    if (count <= 0 || count >= int(rows.size())) return rows;
    int whole = 0;
    for (const Row& row : rows) whole += row.Weight + 1;
    std::vector<std::pair<int, Row>> scored;
    for (const Row& row : rows) scored.emplace_back(row.Weight + 1 + Instance().Next(whole), row);
    std::ranges::stable_sort(scored, std::greater(), [](const auto& each) { return each.first; });
    rows.clear();
    for (int i = 0; i < count; ++i) rows.push_back(scored[std::size_t(i)].second);
    return rows;
}

/// An older order: each row goes to the front or to the end by its share of the weight so far.
template <class Row>
std::vector<Row> Old_RandomList(const std::vector<Row>& rows, int count) {
    std::vector<Row> ordered;
    int sum = 0;
    for (const Row& row : rows) {
        const bool isLast = Instance().Next(sum + row.Weight) < sum;
        ordered.insert(isLast ? ordered.end() : ordered.begin(), row);
        sum += row.Weight;
    }
    ordered.resize(std::size_t(std::clamp(count, 0, int(ordered.size()))));
    return ordered;
}

}  // namespace ApiRandom
