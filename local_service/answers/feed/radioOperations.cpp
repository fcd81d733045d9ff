/*
 * Answers the requests about the radio shows of the feed. The table at the end ties each path to a
 * function, which looks for the show, checks what the person may do there and leaves the work to
 * Radio or RadioShow. Whatever a listener may not do goes through managedBy, and when that gives
 * nothing, noSay picks the refusal. The requests of the app's own room work on the visited show
 * instead, so enter has to succeed before live and say have anything to answer with.
 */
#include "local_service/answers/feed/postAnswers.h"
#include "local_service/answers/operations.h"
#include "local_service/feed/Radio.h"
#include "local_service/feed/RadioShow.h"
#include "local_service/town/Rooms.h"
#include "platform/values/Json.h"

// The radio of the feed. Most requests name no room: they are about the show in which the person is.
namespace kx::service {
namespace {

Answer over() { return refused(404, "电台节目已结束"); }
Answer done(bool isDone) { return isDone ? Answer{} : refused(404, "TA已不在电台"); }

RadioShow* showOf(const Request& request) { return request.rooms.radio().show(request.text("roomId")); }
// What a listener may not do.
RadioShow* managedBy(const Request& request) {
  // Null stands for two cases, no show and a mere listener. Callers hand the request on to noSay,
  // which tells them apart.
  RadioShow* show = showOf(request);
  return show && show->role() != RadioShow::Listener ? show : nullptr;
}
// Only for use after managedBy gave null. It looks the show up again: if there is one, the person
// lacked the right (403), otherwise the show is over (404).
Answer noSay(const Request& request) { return showOf(request) ? refused(403, "没有权限") : over(); }

Answer create(const Request& request) {
  const RadioShow* show = request.rooms.radio().create(request.text("title"), request.text("desc"));
  return {Value::map({{"roomId", show->id()}, {"title", request.text("title")}})};
}
Answer edit(const Request& request) {
  RadioShow* show = managedBy(request);
  if (!show) return noSay(request);
  show->edit(request.text("title"), request.text("desc"));
  return {};
}
Answer end(const Request& request) {
  const RadioShow* show = managedBy(request);
  if (!show) return noSay(request);
  request.rooms.radio().end(*show);
  return {};
}

// ---- Votes

Answer startVote(const Request& request) {
  RadioShow* show = managedBy(request);
  if (!show) return noSay(request);
  // The choices come as JSON text within a single field, so they are parsed before the show gets
  // them.
  show->startVote(request.text("title"), parseJson(request.text("choices")));
  finishTask(request, "vote");
  return {};
}
Answer vote(const Request& request) {
  RadioShow* show = showOf(request);
  // A missing show ends as an empty vote too, and so gets the same refusal as a vote that the show
  // didn't take.
  const Value vote = show ? show->vote(request.num("choice")) : Value();
  if (!vote) return refused(404, "投票已结束，或你已投过票");
  // Requests count the choices from 1, the list from 0: choice 2 reads choices[1].
  const std::string choice = vote["choices"][request.num("choice") - 1]["text"].text();
  return {Value::map({{"vote", vote}, {"msg", Value::map({{"text", "我投给了「" + choice + "」"}})}})};
}

// ---- People

Answer queue(const Request& request) {
  const RadioShow* show = managedBy(request);
  return show ? Answer{Value::map({{"list", show->applicants()}})} : noSay(request);
}
Answer permit(const Request& request) {
  RadioShow* show = managedBy(request);
  if (!show) return noSay(request);
  // The speaker's record is wanted for the name in the message. An empty one becomes the 404 of
  // done(false).
  const Value speaker = show->permit(request.text("userId"));
  return speaker ? Answer{Value::map(), 0, speaker["name"].text() + "已上麦"} : done(false);
}
Answer silence(const Request& request) {
  RadioShow* show = managedBy(request);
  return show ? done(show->silence(request.text("userId"))) : noSay(request);
}
Answer remove(const Request& request) {
  RadioShow* show = managedBy(request);
  return show ? done(show->remove(request.text("userId"))) : noSay(request);
}
Answer card(const Request& request) {
  // showOf and not managedBy, since a listener may ask for a card as well.
  const RadioShow* show = showOf(request);
  return show ? Answer{show->card(request.text("userId"))} : over();
}

// ---- The app's own room: it comes, asks how things stand, writes and goes.

Answer live(const Request& request) {
  const Radio& radio = request.rooms.radio();
  return radio.visited() ? Answer{radio.visited()->live(radio.now())} : over();
}
Answer enter(const Request& request) {
  // The order matters: live reads the visited show, which is there only once enter has succeeded.
  return request.rooms.radio().enter(request.text("roomId")) ? live(request) : over();
}
Answer say(const Request& request) {
  const Radio& radio = request.rooms.radio();
  if (!radio.visited()) return over();
  radio.visited()->say(request.text("text"));
  return live(request);
}
// It may come late, when he is in another show already.
Answer leave(const Request& request) {
  Radio& radio = request.rooms.radio();
  const std::string left = request.text("roomId");
  // Without a roomId he leaves whatever show he is in. With one, it must be the visited show: if
  // he went from A to B, a late request for A changes nothing and gets an empty answer.
  return left.empty() || (radio.visited() && radio.visited()->id() == left) ? Answer{radio.leave()} : Answer{};
}

// Two paths end in "kick" and differ in effect: the one under mic calls silence, the one under
// room/manage calls remove.
constexpr Operation RadioOperations[] = {
    {"v4/nimbus/radio/room/create", create, Operation::Anywhere},
    {"v4/nimbus/radio/room/edit", edit, Operation::Anywhere},
    {"v4/nimbus/radio/room/manage/killroom", end, Operation::Anywhere},
    {"v4/nimbus/radio/room/newvote", startVote, Operation::Anywhere},
    {"v4/nimbus/radio/room/vote", vote, Operation::Anywhere},
    {"v4/nimbus/radio/mic/queue", queue, Operation::Anywhere},
    {"v4/nimbus/radio/mic/permit", permit, Operation::Anywhere},
    {"v4/nimbus/radio/mic/kick", silence, Operation::Anywhere},
    {"v4/nimbus/radio/room/manage/kick", remove, Operation::Anywhere},
    {"v4/nimbus/radio/room/minicard", card, Operation::Anywhere},
    {"v4/nimbus/radio/room/enter", enter, Operation::Anywhere},
    {"v4/nimbus/radio/room/live", live, Operation::Anywhere},
    {"v4/nimbus/radio/room/say", say, Operation::Anywhere},
    {"v4/nimbus/radio/room/leave", leave, Operation::Anywhere},
};

}  // namespace

std::span<const Operation> radioOperations() { return RadioOperations; }

}  // namespace kx::service
