/*
 * Answers the requests of the game in place of a server and keeps the sockets that carry a room's
 * packets. A request passes through GameService::answer(), which finds its room, and
 * Parts::answer(), which deals with a new day and worn-out looks before the operation of the path
 * runs. The reply is then wrapped with time and code. Parts owns the state these steps share: the
 * kept rows, the rooms, the messages and the news of the hall. What happens there on its own
 * reaches the outside through the events wired in the constructor.
 */
#include "local_service/GameService.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "local_service/answers/Rows.h"
#include "local_service/answers/feed/postAnswers.h"
#include "local_service/answers/hall/HallNews.h"
#include "local_service/answers/hall/bag.h"
#include "local_service/answers/hall/boards.h"
#include "local_service/answers/hall/checkIn.h"
#include "local_service/answers/hall/looks.h"
#include "local_service/answers/hall/mall.h"
#include "local_service/answers/operations.h"
#include "local_service/core/readData.h"
#include "local_service/room/Game.h"
#include "local_service/room/Room.h"
#include "local_service/room/Voices.h"
#include "local_service/room/heat.h"
#include "local_service/town/Friends.h"
#include "local_service/town/MessageServer.h"
#include "local_service/town/RoomGuide.h"
#include "local_service/town/Rooms.h"
#include "local_service/town/best.h"
#include "platform/time/Loop.h"
#include "platform/values/Json.h"

namespace kx::service {
namespace {

constexpr double FirstDay = 1'750'000'000;  // where time starts when nobody says so

// Services do not agree on how a request names its room. A gift in a hut has the show as its scene, and names the hut
// beside it.
std::string roomIn(const Value& fields) {
  if (const Value hut = parseJson(fields["biz_params"].text())["small_cid"]) return hut.text();
  // The first key that is there decides, even if its value is empty, so the order of the keys
  // matters.
  for (std::string_view key : {"roomid", "roomId", "cid", "scene_id"}) {
    if (fields.has(key)) return fields[key].text();
  }
  return "";
}

const Operation* findIn(std::span<const Operation> operations, std::string_view path) {
  // The pointer leads into the table itself, so a table of operations has to outlast the request.
  const auto found = std::ranges::find(operations, path, &Operation::path);
  return found != operations.end() ? &*found : nullptr;
}

// The first match wins, and the common tables come before those of the games: a game cannot
// replace a path that is listed there. A kind of game without operations is skipped.
const Operation* findOperation(std::string_view path) {
  for (const auto operations :
       {roomOperations, chatOperations, peopleOperations, seatOperations, giftOperations, settingOperations,
        flowCardOperations, contestOperations, nimbusOperations, talkOperations, radioOperations, liveOperations,
        friendOperations, hallOperations, newcomerOperations, personOperations, pairOperations, mallOperations}) {
    if (const Operation* found = findIn(operations(), path)) return found;
  }
  for (const GameKind& kind : gameKinds()) {
    const Operation* found = kind.operations ? findIn(kind.operations(), path) : nullptr;
    if (found) return found;
  }
  return nullptr;
}

Answer run(const Operation& operation, const Request& request) {
  // The checks build on each other: the room has to be known before it can be asked who is in it
  // or manages it.
  if (operation.from != Operation::Anywhere && !request.named) return refused(404, "房间不存在");
  // The comparison rests on the order of the values of From: whatever stands after Inside also
  // asks that the person is in the room.
  if (operation.from >= Operation::Inside && !request.room().find(request.me())) return refused(404, "您不在该房间");
  if (operation.from == Operation::Managers && !request.room().managedBy(request.me())) return refused(403, "没有权限");
  return operation.run(request);
}

// Fills in what the caller left out. The clock then follows the loop, which has to outlive the
// settings: 90 seconds after the start it says 1'750'000'090. Without a draw the result is 0 every
// time, so that runs repeat.
ServiceSettings complete(ServiceSettings settings, const Loop& loop) {
  if (!settings.unixTime) settings.unixTime = [&loop] { return FirstDay + loop.now(); };
  if (!settings.draw) settings.draw = [] { return 0; };
  return settings;
}

bool isSilent(const Room* room, std::string_view path) {
  if (!room) return false;
  // Kept in a variable so that begin and end belong to the same list.
  const auto paths = room->rules()["silent"].items();
  return std::any_of(paths.begin(), paths.end(), [&](const Value& silent) { return silent.text() == path; });
}

}  // namespace

struct GameService::Parts {
  Parts(Loop& loop, ServiceSettings given)
      : settings(complete(std::move(given), loop)),
        rows(settings.data),
        messages(loop, settings,
                 {[this](std::string_view id) { return rooms.find(id); }, [this](Room& room) { rooms.loggedIn(room); },
                  [this](Room& room, const Value& line) { rooms.heard(room, line); },
                  [this](Room& room) { rooms.lost(room); }}),
        rooms(loop, settings, messages),
        news(loop, readData(settings.data + "/hall_news.json"),
             {.known =
                  [this] {
                    // Asked for once and used twice below. The whole map is made at each call, so
                    // the news see the present state.
                    const Value people = rooms.guide().people();
                    return Value::map({{"me", settings.person},
                                       {"now", std::int64_t(settings.unixTime())},
                                       {"reward", int(hasReward(rows.kept().part("mall"), rooms))},
                                       {"stock", newStock(rows.kept().part("mall"), settings.unixTime())},
                                       {"left", rooms.guide().left()},
                                       {"taken", rooms.guide().taken()},
                                       {"callers", rooms.guide().callers()},
                                       {"rooms", rooms.guide().rooms()},
                                       {"star", starOfToday(rows.kept(), settings.person["kanuid"].text(), people)},
                                       {"people", people}});
                  },
              .isInHall = [this] { return !rooms.visitedBy(settings.person["kanuid"].text()); },
              .tell =
                  [this](const Value& data) {
                    // The goods are restocked first, so that the mall has them when the hall hears
                    // of it. An application that the friends do not accept is not told at all.
                    restock(rows.kept().part("mall"), data["goods_info"]);
                    if (data["applies"] && !rooms.friends().apply(data["applies"])) return;
                    tellHall(data);
                  }}) {
    wearWhatIsOwned(rows.kept(), settings.person, settings.unixTime());
  }

  Answer answer(std::string_view path, Request request) {
    // A refused request ends here: it does not begin a day and changes no looks.
    if (Answer refusal = rows.check(path, request.fields); refusal.code) return refusal;
    // The day is exchanged at once, so that one request begins it. An empty last day marks the
    // first request of all.
    const std::string now = rooms.waves().today(), last = std::exchange(cameOn, now);
    if (last != now) beginDay(request, last.empty());
    // The room the person is in, which need not be the one that the request names.
    Room* const room = rooms.visitedBy(request.me());
    const Value old = takeOffOld(rows.kept(), settings.person, settings.unixTime());
    // What has run out is off by now, and the person puts on what he still owns before the room is
    // told.
    if (!old.empty()) wearWhatIsOwned(rows.kept(), settings.person, settings.unixTime());
    for (const Value& look : old.items()) {
      if (room) room->showEndOf(settings.person, look);
    }
    // The row is ready before the operation runs, which can build on it. A path without an
    // operation is answered with the row alone.
    request.row = rows.answer(path, request);
    const Operation* const operation = findOperation(path);
    return operation ? run(*operation, request) : Answer{request.row};
  }

  // Whoever is in a room hears there that he has done a task of the mall.
  void tellOfRewards() {
    constexpr int TaskDone = 563, Points = 0;
    const int now = rewards(rows.kept().part("mall"), rooms);
    // The first count is only remembered, as there is nothing to compare it with. After that a
    // rise counts as new: from 2 to 3 is told, from 3 to 1 is not. The count is stored even when
    // nobody is in a room, so a missed rise is not told later.
    const bool isNew = now > std::exchange(waiting, now).value_or(now);
    const Room* room = isNew ? rooms.visitedBy(settings.person["kanuid"].text()) : nullptr;
    if (room)
      messages.push(
          room->id(),
          Value::map({{"eventid", TaskDone}, {"windowType", Points}, {"text", "积分任务完成了，去领取奖励吧"}}));
  }

  // A day begins with its first request. With the first of all no other day has ended.
  void beginDay(const Request& request, bool isFirst) {
    renewTasks(request);
    renewTasks(rows.kept().part("mall"), rooms);
    beginNextCheckIn(rows.kept());
    rows.kept().part("welfare").set("sold", 0);
    if (isFirst) return;
    beginNextBoards(rows.kept(), request.me());
    rooms.onFeedNews("event_task_finish");  // a visit is one, and has been paid
  }

  // The order of these members is the order in which they are built: the rows need the settings,
  // the rooms need the messages, and the news come last because they ask all of them.
  ServiceSettings settings;
  Rows rows;
  MessageServer messages;
  Rooms rooms;
  // Empty until the constructor of GameService sets it; the news must not tell anything before
  // that.
  std::function<void(const Value& data)> tellHall;
  HallNews news;
  std::string cameOn;          // the day of the last request
  std::optional<int> waiting;  // rewards in the mall
};

// Passes on what the rooms report. Presents and rewards stay inside and go into the kept rows, the
// rest is fired as events. The callbacks hold this object, so it has to stay where it is.
GameService::GameService(Loop& loop, ServiceSettings settings)
    : m_parts(std::make_unique<Parts>(loop, std::move(settings))) {
  m_parts->tellHall = [this](const Value& data) { onHallNews.fire(data); };
  m_parts->rooms.onVoices = [this](const std::vector<Voice>& voices) { onVoices.fire(voices); };
  m_parts->rooms.onCamera = [this](std::int64_t uid, bool on) { onCamera.fire(uid, on); };
  m_parts->rooms.onPresent = [this](const CountedPresent& present) { countPresent(m_parts->rows.kept(), present); };
  m_parts->rooms.onReward = [this](const Value& gifts) { putIntoBag(m_parts->rows.kept(), gifts); };
  m_parts->rooms.onFeedNews = [this](std::string_view event) { onFeedNews.fire(event); };
}

// Stands here because Parts is complete only in this file, and the unique_ptr needs the whole type
// to delete it.
GameService::~GameService() = default;

const ServiceSettings& GameService::settings() const { return m_parts->settings; }

Value GameService::answer(std::string_view path, const Value& fields) {
  // Paths are listed without the leading slash, and both ways of writing are accepted.
  if (path.starts_with('/')) path.remove_prefix(1);
  if (path == "v2/wolf/center/login" && m_parts->settings.crowd) m_parts->news.begin();
  Room* const room = m_parts->rooms.find(roomIn(fields));
  // Comes before all else: a path that the room keeps silent gets an empty value, begins no day
  // and tells of no reward.
  if (isSilent(room, path)) return {};
  const Answer answer =
      m_parts->answer(path, {fields, m_parts->settings.person, m_parts->rooms, room, m_parts->rows.kept()});
  // After the answer, since the request itself may have finished a task.
  m_parts->tellOfRewards();
  Record reply = Value::map({{"timesec", static_cast<std::int64_t>(m_parts->settings.unixTime())}});
  // A failure has "errcode" and "errmsg", and data only if there is some; a success has "ec" 0 and
  // its data. "em" carries the text in both.
  if (answer.code) {
    if (answer.data) reply.set("data", answer.data);
    return reply.set("errcode", answer.code).set("errmsg", answer.text).set("em", answer.text);
  }
  return reply.set("ec", 0).set("em", answer.text).set("data", answer.data);
}

// The number returned stands for the connection in receive() and close().
int GameService::open(std::function<void(const Value& packet)> send) { return m_parts->messages.open(std::move(send)); }

void GameService::receive(int socket, int type, const Value& packet) {
  m_parts->messages.receive(socket, type, packet);
}

void GameService::close(int socket) { m_parts->messages.close(socket); }

// Null when no such room is found.
Room* GameService::room(std::string_view id) { return m_parts->rooms.find(id); }

void GameService::push(std::string_view room, const Value& packet) {
  m_parts->messages.push(std::string(room), packet);
}

}  // namespace kx::service
