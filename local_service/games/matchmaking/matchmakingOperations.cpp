/*
 * Answers the phone's requests for the matchmaking shows by calling the room's game. Handlers read
 * their parameters from the Request and return data, an empty answer or a refusal; the table at
 * the end binds paths to them, and operations() hands it out. Voice and camera paths share several
 * handlers, so a change there reaches both kinds of show. Props link three steps: start stores
 * whether they are allowed, bag numbers those that a person has, and useProp takes that number
 * back.
 */
#include <algorithm>

#include "local_service/games/matchmaking/matchmaking.h"
#include "local_service/room/Room.h"
#include "local_service/room/gifts.h"
#include "local_service/room/presents.h"
#include "local_service/town/Operation.h"
#include "local_service/town/Rooms.h"
#include "platform/values/Json.h"

namespace kx::service::matchmaking {
namespace {

// Tells a refused choice (notice 2) from the other refusals, which get 409; the text is the same
// for both.
constexpr int NobodyChosen = 490;

Answer goOn(const Request& request) {
  const int notice = request.num("noticeid");
  if (matchmaking::step(request.room(), notice)) return {};
  return refused(notice == 2 ? NobodyChosen : 409, "当前阶段已变更");
}

Answer accept(const Request& request) {
  // The qualifier is needed: unqualified, the name would find this handler, which takes a Request.
  matchmaking::accept(request.room(), request.me(), request.text("remoteid"));
  return {};
}

Answer tags(const Request& request) {
  matchmaking::beginDescribing(request.room(), request.me());
  Record list = Value::list();
  for (const std::string_view tag :
       {"温柔", "爱笑", "吃货", "声控", "夜猫子", "铲屎官", "追剧", "爱旅行", "会做饭", "理工科", "慢热", "话痨",
        "爱运动", "文艺", "游戏搭子", "靠谱", "小太阳", "爱唱歌"})
    list.add(tag);
  return {list};
}

Answer saveTags(const Request& request) {
  matchmaking::describe(request.room(), request.me(), request.text("tags"));
  return {};
}

Answer likes(const Request& request) {
  const Value guest = request.room().seats().find(request.whom());
  // The extra field goes on a copy, so the seat's own record does not gain it.
  return {Value::map({{"profile", guest.copy().set("value", guest["like_value"])},
                      {"lists", supportersOf(request.room(), request.whom(), "value")}})};
}

// ---- Before cameras

std::vector<std::string> idsIn(const std::string& json) {
  std::vector<std::string> ids;
  for (const Value& id : parseJson(json).items()) ids.push_back(id.text());
  return ids;
}

// A host's phone also sends the teams that he has named and then given up.
Answer start(const Request& request) {
  const auto named = [&request](const char* team) {
    return idsIn(request.num("groupType") == 1 ? request.text(team) : "");
  };
  Record info = request.room().info();
  // useProp reads this from the room and answers 403 when it is 0.
  info.set("allowProp", request.num("allowProp"));
  matchmaking::start(request.room(), request.num("mode"), named("redTeamList"), named("blueTeamList"));
  return {Value::map({{"stage", 1}})};
}

Answer enlarge(const Request& request) {
  matchmaking::enlarge(request.room(), request.num("seatId"));
  return {};
}

Answer config(const Request&) {
  const Value gift = giftRecord("304");
  Record list = Value::list();
  for (const Prop& prop : props()) {
    list.add(Value::map({{"name", prop.name}, {"icon", prop.icon}, {"description", prop.description}}));
  }
  return {Value::map({{"giftConfig", Value::map({{"name", gift["name"]},
                                                 {"icon", gift["icon"]},
                                                 {"amount", gift["price"]},
                                                 {"giftId", gift["id"]},
                                                 {"category", 2017}})},
                      {"propsList", list}})};
}

Answer bag(const Request& request) {
  constexpr std::int64_t Day = 86'400, Valid = 3 * Day;
  // The start of the current day plus three days, in seconds: at 200'000 the division gives 2, so
  // 172'800 + 259'200 = 432'000.
  const std::int64_t expires = std::int64_t(request.rooms.unixTime()) / Day * Day + Valid;
  const Value counts = propsOf(request.person);
  Record list = Value::list();
  int number = 0;
  for (const Prop& prop : props()) {
    // Counted up before the skip, so a kind that the person lacks still keeps its number: counts
    // of 0 and 2 give one entry with propsId 2.
    const Value count = counts[number++];
    if (!count.whole()) continue;
    list.add(Value::map({{"propsId", number},
                         {"propsName", prop.name},
                         {"icon", prop.icon},
                         {"num", count},
                         {"expireTime", expires * 1000}}));
  }
  return {Value::map({{"propsList", list}})};
}

Answer useProp(const Request& request) {
  const int number = request.num("propsId") - 1;
  Record counts = propsOf(request.person);
  // Where the setting is missing, 1 is assumed and props are allowed.
  if (request.room().info()["allowProp"].num(1) == 0) return refused(403, "本局已禁用道具");
  // The range comes first, so counts is not asked for a number outside it; propsId 0 has become -1
  // here.
  if (number < 0 || number >= int(props().size()) || !counts[number].whole()) return refused(404, "道具不足");
  const Prop& prop = props()[std::size_t(number)];
  if (!matchmaking::useProp(request.room(), request.text("targetKanuId"), prop.hearts, prop.addition, prop.seconds))
    return refused(409, "现在不能使用道具");
  // Taken off only now, so a refusal above costs the person nothing.
  counts.set(number, counts[number].whole() - 1);
  return {};
}

// Anywhere stands with config and bag, which do not ask for request.room().
constexpr Operation Operations[] = {
    {"v2/wolf/marry/accept", accept},
    {"v2/wolf/marry/likeList", likes},
    {"v2/wolf/marry/notice", goOn, Operation::Managers},
    {"v2/wolf/marry/tagList", tags},
    {"v2/wolf/marry/tagSave", saveTags},
    {"v2/wolf/vmarry/accept", accept},
    {"v2/wolf/vmarry/config", config, Operation::Anywhere},
    {"v2/wolf/vmarry/loveList", likes},
    {"v2/wolf/vmarry/notice", goOn, Operation::Managers},
    {"v2/wolf/vmarry/propsList", bag, Operation::Anywhere},
    {"v2/wolf/vmarry/startStage", start, Operation::Managers},
    {"v2/wolf/vmarry/tagList", tags},
    {"v2/wolf/vmarry/tagSave", saveTags},
    {"v2/wolf/vmarry/usedProps", useProp},
    {"v2/wolf/vmarry/zoom", enlarge, Operation::Managers},
};

}  // namespace

std::span<const Operation> operations() { return Operations; }

}  // namespace kx::service::matchmaking
