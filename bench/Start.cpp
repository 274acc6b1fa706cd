// From the click on the game to the city, for a player who was there before, without a window; and the most memory that
// it takes.
#include <benchmark/benchmark.h>
#include <fmt/format.h>
#include <sys/resource.h>

#include <cstdlib>
#include <fstream>

#include "LocalServer.h"

namespace {

void Start(benchmark::State& state) {
    std::string folder = std::filesystem::temp_directory_path() / "start-XXXXXX";
    if (!mkdtemp(folder.data())) return state.SkipWithError("no folder");
    {
        const LocalServer server(folder);
        const std::string tour = folder + "/start.tour";
        std::ofstream(tour) << "enter soldier\n";
        const std::string play = fmt::format("{} --headless --server {} --content {} --data {} --tour {} 2>/dev/null",
                                             CLIENT, server.address, CONTENT, folder, tour);
        if (std::system(play.c_str()) != 0) state.SkipWithError("the city wasn't reached");
        for (auto _ : state) benchmark::DoNotOptimize(std::system(play.c_str()));
        rusage clients{};
        getrusage(RUSAGE_CHILDREN, &clients);
        state.counters["MB"] = double(clients.ru_maxrss) / 1024;
    }
    std::filesystem::remove_all(folder);
}
BENCHMARK(Start)
    ->Name("The game: from the click to the city")
    ->Iterations(5)
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

}  // namespace
