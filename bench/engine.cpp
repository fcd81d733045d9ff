#include <Eigen/Core>
#include <cmath>
#include <cstring>
#include <span>
#include <vector>

#include "bench/race.h"
#include "engine_script_support/values/XMATRIX4.h"

namespace kx::bench {
namespace {

using engine::XMATRIX4;
using engine::XVECTOR4;

constexpr int Products = 1'000'000;
constexpr std::size_t Different = 500;  // few enough to stay near the processor

// Numbers as they come in transforms, the same on both sides.
template <class T>
std::vector<T> numbers(double seed) {
  std::vector<T> values(Different);
  for (T& value : values) {
    double components[sizeof(T) / sizeof(double)];
    for (double& component : components) component = seed = std::fmod(seed * 1.7 + 0.3, 2);
    std::memcpy(static_cast<void*>(&value), components, sizeof value);
  }
  return values;
}

// A million products of these pairs, into `results`.
template <class Result, class Multiply>
void multiply(std::vector<Result>& results, Multiply multiply) {
  for (std::size_t done = 0; done < Products; done += Different) {
    for (std::size_t i = 0; i < Different; ++i) results[i] = multiply(i);
    benchmark::ClobberMemory();
  }
}

// Goal for both: as fast as the rival. It multiplies columns where we multiply rows, so the same work has its factors
// the other way round.
template <class Factor, class RivalFactor>
void raceProducts(benchmark::State& state) {
  const auto factors = numbers<Factor>(0.1);
  const auto matrices = numbers<XMATRIX4>(0.7);
  const auto rivalFactors = numbers<RivalFactor>(0.1);
  const auto rivalMatrices = numbers<Eigen::Matrix4d>(0.7);
  std::vector<Factor> results(Different);
  std::vector<RivalFactor> rivalResults(Different);
  race(
      state, [&] { multiply(results, [&](std::size_t i) { return factors[i] * matrices[i]; }); },
      [&] {
        multiply(rivalResults, [&](std::size_t i) -> RivalFactor { return rivalMatrices[i] * rivalFactors[i]; });
      });
  const auto agree = [](const Factor& own, const RivalFactor& rival) {
    return std::ranges::equal(engine::componentsOf(own), std::span(rival.data(), std::size_t(rival.size())),
                              [](double a, double b) { return engine::X_Equals(a, b, 1e-9); });
  };
  if (!std::ranges::equal(results, rivalResults, agree)) state.SkipWithError("the two don't agree");
}

void multiplyVectorsByMatrices(benchmark::State& state) { raceProducts<XVECTOR4, Eigen::Vector4d>(state); }
BENCHMARK(multiplyVectorsByMatrices)->Unit(benchmark::kMillisecond);

void multiplyMatrices(benchmark::State& state) { raceProducts<XMATRIX4, Eigen::Matrix4d>(state); }
BENCHMARK(multiplyMatrices)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace kx::bench
