/*
 * Times arithmetic on two 30-digit numbers, their display and parsing, and one string format, each
 * repeated by the benchmark library's state loop with its result passed to DoNotOptimize, without
 * which the compiler could drop the unused work.
 */
#include <benchmark/benchmark.h>

#include "foundation/BigNum.h"
#include "foundation/Format.h"

namespace {

const BigNum a("123456789012345678901234567890"), b("987654321098765432109876543210");

void add(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(a + b);
}
BENCHMARK(add);

void multiply(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(a * b);
}
BENCHMARK(multiply);

void divide(benchmark::State& state) {
    // With b on top the quotient is a little over 8, not 0.
    for (auto _ : state) benchmark::DoNotOptimize(b / a);
}
BENCHMARK(divide);

void display(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(BigNum::toGameStr(a));
}
BENCHMARK(display);

void readFromWire(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(BigNum("123456789012345678901234567890"));
}
BENCHMARK(readFromWire);

void format(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(fmt("%s needs %d tokens", "Somebody", 12));
}
BENCHMARK(format);

}  // namespace

BENCHMARK_MAIN();
