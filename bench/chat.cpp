#include <algorithm>
#include <ctime>
#include <string>

#include "bench/Phone.h"
#include "bench/race.h"
#include "foundation/events/EventBus.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RoomSettings.h"
#include "game_room/parts/chat/KXWolfRoomComponentChatViewPresenter.h"
#include "platform/values/Json.h"
#include "platform/views/PageWindow.h"

namespace kx::bench {
namespace {

// A chat in which everybody has a picture, a medal and a clan.
struct BusyChat {
  BusyChat() {
    phone.screen.resize({375, 812}, 2);
    HostView& place = phone.page.window().add<HostView>().placeAt({10, 420, 245, 330});
    place.insert(chat.getContentView());
  }

  void write(int lines) {
    static const Value clan =
        parseJson(R"({"text": "摘星楼", "icon": "family", "bgColor": "#F31C79", "textColor": "#FFFFFF"})");
    room::ChatSender sender;
    sender.kanuid = "3";
    sender.name = "星河入梦";
    sender.avatar = "sun";
    sender.nobleLevel = 105;
    sender.medal = {.level = 1, .type = 1, .icon = "crown_1"};
    sender.family = clan;
    for (; lines > 0; --lines) {
      room::ChatNormalMessage line{.id = std::to_string(++m_number),
                                   .text = "第 " + std::to_string(m_number) + " 句，晚上好呀"};
      line.from = sender;
      room.events().post(line);
    }
  }

  // One sixtieth of a second, with all that is due in it.
  void frame() {
    phone.host.loop.runUntil(phone.host.loop.now() + 1. / 60);
    phone.screen.frame();
  }

  Phone phone;
  room::RoomSettings settings;
  room::RoomContext room{phone.page, settings};
  room::KXWolfRoomComponentChatViewPresenter chat{room, {.width = 255}, [](const room::ChatCell&) {}};

 private:
  int m_number = 0;
};

// What this thread has computed, whatever else the machine does.
double cpuMilliseconds() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

// Goal: no frame of a chat that gets 200 lines a second takes more than 8 ms.
void frameOfABusyChat(benchmark::State& state) {
  BusyChat chat;
  for (int i = 0; i < 120; ++i) chat.write(3), chat.frame();
  double worst = 0;
  int frames = 0;
  for (auto _ : state) {
    const double begun = cpuMilliseconds();
    chat.write(++frames % 3 ? 3 : 4);
    chat.frame();
    worst = std::max(worst, cpuMilliseconds() - begun);
  }
  state.counters["worst ms"] = worst;
}
BENCHMARK(frameOfABusyChat)->Iterations(1200)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace kx::bench
