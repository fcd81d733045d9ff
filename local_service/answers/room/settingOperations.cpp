/*
 * Shows and changes how a room is set up: name, cover, game, password, background, managers and
 * blacklist. What phones need on entering goes into info(), what governs the room into rules(),
 * and what only the settings page shows into the "settings" part of the rules. A few switches are
 * written into the stored answers of other paths, where phones find them later. Some changes are
 * also pushed to those present, while a new name or cover first goes through review(). managersOf
 * joins the list of managers with their appointments and serves the room's cards as well.
 */
#include "local_service/answers/operations.h"
#include "local_service/room/Room.h"
#include "local_service/room/SeatedGame.h"
#include "local_service/room/managers.h"
#include "local_service/town/Rooms.h"

// What those who run a room change about it.
namespace kx::service {
namespace {

// What only the settings show lies apart from what phones get when they enter.
Record kept(Room& room) { return room.rules().part("settings", Value::map()); }
// The record belongs to the room and is no copy: setGroup writes through it.
Record kept(const Request& request) { return kept(request.room()); }

Answer showSettings(const Request& request) {
  const Value& info = request.room().info();
  Record managers = managersOf(request).copy();
  // managersOf puts the owner first, and the page lists only those whom he appointed. The copy
  // leaves the list that managersOf gave untouched.
  managers.removeAt(0);
  for (Record& manager : managers.parts()) {  // the list says when each was here last
    // Whoever is in the room now gets the present time. The others keep the time that managersOf
    // gave them.
    if (request.room().find(manager["kanuid"].text())) manager.set("time", std::int64_t(request.rooms.unixTime()));
  }
  Record all = Value::map({{"name", info["room_name"]},
                           {"showCid", info["show_roomid"]},
                           {"password", request.room().rules()["password"].text()},
                           {"cover", info["room_cover"]},
                           {"notice", info["room_notice"].text()},
                           {"type", info["model_type"]},
                           {"barrage", info["barrage"]},
                           {"manager", managers.size()},
                           {"black", kept(request)["blacks"].size()},
                           {"hide", Value::list()},
                           {"group", ""}});
  // The order counts. Stored settings replace the defaults above, such as the empty "group". The
  // finished managers come last, because the settings hold a "managers" list of their own, the
  // bare appointments, which would otherwise win.
  return {all.merge(kept(request)).set("managers", managers)};
}

// Visitors are brought to rooms where people talk.
Answer setGame(const Request& request) {
  request.rooms.changeGame(request.room(), request.num("model"));
  // The question is asked after the change, so that it is about the new game and not the one
  // before.
  if (seatedGame(request.room())) endFlowCard(request);
  return {};
}

// Name and notice share one event number; the key sent with it, "name" or "notice", tells the
// phone which of them changed.
enum SettingEvent : int { NameOrNoticeChanged = 502, FlushSwitched = 595 };

Answer setNotice(const Request& request) {
  const std::string notice = request.text("notice");
  request.room().info().set("room_notice", notice);
  request.room().push(Value::map({{"eventid", NameOrNoticeChanged}, {"notice", notice}}));
  return {};
}

Answer setName(const Request& request) {
  // The change is handed over as a function and made when review() calls it. The name is captured
  // by value, so the function needs nothing from the request by then. The empty answer says
  // nothing about the outcome.
  request.rooms.review(request.room(), [name = request.text("title")](Room& room) {
    room.info().set("room_name", name);
    room.push(Value::map({{"eventid", NameOrNoticeChanged}, {"name", name}}));
  });
  return {};
}

Answer setCover(const Request& request) {
  request.rooms.review(request.room(),
                       [cover = request.text("guid")](Room& room) { room.info().set("room_cover", cover); });
  return {};
}

Answer setBarrage(const Request& request) {
  Record info = request.room().info();
  info.set("barrage", request.num("status"));
  return {};
}

Answer setFlush(const Request& request) {
  const int state = request.num("state");
  // The state is stored before the push, so the room already holds what the phones are told.
  request.room().info().set("flush_switch", state);
  request.room().push(Value::map({{"eventid", FlushSwitched}, {"state", state}}));
  return {};
}

// The person takes this along into every room.
Answer showEffects(const Request& request) {
  const Value choice = Value::map({{"simpleScreen", request.num("userSwitch")}});
  // This local name hides the function kept() above: here it is the person's record, there the
  // room's settings.
  Record kept = request.kept;
  // join and joinHut merge this part into the info of each room entered later. The next line does
  // the same for the room where the person is now, if there is one.
  kept.part("in_rooms").merge(choice);
  if (Room* const room = request.rooms.visitedBy(request.me())) room->info().merge(choice);
  return {choice};
}

// Whoever is there sees it at once, and whoever comes later finds it.
Answer setBackground(const Request& request) {
  enum Change : int { Set = 1, Reset = 2 };
  constexpr int BackgroundChanged = 589;
  const std::string moving = request.text("svgaUrl");
  // A reset goes before both addresses, and the moving picture before the still one. With type 1,
  // an empty svgaUrl and "a" as bgUrl, "a" is chosen.
  const std::string chosen = request.num("type") == Reset ? "background_night"
                             : moving.empty()             ? request.text("bgUrl")
                                                          : moving;
  Record info = request.room().info();
  const std::string game = info["model_type"].text();
  const Value list = Value::list({chosen});
  // Each game keeps its own background, so a change of game does not lose the others. Game "14"
  // has the list one level deeper, as {"stage_one": [chosen]}; for the rest the list itself is
  // stored.
  info.part("room_background", Value::map()).set(game, game == "14" ? Value::map({{"stage_one", list}}) : list);
  request.room().push(Value::map({{"eventid", BackgroundChanged}, {"newRoomBackground", chosen}}));
  return {};
}

Answer listBackgrounds(const Request& request) {
  // Visitors may see the list too, so the answer tells the phone whether its owner may choose from
  // it.
  return {request.data().set("canChange", int(request.room().managedBy(request.me())))};
}

Answer setPassword(const Request& request) {
  const std::string password = request.text("password");
  Record rules = request.room().rules();
  // An empty password takes the lock away. It is stored as an empty Value and not as empty text,
  // since needsPassword asks has() and does not look at the text.
  rules.set("password", password.empty() ? Value() : Value(password));
  // Only a new password ends the flow card; taking one away does not touch it.
  if (!password.empty()) endFlowCard(request);
  return {};
}

// ---- Switches that the "more" panel reads when it opens
void configure(const Request& request, std::string_view key) {
  // This writes into the room's stored answer for another path, so the key must be spelled as that
  // answer has it.
  request.room().answer("v2/wolf/room/configInfo").set(key, request.num("status"));
}

Answer switchCars(const Request& request) {
  configure(request, "room_car_config");
  return {};
}

Answer switchCommandBags(const Request& request) {
  constexpr int SwitchChanged = 565, CommandBags = 1;
  configure(request, "bag_command_status");
  // Unlike the switch for cars, this one is also pushed to the phones that are already in the
  // room.
  request.room().push(
      Value::map({{"eventid", SwitchChanged}, {"type", CommandBags}, {"status", request.num("status")}}));
  return {};
}

// The room's card shows it, whether the room has a grade or not.
Answer setGroup(const Request& request) {
  for (const Value& group : kept(request)["groups"].items()) {
    // If no group has the wanted id, the loop ends with nothing changed, and the answer is the
    // same empty one.
    if (!sameId(group["gid"], request.fields["gid"])) continue;
    constexpr int Joined = 1;
    // The additions go into a copy, so the entries that listGroups shows stay as they were.
    const Value linked = group.copy().set("avatar", group["photos"]).set("flag", Joined);
    kept(request).set("group", group["name"]);
    // The two answers spell the key differently, "union_group" and "unionGroup", and both have to
    // be set, or one of the pages would lack the group.
    request.room().answer("v2/wolf/room/profile").set("union_group", linked);
    request.room().answer("v3/wolf/hierarchy/index").set("unionGroup", linked);
  }
  return {};
}

Answer listGroups(const Request& request) { return {Value::map({{"list", kept(request)["groups"]}})}; }

constexpr int Added = 1;  // all else removes

Answer changeManagers(const Request& request) {
  const Value user = request.rooms.person(request.whom());
  // Here the person must be known for a removal too, which is not so in changeBlacklist.
  if (!user) return refused(404, "用户不存在");
  const bool isAppointed = request.num("type") == Added;
  changeManager(request.room(), user, isAppointed);
  // The person speaks up only on being appointed, and after the change has been made.
  if (isAppointed) request.rooms.speakSoon(request.room(), request.whom(), "appointed");
  return {};
}

Answer kick(const Request& request) {
  if (request.whom() == request.me()) return refused(403, "不能踢出自己");
  request.room().throwOut(request.whom());
  return {};
}

Answer changeBlacklist(const Request& request) {
  const bool isAdded = request.num("type") == Added;
  Value user = request.rooms.person(request.whom());
  if (!user && isAdded) return refused(404, "用户不存在");
  // For a removal a record with nothing but the id is enough.
  if (!user) user = Value::map({{"kanuid", request.whom()}});  // somebody who has left the app can still be pardoned
  // Only adding oneself is refused; taking oneself off the list is not.
  if (isAdded && request.whom() == request.me()) return refused(403, "不能拉黑自己");
  changeList(request.room(), "blacks", user, isAdded, 1000);
  // Adding also takes the person out of the room. Removing only shortens the list and does not
  // bring him back.
  if (isAdded) request.room().leave(request.whom());
  return {};
}

// Nearly all functions here leave the question of rights to the mark Managers. showEffects changes
// only the person's own view, and listBackgrounds only reads, so they are open to others.
constexpr Operation SettingOperations[] = {
    {"union/center/alterSimpleScreen", showEffects, Operation::Anywhere},
    {"v2/wolf/bag/commandSwitch", switchCommandBags, Operation::Managers},
    {"v2/wolf/nobility/carSwitch", switchCars, Operation::Managers},
    {"v2/wolf/room/block", changeBlacklist, Operation::Managers},
    {"v2/wolf/room/kick", kick, Operation::Managers},
    {"v2/wolf/room/manager", changeManagers, Operation::Managers},
    {"v2/wolf/setting/barrage", setBarrage, Operation::Managers},
    {"v2/wolf/setting/getGroup", listGroups, Operation::Managers},
    {"v2/wolf/setting/setGroup", setGroup, Operation::Managers},
    {"v2/wolf/setting/settingInfo", showSettings, Operation::Managers},
    {"v2/wolf/setting/updateCover", setCover, Operation::Managers},
    {"v2/wolf/setting/updateModel", setGame, Operation::Managers},
    {"v2/wolf/setting/updateNotice", setNotice, Operation::Managers},
    {"v2/wolf/setting/updatePwd", setPassword, Operation::Managers},
    {"v2/wolf/setting/updateTitle", setName, Operation::Managers},
    {"v3/wolf/giftFlush/alterSwitch", setFlush, Operation::Managers},
    {"v3/wolf/room/roomBgList", listBackgrounds, Operation::Outside},
    {"v3/wolf/room/setRoomBg", setBackground, Operation::Managers},
};

}  // namespace

Value managersOf(const Request& request) {
  const Value info = request.room().info(), appointments = request.room().rules()["settings"]["managers"];
  // The owner has to stay at the front, since showSettings removes the first entry to get rid of
  // him.
  Record managers = Value::list({request.rooms.person(info["owner"].text())});
  for (const Value& id : info["manager_lists"].items()) {
    // The time of appointment belongs to this room only, so it is set on a copy and not in the
    // person's own record.
    Record manager = request.rooms.person(id.text()).copy();
    for (const Value& appointed : appointments.items()) {
      // A manager without an entry in the appointments keeps whatever his record says. If there
      // were two entries for him, the later one would count.
      if (sameId(appointed["kanuid"], id)) manager.set("time", appointed["time"]);
    }
    managers.add(manager);
  }
  return managers;
}

std::span<const Operation> settingOperations() { return SettingOperations; }

}  // namespace kx::service
