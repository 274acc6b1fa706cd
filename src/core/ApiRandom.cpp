#include "core/ApiRandom.h"

#include <algorithm>
#include <numeric>

namespace ApiRandom {

int GetRandomSeed() { return int(std::random_device()()); }

Generator& Instance() {
    static Generator generator{std::uint32_t(GetRandomSeed())};
    return generator;
}

void Seed(std::uint32_t seed) { Instance() = Generator(seed); }

std::vector<int> GetRandom(int min, int max, int count) {
    std::vector<int> pool(std::size_t(std::max(std::int64_t(max) - min + 1, std::int64_t(0))));
    std::iota(pool.begin(), pool.end(), min);
    const std::size_t wanted = std::min(std::size_t(std::max(count, 0)), pool.size());
    for (std::size_t i = 0; i < wanted; ++i)
        std::swap(pool[i], pool[std::size_t(Instance().Next(int(i), int(pool.size())))]);
    pool.resize(wanted);
    return pool;
}

int PickByWeight(const std::vector<int>& weights) {
    const std::int64_t whole = std::accumulate(weights.begin(), weights.end(), std::int64_t(0));
    // Without any weight the last one stands for all.
    if (whole <= 0 || whole > std::numeric_limits<int>::max()) return int(weights.size()) - 1;
    int left = Instance().Next(int(whole));
    for (std::size_t i = 0; i < weights.size(); ++i) {
        if (left < weights[i]) return int(i);
        left -= weights[i];
    }
    return int(weights.size()) - 1;
}

}  // namespace ApiRandom
