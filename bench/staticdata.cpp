#include <benchmark/benchmark.h>
#include <rapidjson/document.h>

#include <deque>
#include <filesystem>

#include "staticdata/StaticMgr.h"

namespace {

// All files in memory, so that only the work on them counts.
const std::map<std::string, std::string>& files() {
    static const auto all = [] {
        std::map<std::string, std::string> result;
        const auto read = StaticMgr::readBelow(ASSETS);
        for (const auto& entry : std::filesystem::recursive_directory_iterator(ASSETS "/static_data")) {
            const std::string path = std::filesystem::relative(entry.path(), ASSETS);
            if (entry.is_regular_file()) result[path] = read(path);
        }
        return result;
    }();
    return all;
}

// Both keep what they have read, as the game does: so they grow, and run a fixed number of times.
void parserAlone(benchmark::State& state) {
    rapidjson::Document::AllocatorType memory;
    std::deque<rapidjson::Document> documents;
    for (auto _ : state)
        for (const auto& [path, text] : files()) documents.emplace_back(&memory).Parse(text.c_str());
}
BENCHMARK(parserAlone)->Unit(benchmark::kMillisecond)->Iterations(50);

void loadEverything(benchmark::State& state) {
    StaticMgr::setReader([](const std::string& path) {
        const auto file = files().find(path);
        return file == files().end() ? "" : file->second;
    });
    StaticMgr::init();
    for (auto _ : state) StaticMgr::ReInit();
}
BENCHMARK(loadEverything)->Unit(benchmark::kMillisecond)->Iterations(50);

void findText(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(StaticMgr::GetLangStr("GamePlayer", 14));
}
BENCHMARK(findText);

}  // namespace

BENCHMARK_MAIN();
