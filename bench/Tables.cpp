// Loading all configuration tables, grown to 100,000 rows, beside splitting the same texts into cells and nothing more.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "core/GameConfig.h"
#include "engine/Content.h"
#include "engine/Log.h"
#include "tables/Steps.h"
#include "tables/Table.h"
#include "tables/TableTexts.h"
#include "tables/TemplateManager.h"

namespace {

constexpr int wantedRows = 100000;

/// What must differ from row to row besides the first column.
const std::map<std::string, int> secondKeys{
    {"EquipConfig", 6}, {"CompositeConfig", 2}, {"LevelConfigA", 2}, {"VipConfig", 1}, {"PaymentConfig", 3}};

/// The row under other numbers.
std::string Shift(std::string_view row, int by, int secondKey) {
    std::string shifted;
    int column = 0;
    for (const std::string_view cell : Split(row, ',')) {
        const auto number = typeParser::Parse<int>(cell);
        const bool isKey = number && (column == 0 || column == secondKey);
        shifted += (column++ > 0 ? "," : "") + (isKey ? std::to_string(*number + by) : std::string(cell));
    }
    return shifted + "\n";
}

/// Makes the downloaded tables of the game's own ones, with their rows again and again.
void GrowTables() {
    engine::SetContentFolder(CONTENT);
    engine::log::ShowFrom(engine::log::Level::Error);  // a table that ends early would make it all look fast
    GameConfig::Set("deploy", "dev");
    GameConfig::Init();
    TemplateManager::LoadStartUpSet();
    auto& tables = DataManager::TableDatas();
    int rows = 0;
    for (const auto& entry : std::filesystem::directory_iterator(std::filesystem::path(CONTENT) / "Configs")) {
        if (entry.path().extension() != ".csv") continue;
        const std::string text = engine::ReadFile(entry.path()).value();
        rows += int(std::count(text.begin(), text.end(), '\n'));
        tables[entry.path().stem()] = text;
    }
    const int times = (wantedRows + rows - 1) / rows;
    for (auto& [name, text] : tables) {
        const auto second = secondKeys.find(name);
        const std::string whole = text;
        for (int copy = 1; copy < times; ++copy) {
            for (const std::string_view row : Split(std::string_view(whole).substr(whole.find('\n') + 1), '\n')) {
                if (!row.empty()) text += Shift(row, copy * 1000000, second == secondKeys.end() ? 0 : second->second);
            }
        }
    }
}

void TablesWhole(benchmark::State& state) {
    GrowTables();
    for (auto _ : state) {
        DataSet set;
        for (LoadStep* const load : loadSteps) load(set);
        benchmark::DoNotOptimize(set);
    }
}
BENCHMARK(TablesWhole)->Unit(benchmark::kMillisecond);

void TablesSplitOnly(benchmark::State& state) {
    std::int64_t rows = 0;
    for (auto _ : state) {
        rows = 0;
        for (const auto& [name, text] : DataManager::TableDatas()) {
            ReadRows(TableFile(name), [&](const Row& row) {
                benchmark::DoNotOptimize(row.Count());
                ++rows;
                return true;
            });
        }
    }
    state.counters["rows"] = double(rows);
}
BENCHMARK(TablesSplitOnly)->Unit(benchmark::kMillisecond);

}  // namespace
