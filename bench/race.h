#pragma once
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

namespace kx::bench {

// How long one call takes, in the best of several tries.
template <class Work>
double secondsOf(Work& work) {
  using Clock = std::chrono::steady_clock;
  const auto timeOf = [&work](int calls) {
    const auto start = Clock::now();
    for (int i = 0; i < calls; ++i) work();
    return std::chrono::duration<double>(Clock::now() - start).count();
  };
  int calls = 1;
  while (timeOf(calls) < 0.01) calls *= 2;
  double best = timeOf(calls);
  for (int tries = 0; tries < 7; ++tries) best = std::min(best, timeOf(calls));
  return best / calls;
}

// Measures `own` and tells how many times as long its rival takes, in the same run.
template <class Own, class Rival>
void race(benchmark::State& state, Own own, Rival rival) {
  for (auto _ : state) own();
  state.counters["rival/own"] = secondsOf(rival) / secondsOf(own);
}

}  // namespace kx::bench
