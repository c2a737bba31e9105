// How long a dialog takes to open: 150 things, 80 of them outlined texts, once their characters have been
// seen.
#include <benchmark/benchmark.h>

#include "engine/Director.h"
#include "engine/Files.h"
#include "engine/Texture.h"
#include "staticdata/StaticMgr.h"
#include "widgets/Dialog.h"

namespace {

struct Crowded : Dialog {
    explicit Crowded(int round) : Dialog(Entry::Appears), round_(round) {}
    void build() override {
        frame("价目表");
        for (int i = 0; i < 80; ++i)
            label({230 + 65.0f * (i % 8), 450 - 32.0f * (i / 8)}, "第" + std::to_string(round_ + i) + "号车",
                  {.size = 18, .color = kWhite, .stroke = 2});
        for (int i = 0; i < 30; ++i)
            button({230 + 90.0f * (i % 6), 150 - 10.0f * (i / 6)}, Look::Blue, "购买", {});
        for (int i = 0; i < 35; ++i) picture({220 + 15.0f * i, 130}, "hongquan.png");
    }
    int round_;
};

void openDialog(benchmark::State& state) {
    director::openWindow({.title = "bench", .width = 960, .height = 640, .offscreen = true});
    files::addSearchPath(ASSETS);
    StaticMgr::setReader(files::read);
    StaticMgr::init();
    for (const char* list : {"ui/rgba8888_001.plist", "ui/rgba4444_002.plist"}) frames::load(list);
    int round = 100;
    const auto open = [&] {
        auto* dialog = make<Crowded>(round++);
        director::scene()->add(dialog);
        dialog->OnShow();
        director::step(0);
        return dialog;
    };
    for (int i = 0; i < 10; ++i) open()->removeFromParent();
    director::step(0);
    const auto start = director::scene()->children().size();
    for (auto _ : state) {
        auto* dialog = open();
        state.PauseTiming();
        dialog->removeFromParent();
        director::step(0);
        state.ResumeTiming();
    }
    if (director::scene()->children().size() != start) state.SkipWithError("a dialog stayed");
    director::resetScene();
    director::closeWindow();
}
BENCHMARK(openDialog)->Unit(benchmark::kMillisecond);

}  // namespace

BENCHMARK_MAIN();
