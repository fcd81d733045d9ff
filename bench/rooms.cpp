#include <benchmark/benchmark.h>
#include <malloc.h>

#include "game_room/pages.h"
#include "local_service/attach.h"
#include "platform/services/HostNavigator.h"
#include "platform/simulated/RecordedPictures.h"
#include "platform/simulated/TestHost.h"

namespace kx::bench {
namespace {

// One person goes into the same room and out again. What the phone's test half has written down does not count.
bool visit(TestHost& phone) {
  phone.open("KXWolfMain.vela", Value::map({{"roomid", "1001"}}));
  phone.advance(2);
  phone.host.navigator.close();
  phone.advance(1);
  const bool wasInside = phone.sockets.count("auth") == 1 && phone.http.count("v2/wolf/room/quit") == 1;
  phone.calls = {};
  phone.http.requests = {};
  phone.pictures.asked = {};
  phone.sockets.sent = {};
  phone.sockets.opened = {};
  return wasInside;
}

// Goal: a thousand rooms leave nothing behind.
void enterAndLeave(benchmark::State& state) {
  TestHost phone;
  const auto service = service::serve(phone);
  room::addGameRoomPages(phone.host);
  for (int i = 0; i < 20; ++i) visit(phone);  // what is kept once
  const std::size_t before = mallinfo2().uordblks;
  for (auto _ : state) {
    if (visit(phone)) continue;
    state.SkipWithError("The phone did not get into the room and out again.");
    break;
  }
  state.counters["bytes left by each"] =
      double(std::int64_t(mallinfo2().uordblks - before)) / double(state.iterations());
}
BENCHMARK(enterAndLeave)->Iterations(1000)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace kx::bench
