/*
 * Shows who is in a room and in which order, what is known of one person, and how people are bound
 * to each other. The lists are ranked first and then cut into pages by one shared function.
 * Profiles and clans start from what the rooms and the guide know, and masks are laid over copies.
 * Where somebody answers a call or a proposal, a timer acts later and looks again at who is still
 * there.
 */
#include <algorithm>
#include <cstdint>
#include <functional>
#include <iterator>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "local_service/answers/hall/boards.h"
#include "local_service/answers/operations.h"
#include "local_service/core/fill.h"
#include "local_service/core/wayTo.h"
#include "local_service/room/Bonds.h"
#include "local_service/room/Room.h"
#include "local_service/room/clans.h"
#include "local_service/room/heat.h"
#include "local_service/town/Friends.h"
#include "local_service/town/RoomGuide.h"
#include "local_service/town/Rooms.h"

// Who is there, in which order.
namespace kx::service {
namespace {

enum Filter : int { Everybody = 1, ByFortune = 2, ByContribution = 3 };

std::vector<Value> ranked(const Room& room, int filter) {
  const Value people = filter == ByContribution ? peopleByContribution(room) : room.people();
  std::vector<Value> users(people.items().begin(), people.items().end());
  if (filter == ByFortune) {
    // The sort is stable, so people of equal level keep the order of the room. A filter that is
    // neither of the two leaves that order as it is.
    std::ranges::stable_sort(users, std::greater(), [](const Value& user) { return user["fortuneLevel"].num(); });
  }
  return users;
}

// Lists and cards have their own names for some of it.
Value rowOf(const Value& user) {
  return user.copy()
      .set("fortune_level", user["fortuneLevel"])
      .set("fortune_icon", user["fortuneIcon"])
      .set("flag", user["listBadge"]);
}

Answer page(const Request& request, const std::vector<Value>& users) {
  // With 10 people, index 4 and count 3, the rows are 4, 5 and 6, and since 4 + 3 is below 10,
  // remain is 1. A negative index begins at 0. Without a count everything from the index on is
  // given. An index past the end gives no rows and remain 0.
  const int from = std::max(request.num("index"), 0);
  const int count = request.fields.has("count") ? std::max(request.num("count"), 0) : static_cast<int>(users.size());
  Record lists = Value::list();
  for (int i = from; i < static_cast<int>(users.size()) && i < from + count; ++i) lists.add(rowOf(users[i]));
  const bool more = from + lists.size() < static_cast<int>(users.size());
  return {Value::map({{"index", from}, {"remain", more ? 1 : 0}, {"lists", lists}})};
}

Answer listOnline(const Request& request) { return page(request, ranked(request.room(), request.num("filter"))); }

// Of all time: with what each gave on earlier days, by which he has become wealthy.
Answer listContributions(const Request& request) {
  constexpr int AllTime = 2, OfALevel = 260;
  std::vector<Value> users = ranked(request.room(), ByContribution);
  if (request.num("type") != AllTime) return page(request, users);
  for (Value& user : users) {
    const std::int64_t level = user["fortuneLevel"].whole();
    // Somebody of level 10 who gave 500 today stands at 500 + 260 * 100 = 26,500. The copy keeps
    // this sum out of the room's own record of him.
    user = user.copy().set("contribute", user["contribute"].whole() + OfALevel * level * level);
  }
  // The added sums can turn the order round, so the ranking of today doesn't do any more.
  std::ranges::stable_sort(users, std::greater(), [](const Value& user) { return user["contribute"].whole(); });
  return page(request, users);
}

Answer listInvitable(const Request& request) {
  std::vector<Value> users = ranked(request.room(), request.num("filter"));
  // Taken out before the page is cut, so index and remain count just those who can be invited.
  std::erase_if(users, [&](const Value& user) {
    const std::string id = user["kanuid"].text();
    return id == request.me() || request.room().seats().placeOf(id);
  });
  return page(request, users);
}

Answer showUser(const Request& request) {
  const Value user = request.rooms.person(request.whom());
  return user ? Answer{user} : refused(404, "用户不存在");
}

// Whoever has asked for it is glad of a yes.
Answer answerInvitation(const Request& request) {
  const std::string partner = request.text("targetKanuid");
  // Anything but a yes, and a partner whom nobody knows, gets an empty answer and changes nothing.
  if (request.num("type") != 1 || !request.rooms.person(partner)) return {};
  request.rooms.bonds().adopt(request.me(), partner);
  // The bond holds without a room, too; the partner's words need one.
  if (const Room* room = request.rooms.visitedBy(request.me())) request.rooms.speakSoon(*room, partner, "promises");
  return {};
}

// The person says yes to somebody who wants to learn from her, or to teach her.
Answer joinSect(const Request& request) {
  constexpr int Learns = 1;
  request.rooms.bonds().teach(request.text("remoteid"), request.num("type") == Learns);
  return {};
}

// Nobody is offered as an apprentice who already belongs to the person's sect.
Answer offerApprentice(const Request& request) {
  const Value sect = request.rooms.bonds().ofPerson()["sect"];
  // The flag is 1 for somebody outside the sect and 0 for a member.
  return {request.data().set("flag", int(!sect.has(request.row["user_info"]["kanuid"].text())))};
}

Answer showBonds(const Request& request) {
  Record data = request.data();
  const Value bonds = request.rooms.bonds().ofPerson();
  // Just these kinds are laid over the prepared answer; what else the bonds hold isn't passed on.
  for (const std::string_view kind : {"auction", "dating", "marry"}) data.set(kind, bonds[kind]);
  return {data};
}

// Where sections of a card lead, whoever has them.
constexpr std::pair<std::string_view, std::string_view> WaysOfCards[] = {
    {"gift_wall", "[礼物藏馆|url|https://pages.starnight.example/gift_wall]"},
    {"host", "[主持等级|url|https://pages.starnight.example/host_level]"}};

// One's own levels have tags, unless one has switched them off.
void addLevels(const Request& request, Record own) {
  const Value labels = request.kept["labels"], strength = strengthOf(request)["level"];
  // First everything about charm is merged in, then the tag is taken out if it is switched off.
  // The other way round the merge could bring it back. Changes to own reach the profile of the
  // caller.
  own.merge(charmOf(request));
  if (labels["charmLabel"].num() == 0) own.remove("charm_level");
  if (labels["brushGiftLabel"].num() == 1)
    own.set("flush_level", strength).set("flush_icon", "flush_" + strength.text());
}

// For the user card: what is known of somebody, and what he and the viewer are in the room.
Answer showProfile(const Request& request) {
  const Value user = request.rooms.person(request.whom());
  if (!user) return refused(404, "用户不存在");
  enum Role : int { Nobody, Owner, Manager };
  // Without a named room this stays empty, and roleOf then finds neither an owner nor managers in
  // it.
  const Value room = request.named ? request.room().info() : Value();
  const auto roleOf = [&room](const std::string& id) {
    const auto managers = room["manager_lists"].items();
    // The owner is asked for first, so he counts as the owner even if he is in the list of
    // managers as well.
    if (sameId(room["owner"], id)) return Owner;
    return std::any_of(managers.begin(), managers.end(), [&id](const Value& manager) { return sameId(manager, id); })
               ? Manager
               : Nobody;
  };
  const bool isOwn = request.whom() == request.me();
  const Value usual = Value::map({{"age", 21}, {"charm_level", 3}, {"charm_diff", 1200}});
  // What is merged later wins: the usual age of 21 stays just if neither the row nor the person's
  // own profile gives another.
  Record profile = Value::map({{"user_info", usual.copy().merge(rowOf(user)).merge(user["profile"])}});
  if (isOwn) addLevels(request, profile.part("user_info"));
  if (request.rooms.friends().isFollowed(request.whom())) profile.part("user_info").set("is_follow", 1);
  // One's own mask is known from what is kept, even outside a room. That of others is seen just in
  // the named room.
  const bool hides = isOwn && request.kept["status"]["isMask"].num() == 1;
  if (hides || (request.named && request.room().find(request.whom())["maskState"].num() == 1))
    profile.part("user_info").merge(maskFace());
  if (hides) profile.set("setting_goto", wayToPage("person_set"));
  profile.merge(user["card"]);
  for (const auto& [section, way] : WaysOfCards) {
    // Asking first whether the section is there keeps part from adding one to a card that lacks
    // it. It has to come after the card is merged in.
    if (profile.has(section)) profile.part(section).set("goto_url", way);
  }
  if (const Value cub = request.rooms.bonds().cubOf(request.whom())) profile.set("wolf_baby_cp", cub);
  return {profile.set("role_info", Value::map({{"local", roleOf(request.me())}, {"remote", roleOf(request.whom())}}))};
}

// The guide knows no masks that are only worn here.
Value clansIn(const Request& request) {
  // The masks are written deep inside, into the rows of each clan, so a clone is needed to leave
  // the guide's own lists as they are.
  Record clans = request.rooms.guide().clans(request.room().id()).clone();
  for (const std::string& clan : clans.keys()) {
    for (Record& user : clans.part(clan).part("here").parts())
      if (request.room().find(user["kanuid"].text())["maskState"].num() == 1) user.merge(maskFace());
  }
  return clans;
}
// All three views begin with the same masked lists, so a mask holds in each of them.
Answer showClans(const Request& request) { return {clansShown(clansIn(request), request.text("family_id"))}; }
Answer listClan(const Request& request) { return {clanHere(clansIn(request), request.text("family_id"))}; }
Answer listCallable(const Request& request) { return {callableClan(clansIn(request))}; }

// Whoever is called comes as soon as he has read it.
Answer callMember(const Request& request) {
  constexpr double OnHisWay = 4;
  static constexpr std::string_view Words[] = {"召唤收到，我来了", "集合！座位在哪？", "刚忙完，来支援啦"};
  const Value called = request.rooms.person(request.text("kanuid"));
  if (!called) return refused(404, "用户不存在");
  if (request.room().find(request.text("kanuid"))) return refused(409, called["name"].text() + "已经在房间里了");
  // This runs four seconds later, when the request is over. So the two people are captured by
  // value, and just the rooms by reference; they have to outlive the timer.
  request.rooms.later(request.room(), OnHisWay, [called, caller = request.me(), &rooms = request.rooms](Room& there) {
    const std::string id = called["kanuid"].text();
    // Meanwhile the caller may have left, or the other may have come by himself. In both cases
    // nothing more happens.
    if (!there.find(caller) || there.find(id)) return;
    there.enter(called);
    // The room may not have let him in, and then there is nobody to greet.
    if (!there.find(id)) return;
    there.greet(called);
    // The number of people picks the words: with 11 there, 11 % 3 is 2, the third line.
    there.say(called, Value::map({{"text", Words[there.people().size() % int(std::size(Words))]}}));
    // Comes after the entry, so that the newcomer counts for the majority, too.
    occupyByMajority(there, there.find(caller)["badge"], std::int64_t(rooms.now()));
  });
  return {};
}

// Whoever has asked for the person's hand is glad of it, if he is there. In the hall they are a couple without a word.
Answer takeHand(const Request& request) {
  constexpr double Breath = 1.5;
  const std::string asker = request.text("rekanuid");
  Bonds& bonds = request.rooms.bonds();
  const Room* room = request.rooms.visitedBy(request.me());
  if (!room) {
    // An asker who is unknown or belongs to another gets no bond, and the answer is the same empty
    // one.
    if (request.rooms.person(asker) && !bonds.belongsToAnother(asker)) bonds.unite(asker, request.me(), 0);
    return {};
  }
  request.rooms.later(*room, Breath, [me = request.me(), asker](Room& there) {
    const Value user = there.find(asker), glad = there.rules()["hands"][asker];
    // After the pause all of it is checked again: the asker is still here, the room still holds
    // his proposal, and the person hasn't left.
    if (!user || !glad || !there.find(me)) return;
    there.unite(user, there.find(me));
    there.say(user, glad["line"]);
    // The packet kept with the proposal is a pattern, into which the asker and the present time
    // are filled.
    there.push(fill(glad["packet"], Value::map({{"who", user}, {"now", std::int64_t(there.unixTime())}})));
  });
  return {};
}

constexpr Operation PeopleOperations[] = {
    {"v2/activity/marry/inviteResponse", takeHand, Operation::Anywhere},
    {"v2/wolf/family/call", callMember},
    {"v2/wolf/family/callList", listCallable, Operation::Outside},
    {"v2/wolf/family/occupyList", listClan, Operation::Outside},
    {"v2/wolf/family/occupyRoom", showClans, Operation::Outside},
    {"v2/wolf/list/online", listOnline},
    {"v2/wolf/mic/inviteList", listInvitable, Operation::Managers},
    {"v2/wolf/rank/contribute", listContributions},
    {"v2/wolf/room/getJoinUserInfo", showUser, Operation::Anywhere},
    {"v2/wolf/teacher/changeRelation", joinSect, Operation::Anywhere},
    {"v2/wolf/teacher/hasApprenticeFlag", offerApprentice, Operation::Anywhere},
    {"v2/wolf/user/myRelation", showBonds, Operation::Anywhere},
    {"v2/wolf/user/profile", showProfile, Operation::Anywhere},
    {"v3/wolf/baby/handleInvite", answerInvitation, Operation::Anywhere},
};

}  // namespace

std::span<const Operation> peopleOperations() { return PeopleOperations; }

}  // namespace kx::service
