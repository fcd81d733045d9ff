#include "local_service/room/acts.h"

#include <algorithm>
#include <span>
#include <stdexcept>
#include <string>
#include <vector>

#include "local_service/room/Crowd.h"
#include "local_service/room/Game.h"
#include "local_service/room/Room.h"
#include "local_service/room/clans.h"
#include "local_service/room/gifts.h"
#include "local_service/room/managers.h"
#include "local_service/room/nobility.h"
#include "local_service/room/userPk.h"

namespace kx::service {
namespace {

constexpr int CharmRises = 530;

SeatPlace seatOf(Crowd& crowd, const Value& step) {
  return {static_cast<int>(step["flag"].whole(crowd.room().seats().gameFlag())),
          static_cast<int>(step["seat"].whole())};
}

// The present that leads to the front goes to the owner.
void apply(Crowd& crowd, const Value& user, const Value& step) {
  Room& room = crowd.room();
  const std::string id = user["kanuid"].text();
  if (room.isClosed(room.seats().gameFlag()) || room.queue().find(id)) return;
  const Value gift = room.rules()["queue_gift"];
  room.apply(id, 0, step["pays"].flag() ? MicQueue::Priority : MicQueue::Common);
  if (step["pays"].flag() && gift && room.queue().find(id))
    give(room, id, {room.info()["owner"].text()}, gift["candidateGiftId"].text(),
         "crowd" + std::to_string(crowd.now()));
}

void switchOwnMicrophone(Crowd& crowd, const Value& user, const Value& step) {
  const std::string id = user["kanuid"].text();
  const Value seat = crowd.room().seats().find(id);
  if (seat && seat["mic_status"].whole() != MediaLocked) {
    crowd.room().switchMicrophones({id}, step["open"].flag() ? MediaOpen : MediaClosed);
  }
}

// Only who isn't one yet becomes a manager, and only a manager ceases to be one.
void appoint(Crowd& crowd, const Value&, const Value& step) {
  Room& room = crowd.room();
  const Value whom = room.find(step["whom"].text());
  const bool ends = step["ends"].flag();
  if (whom && room.managedBy(whom["kanuid"].text()) == ends) changeManager(room, whom, !ends);
}

// Nobody reaches the same level twice, also at a later visit.
bool rises(Record levels, std::string_view level, const Value& to) {
  if (levels[level].whole() >= to.whole()) return false;
  levels.set(level, to);
  return true;
}

void riseInNobility(Crowd& crowd, const Value& user, const Value& step) {
  if (!rises(crowd.personById(user["kanuid"].text()), "nobility_level", step["to"])) return;
  celebrate(crowd.room(), user, step["to"], step["text"], step["praise"]);
}

void riseInCharm(Crowd& crowd, const Value& user, const Value& step) {
  const Record profile = crowd.personById(user["kanuid"].text()).part("profile", Value::map());
  if (!rises(profile, "charm_level", step["to"])) return;
  crowd.room().push(Value::map({{"eventid", CharmRises},
                                {"kanuid", user["kanuid"]},
                                {"name", user["name"]},
                                {"icon", user["avatar"]},
                                {"charmLevel", step["to"]}}));
}

// To those who sit on a seat, unless it is meant for them "anywhere"; in each round what the lists say next, which may
// be nothing.
void givePresent(Crowd& crowd, const Value& user, const Value& step) {
  const Value whom = step["whom"].isList() ? step["whom"] : Value::list({step["whom"]});
  const int count = int(crowd.oneOf(step["count"]).whole(1));
  std::vector<std::string> receivers;
  for (const Value& each : whom.items()) {
    if (step["anywhere"].flag() || crowd.room().seats().placeOf(each.text())) receivers.push_back(each.text());
  }
  if (receivers.empty() || count == 0) return;
  give(crowd.room(), user["kanuid"].text(), receivers, crowd.oneOf(step["gift"]).text(),
       "crowd" + std::to_string(crowd.now()), count);
}

// Himself, or somebody else. Only these masks come off again: whoever wears one of his own keeps it.
void mask(Crowd& crowd, const Value& user, const Value& step) {
  Room& room = crowd.room();
  const std::string who = step["whom"].text(user["kanuid"].text());
  Record lent = room.rules().part("lent_masks", Value::map());
  const bool ends = step["ends"].flag();
  if (ends ? !lent.has(who) : room.find(who)["maskState"].whole() == 1) return;
  if (ends) {
    lent.remove(who);
  } else {
    lent.set(who, 1);
  }
  room.wearMask(who, !ends);
}

// A card stays for its seconds.
void keepCard(Room& room, const Value& packet) {
  const Value card = packet["middleview"];
  if (!card) return;
  const Value end = Value::map({{"$until", std::int64_t(room.unixTime()) + card["countdown"].whole()}});
  room.answer("v2/wolf/room/extra").set("middleview", card.copy().set("countdown", end));
}

// A red packet stays until it is over. There is one at a time, the newest.
void keepRedPacket(Room& room, const Value& packet) {
  constexpr int RedPacket = 534, Over = 3;
  if (packet["eventid"].whole() != RedPacket) return;
  Record known = room.answer("v2/wolf/room/extraInfo");
  const bool isOver = packet["status"].whole() == Over;
  if (isOver && known["red_bag"]["rid"] != packet["rid"]) return;
  const Value end = Value::map({{"$until", std::int64_t(room.unixTime()) + packet["interval"].whole()}});
  known.set("red_bag", isOver ? Value::map() : packet.copy().remove("eventid").remove("interval").set("time", end));
}

// An activity stays until another push ends it. Only those who are there read that it has begun.
void keepActivity(Room& room, const Value& packet) {
  const Value activity = packet["businessLocation"] ? packet["businessLocation"] : packet["info"];
  if (activity.has("type") && activity.has("activity_id"))
    room.rules().part("activities", Value::map()).set(activity["activity_id"].text(), activity.copy().remove("toast"));
}

// Whoever comes later finds what is still there.
void push(Crowd& crowd, const Value&, const Value& step) {
  const Value packet = step["packet"];
  if (!packet) return;
  for (const auto keep : {keepPinned, keepCard, keepRedPacket, keepActivity}) keep(crowd.room(), packet);
  crowd.room().push(packet);
}

// What a step of a script can say that somebody does.
constexpr Act Acts[] = {
    {"enters", [](Crowd& crowd, const Value& user, const Value&) { crowd.letIn(user); }},
    {"leaves", [](Crowd& crowd, const Value& user, const Value&) { crowd.seeOff(user["kanuid"].text()); }},
    {"says", [](Crowd& crowd, const Value& user, const Value& step) { crowd.say(user, step["line"]); }},
    {"applies", apply},
    {"sits", [](Crowd& crowd, const Value& user,
                const Value& step) { crowd.room().sit(user["kanuid"].text(), seatOf(crowd, step)); }},
    {"stands",
     [](Crowd& crowd, const Value& user, const Value&) {
       const std::string id = user["kanuid"].text();
       crowd.whenSilent(id, [&crowd, id] { crowd.room().stand(id); });
     }},
    {"pauses", [](Crowd& crowd, const Value& user, const Value& step) { crowd.pause(user, step); }},
    {"appoints", appoint},
    {"masks", mask},
    {"switches", switchOwnMicrophone},
    {"speaks", [](Crowd& crowd, const Value& user,
                  const Value& step) { crowd.voices().speak(user["kanuid"].text(), step["seconds"].num(3)); }},
    {"gives", givePresent},
    {"films",
     [](Crowd& crowd, const Value& user, const Value& step) {
       const std::string id = user["kanuid"].text();
       if (crowd.room().seats().find(id)["video_status"].whole() == MediaLocked) return;
       crowd.room().switchCameras({id}, step["open"].flag(true) ? MediaOpen : MediaClosed);
     }},
    {"contests", [](Crowd& crowd, const Value&, const Value& step) { user_pk::show(crowd.room(), step["record"]); }},
    {"occupies", [](Crowd& crowd, const Value& user,
                    const Value&) { occupy(crowd.room(), user["badge"], std::int64_t(crowd.now())); }},
    {"climbs",
     [](Crowd& crowd, const Value& user, const Value& step) {  // and somebody is glad of it
       if (crowd.room().climb() && step["line"]) crowd.say(user, step["line"]);
     }},
    {"movesVoices",
     [](Crowd& crowd, const Value&, const Value& step) {
       crowd.room().info().part("server").set("server_type", step["to"]);  // the next ping tells of it
     }},
    {"syncs", [](Crowd& crowd, const Value&, const Value&) { crowd.room().game->sync(); }},
    {"invites", [](Crowd& crowd, const Value&, const Value&) { crowd.invitePerson(); }},
    {"risesInNobility", riseInNobility},
    {"risesInCharm", riseInCharm},
    {"pushes", push},
};

}  // namespace

const Act& actOf(const Room& room, std::string_view does) {
  for (const std::span<const Act> acts : {room.game->acts(), std::span<const Act>(Acts)}) {
    if (const auto act = std::ranges::find(acts, does, &Act::does); act != acts.end()) return *act;
  }
  throw std::runtime_error("Nobody in room " + room.id() + " can do this: " + std::string(does));
}

}  // namespace kx::service
