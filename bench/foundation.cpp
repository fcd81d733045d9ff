/*
 * Races four basic parts against a rival each: posting to listeners, writing an unchanged value,
 * storing a join reply and running queued events. A benchmark sets up both sides first and then
 * hands race two lambdas, its own work before the rival's, so that the setup stays out of the
 * measured work. Results go into counters or through DoNotOptimize where the compiler could
 * otherwise drop the work.
 */
#include <QCoreApplication>
#include <QObject>
#include <QProperty>
#include <string>

#include "bench/Phone.h"
#include "bench/race.h"
#include "foundation/events/EventBus.h"
#include "foundation/reactive/Cell.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RoomSettings.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "platform/values/Json.h"

namespace kx::bench {
namespace {

struct Seated {
  static constexpr std::string_view name = "Seated";
  int seat = 0;
};

// Goal: under a microsecond. The rival is a signal with ten slots.
void postToTenListeners(benchmark::State& state) {
  EventBus bus;
  Lifetime life;
  QObject sender;
  int heard = 0;
  for (int i = 0; i < 10; ++i) {
    // Both sides add to the same counter, so their listeners do similarly little and the delivery
    // is what counts.
    bus.on<Seated>(life, [&heard](const Seated& news) { heard += news.seat; });
    QObject::connect(&sender, &QObject::objectNameChanged, &sender,
                     [&heard](const QString& news) { heard += int(news.size()); });
  }
  // Qt signals a new object name only when it differs from the old one, so the two names take
  // turns.
  const QString names[] = {"a", "b"};
  int turn = 0;
  race(
      state, [&] { bus.post(Seated{1}); }, [&] { sender.setObjectName(names[++turn % 2]); });
  benchmark::DoNotOptimize(heard);
}
BENCHMARK(postToTenListeners);

// Goal: under 50 nanoseconds. The rival is a property that somebody follows.
void writeWithoutAChange(benchmark::State& state) {
  Cell<int> cell(7);
  Binder binder;
  binder.watch([&] { return cell(); }, [](int) {});
  QProperty<int> property(7);
  // The handler must be kept in a variable: the subscription ends when it is destroyed.
  const auto follower = property.onValueChanged([] {});
  int value = 7;
  race(
      state,
      [&] {
        // The compiler has to take the value as unknown here, so it can't drop the write just
        // because 7 is already there.
        benchmark::DoNotOptimize(value);
        cell = value;
      },
      [&] {
        benchmark::DoNotOptimize(value);
        property = value;
      });
}
BENCHMARK(writeWithoutAChange);

// 700 people with ids from 10000000 to 10000699 and levels that run from 101 to 109 and start
// over. The first two also serve as owner and host.
std::string joinReply() {
  Record people = Value::list();
  for (int i = 0; i < 700; ++i) {
    people.add(Value::map({{"kanuid", 10'000'000 + i},
                           {"name", "星河入梦"},
                           {"avatar", "https://pictures/a/250.jpg"},
                           {"sex", "F"},
                           {"nobility_level", i % 9 + 101},
                           {"mic_status", 1},
                           {"age", 20}}));
  }
  return toJson(Value::map({{"roomid", "100"},
                            {"room_name", "深夜电台"},
                            {"online_num", 321},
                            {"model_type", 15},
                            {"owner_info", people[0]},
                            {"host_info", people[1]},
                            {"manager_lists", people}}));
}

// Goal: under a millisecond. The rival is the reading of the reply's JSON that comes before.
void storeTakesAJoinReply(benchmark::State& state) {
  Phone phone;
  const room::RoomSettings settings;
  room::RoomContext room(phone.page, settings);
  const std::string text = joinReply();
  // Parsed once, ahead of the race, so that our side is timed for storing alone.
  const Value reply = parseJson(text);
  state.SetLabel(std::to_string(text.size() / 1000) + " KB");
  race(
      state, [&] { room.store().setRoomInfo(reply); }, [&] { benchmark::DoNotOptimize(parseJson(text)); });
}
BENCHMARK(storeTakesAJoinReply);

struct Counter : QObject {
  int events = 0;
  // The count is never zero after the increment, so this returns true, which tells Qt that the
  // event was handled.
  bool event(QEvent*) override { return ++events; }
};

// The rival is Qt's own queue.
void aMillionEvents(benchmark::State& state) {
  // 1000 rounds of 1000 make the million, while no more than 1000 events wait at a time on either
  // side.
  constexpr int Waiting = 1000, Rounds = 1000;
  startQt();
  Loop loop;
  Lifetime life;
  Counter counter;
  int events = 0;
  race(
      state,
      [&] {
        for (int round = 0; round < Rounds; ++round) {
          for (int i = 0; i < Waiting; ++i) loop.post(life, [&events] { ++events; });
          // Running until the present moment empties the queue of what is due without moving the
          // clock on.
          loop.runUntil(loop.now());
        }
      },
      [&] {
        for (int round = 0; round < Rounds; ++round) {
          // Qt takes over the event and deletes it after delivery, so each one must come from new.
          for (int i = 0; i < Waiting; ++i) QCoreApplication::postEvent(&counter, new QEvent(QEvent::User));
          QCoreApplication::sendPostedEvents();
        }
      });
}
BENCHMARK(aMillionEvents)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace kx::bench
