/*
 * Decides who may take, leave or change a seat, stand in the queue, or switch a microphone or
 * camera. The functions check rights and state, let Room make the change, and turn a failure into
 * a code and a text for the phone. Taking a seat oneself, being let up and accepting an invitation
 * mostly meet in sit(), where seat 0 means whichever is free. The guest's seat has its own way,
 * since there the present guest is moved. The table at the end says which paths are for managers.
 */
#include "local_service/answers/operations.h"
#include "local_service/room/Room.h"
#include "local_service/room/SeatedGame.h"
#include "local_service/room/gifts.h"

// Seats, the queue for them, microphones and cameras. The answers are short: what has changed comes as a push to all.
namespace kx::service {
namespace {

// Callers often pass the action itself as the condition: it runs first, and its result chooses
// between an empty answer and the refusal.
Answer unless(bool done, int code, const char* text) { return done ? Answer{} : refused(code, text); }

MicQueue::List queueOf(const Request& request) {
  // Type 2 is the priority list; all other numbers, and so a missing type that reads as 0, mean
  // the common one.
  return request.num("type") == 2 ? MicQueue::Priority : MicQueue::Common;
}

// ---- The queue
Answer showQueue(const Request& request) {
  const MicQueue& queue = request.room().queue();
  const Value gift = request.room().rules()["queue_gift"];
  return {Value::map(
      {{"priority_list", queue.list(MicQueue::Priority)},
       {"common_list", queue.list(MicQueue::Common)},
       {"priority_vgift", gift.isMap() ? gift : Value::map()},
       {"seat",
        Value::map({{"fans_switch", request.kept["switches"]["fans_switch"]}, {"limit", 3}, {"already", 0}})}})};
}

// Whoever pays it gets to the front.
Answer setQueueGift(const Request& request) {
  constexpr int GiftChanged = 513;
  const Value gift = giftRecord(request.text("giftid"));
  const Record fee = Value::map({{"candidateGiftId", gift["id"]},
                                 {"candidateGiftName", gift["name"]},
                                 {"candidateGiftIcon", gift["icon"]},
                                 {"candidateGiftPrice", gift["price"]}});
  request.room().rules().set("queue_gift", fee);
  // The event number goes into a copy. Set on the fee itself, it would end up in the stored rule,
  // which showQueue hands out.
  request.room().push(fee.copy().set("eventid", GiftChanged));
  return {};
}

Answer apply(const Request& request) {
  if (request.room().seats().placeOf(request.me())) return refused(409, "您已在麦上");
  if (request.room().queue().full(MicQueue::Common)) return refused(410, "列队已满，请稍后申请");
  // The role given here is what letUp later finds in the queue as "flagRole", when the manager
  // names none.
  request.room().apply(request.me(), request.num("flag_role"));
  return {};
}

Answer withdraw(const Request& request) {
  request.room().cancel(request.me());
  return {};
}

Answer clear(const Request& request) {
  // Without a person the whole list chosen by "type" is emptied. With one, only he is taken out,
  // and "type" is not read.
  if (request.text("remoteid").empty()) {
    request.room().clearQueue(queueOf(request));
  } else {
    request.room().cancel(request.whom());
  }
  return {};
}

// ---- Seats
Answer sit(const Request& request, const std::string& user, int seat) {
  // Between an invitation and the answer to it the person may have left, so this is asked first.
  if (!request.room().find(user)) return refused(404, "对方已离开房间");
  const int flag = request.num("flag");
  // The seat is tried first, and the reason is sought only when that fails. The checks below
  // therefore describe why it did not work and do not guard the attempt.
  if (request.room().sit(user, {flag, seat})) return {};
  const auto own = request.room().seats().placeOf(user);  // since a first tap; the latest counts
  const bool sits = own && own->flag == flag;
  // A repeated tap counts as success. Somebody on seat 3 who asks for 0 or 3 gets an empty answer;
  // if he asks for 5, he goes on to change() below, unless the game is closed.
  if (sits && (seat == 0 || own->seat == seat)) return {};
  if (request.room().isClosed(flag)) return refused(411, "游戏尚未结束，暂时无法入座");
  if (own && !sits) return refused(409, user == request.me() ? "您已在麦上" : "对方已在麦上");
  // Somebody without a seat has sits false, so change() is not called and he is told that the seat
  // is taken.
  return unless(sits && request.room().change(user, seat), 411, "麦位已被占用");
}

// Seats beside the game are for whoever comes, also when somebody sits there.
Answer takeOpenSeat(const Request& request) {
  const SeatPlace place{request.num("flag"), request.num("seatid")};
  // The seat has to be free before sit() tries it. If the caller himself sits there, he stands up
  // and sits down again.
  if (const Value sitting = request.room().seats().at(place)) request.room().stand(sitting["kanuid"].text());
  return sit(request, request.me(), place.seat);
}

Answer start(const Request& request) {
  const std::string me = request.me();
  // Seats beside the game are settled before any question of rights. For the others a seated game
  // or a manager's rights suffice, and everybody else must have been called.
  if (request.room().seats().isBeside(request.num("flag"))) return takeOpenSeat(request);
  const bool mayTakeAny = seatedGame(request.room()) || request.room().managedBy(me);
  if (!mayTakeAny && !request.room().called(me)) return refused(403, "请先申请上麦");
  return sit(request, me, request.num("seatid"));
}

// The guest's seat is for whomever the host wants there, also when somebody else has it.
Answer seatGuest(const Request& request) {
  Room& room = request.room();
  const std::string user = request.whom();
  if (!room.find(user)) return refused(404, "对方已离开房间");
  const auto own = room.seats().placeOf(user);
  // Only a running round holds a player back. Between rounds he can be moved from his game seat to
  // the guest's.
  if (own && own->flag == room.seats().gameFlag() && room.roundRuns()) return refused(409, "对方正在游戏中");
  const Value guest = room.seats().at({SeatPlace::Guest, 1});
  if (guest) room.stand(guest["kanuid"].text());
  // Both have to stand first: the old guest to free the seat, and the new one to give up any seat
  // he still has.
  room.stand(user);
  room.sit(user, {SeatPlace::Guest, 1});
  return {.text = "邀请成功"};
}

// On a seat of the role for which he was asked, or has applied. Whoever sits already stays where he is.
Answer letUp(const Request& request) {
  constexpr int Any = 0, None = -1;
  if (request.num("flag") == SeatPlace::Guest) return seatGuest(request);
  Room& room = request.room();
  const std::string user = request.whom();
  if (room.seats().placeOf(user)) return sit(request, user, Any);
  // The role in the request goes before the one applied for. With flag_role 0 and 2 in the queue,
  // a free seat for role 2 is sought.
  const int asked = request.num("flag_role"), applied = int(room.queue().find(user)["flagRole"].whole());
  const auto seat = room.game->freeSeat(asked ? asked : applied);
  // No free seat must not become 0, because sit() takes that for any seat.
  return sit(request, user, seat ? seat->seat : None);
}

Answer acceptInvitation(const Request& request) {
  // An invitation that no longer stands gives no right to a seat. One that does lets the person
  // take any seat under the flag he sends.
  if (!request.room().invited(request.me())) return refused(404, "邀请已失效");
  return sit(request, request.me(), 0);
}

Answer refuseInvitation(const Request& request) {
  request.room().refuse(request.me());
  return {};
}

// When a manager who leads the room loses his rights, the phones of all others ask for the host's seat to be freed.
Answer stop(const Request& request) {
  Room& room = request.room();
  const std::string me = request.me(), host = room.host();
  // In the usual case the caller gives up his own seat, whichever it is. Only a request for the
  // host's seat from somebody who is not the host goes on.
  if (request.num("flag") != SeatPlace::Host || host == me) return unless(room.stand(me), 404, "您不在麦上");
  // Others than managers get the same empty answer, but nothing changes.
  if (room.managedBy(me)) room.stand(host);
  return {};
}

Answer takeDown(const Request& request) {
  Room& room = request.room();
  if (!room.stand(request.whom())) return refused(404, "对方不在麦上");
  // The time is noted only after the person has really stood up. It is kept by person, so a later
  // removal replaces the earlier time.
  room.rules().part("taken_down", Value::map()).set(request.whom(), room.unixTime());
  return {};
}

// Nobody is refused the seat that he has.
Answer changeSeat(const Request& request) {
  const auto own = request.room().seats().placeOf(request.me());
  // Room is not asked at all here, as the caller's own seat could otherwise count as occupied.
  if (own && own->flag == request.num("flag") && own->seat == request.num("to")) return {};
  return unless(request.room().change(request.me(), request.num("to")), 411, "麦位已被占用");
}

// ---- Microphones and cameras
using Switch = void (Room::*)(const std::vector<std::string>& users, MediaState status);

// What somebody else has closed, only those who manage the room open again.
template <Switch change>
Answer switchOne(const Request& request, std::string_view device, const char* locked) {
  Room& room = request.room();
  const std::string user = request.whom();
  const Value seat = room.speaker(user);
  // Who closes decides what is stored. One's own device becomes MediaClosed and can be opened
  // again; somebody else's becomes MediaLocked, which its owner can open only if he manages the
  // room.
  const bool own = user == request.me(), open = request.num("status") == 1;
  if (!seat) return refused(404, own ? "您不在麦上" : "对方不在麦上");
  if (!room.managedBy(request.me())) {
    if (!own) return refused(403, "没有权限");
    // Closing a locked device is not refused, only opening it.
    if (open && seat[device].whole() == MediaLocked) return refused(403, locked);
  }
  (room.*change)({user}, open ? MediaOpen : own ? MediaClosed : MediaLocked);
  return {};
}

Answer switchMicrophone(const Request& request) {
  // Method and key must name the same device, since the lock is read by the key and the change
  // made by the method.
  return switchOne<&Room::switchMicrophones>(request, "mic_status", "您已被禁麦");
}

Answer switchCamera(const Request& request) {
  return switchOne<&Room::switchCameras>(request, "video_status", "您的摄像头已被关闭");
}

// Whoever closes all may open his own again.
template <Switch change>
Answer switchAll(const Request& request) {
  Room& room = request.room();
  const bool open = request.num("status") == 1;
  (room.*change)(room.seats().users(), open ? MediaOpen : MediaLocked);
  // The caller was locked with the others one line above. This second change, which has to come
  // after it, turns his lock into a plain closing, provided that he has a seat.
  if (!open && room.seats().placeOf(request.me())) (room.*change)({request.me()}, MediaClosed);
  return {};
}

// clear, takeDown, letUp, setQueueGift and switchAll test no rights themselves and rely on the
// mark Managers. stop and switchOne do their own tests and stand without it.
constexpr Operation SeatOperations[] = {
    {"v2/wolf/cabin/videoSwitch", switchCamera},
    {"v2/wolf/cabin/voiceSwitch", switchMicrophone},
    {"v2/wolf/list/pending", showQueue},
    {"v2/wolf/mic/acceptInvite", acceptInvitation},
    {"v2/wolf/mic/allControl", switchAll<&Room::switchMicrophones>, Operation::Managers},
    {"v2/wolf/mic/apply", apply},
    {"v2/wolf/mic/cancel", withdraw},
    {"v2/wolf/mic/change", changeSeat},
    {"v2/wolf/mic/clear", clear, Operation::Managers},
    {"v2/wolf/mic/down", takeDown, Operation::Managers},
    {"v2/wolf/mic/invite", letUp, Operation::Managers},
    {"v2/wolf/mic/refuseInvite", refuseInvitation},
    {"v2/wolf/mic/sendInvite", letUp, Operation::Managers},
    {"v2/wolf/mic/start", start},
    {"v2/wolf/mic/stop", stop},
    {"v2/wolf/mic/switchManage", switchMicrophone},
    {"v2/wolf/setting/listGift", setQueueGift, Operation::Managers},
    {"v2/wolf/video/switch", switchCamera},
    {"v2/wolf/video/switchAll", switchAll<&Room::switchCameras>, Operation::Managers},
};

}  // namespace

std::span<const Operation> seatOperations() { return SeatOperations; }

}  // namespace kx::service
