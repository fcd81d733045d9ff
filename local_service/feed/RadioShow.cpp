/*
 * Plays a radio show pace by pace. For each pace goOn() or goOnAlone() lets guests in, moves an
 * open vote on, and then lets the talk add at most one message: an answer to the person, a line of
 * a story, a planned line, the host's words or chatter. What is due waits in m_said, m_stories and
 * m_lines until the talk gets to it, and m_pause spaces out the rest. Users move between
 * m_speakers and m_listeners, and m_heardBy has to follow each move, since it counts listeners but
 * not speakers.
 */
#include "local_service/feed/RadioShow.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "local_service/core/lists.h"
#include "local_service/feed/Waves.h"
#include "platform/values/Text.h"

namespace kx::service {
namespace {

constexpr int KeptMessages = 40, ShownInFeed = 3;
// ApplicantEvery has to be a multiple of GuestEvery, since only a guest whose turn it is can ask:
// of those at paces 0, 2, 4 and 6 the ones at 0 and 4 do.
constexpr int VoteAfter = 2, GuestEvery = 2, ApplicantEvery = 4;  // in paces
constexpr int LeastPause = 3, Pauses = 6, PauseAlone = 3;         // alone everything takes so many times as long
constexpr int HostEvery = 3;                                      // in between others write
constexpr int SilentAfter = 12;                                   // paces, when nobody has spoken
constexpr int MostApplicants = 5;

// Goes round: there is always a next one.
Value next(const Value& list, int at) { return list.empty() ? Value() : list[at % list.size()]; }

int placeOfPerson(const Value& people, std::string_view id) {
  for (int i = 0; i < people.size(); ++i) {
    if (people[i]["userId"].text() == id) return i;
  }
  return -1;
}

bool take(Record& people, std::string_view id) {
  const int at = placeOfPerson(people, id);
  if (at >= 0) people.removeAt(at);
  return at >= 0;
}

Value latest(const Value& list, int count) { return partOf(list, list.size() - count, count); }

Value makeButton(std::string_view text, std::string_view type, bool isBright, std::string_view action = "") {
  return Value::map({{"text", text},
                     {"textColor", isBright ? "255,255,255" : "50,51,51"},
                     {"bgColor", isBright ? "78,127,255" : "241,243,248"},
                     {"type", type},
                     {"action", action}});
}

std::string profileOf(std::string_view user) {
  return pageGoto("NimbusProfilePage.vela", Value::map({{"userId", user}, {"source", "radio"}}));
}

}  // namespace

// The town is kept by reference and asked for people at once, so it has to be filled before and to
// outlive the show. A file with 30 minutes puts the beginning 1800 seconds back. Its listeners are
// guests, too, so that those who leave can come back in their turn.
RadioShow::RadioShow(const Value& file, Town& town, double now)
    : m_town(town),
      m_id(file["roomId"].text()),
      m_role(Role(file["role"].whole(Listener))),
      m_begun(now - file["minutes"].num() * 60),
      m_toWarden(file["toWarden"].text()),
      m_host(m_town.people(file["host"].text())),
      m_guests(joined(file["guests"], file["listeners"])),
      m_plannedVote(file["vote"]),
      m_lines(file.has("lines") ? file["lines"].clone() : Value::list()),
      m_says(file["says"], unsigned(town.chance())),
      m_title(file["title"].text()),
      m_desc(file["desc"].text()),
      m_heardBy(int(file["heardBy"].whole())) {
  for (const Value& letter : file["letters"].items()) m_letters.push_back(letter.text());
  std::ranges::shuffle(m_letters, town.chance);
  m_speakers.add(m_host);
  // The number of the file isn't raised here, since it includes these listeners.
  for (const Value& listener : file["listeners"].items()) m_listeners.add(m_town.people(listener.text()));
  for (const Value& applicant : file["applicants"].items())
    m_applicants.add(m_town.people(applicant.text()).copy().set("hasDone", 0));
  // Comes last, since writeNextLine() passes over lines whose writer isn't among the speakers or
  // listeners yet.
  for (int i = 0; i < int(file["written"].whole()); ++i) writeNextLine();
}

// ---- What others see

Value RadioShow::station() const {
  Record faces = Value::list(), messages = Value::list();
  for (const Value& listener : latest(m_listeners, ShownInFeed).items()) faces.add(listener["avatar"]);
  for (const Value& message : latest(m_messages, ShownInFeed).items())
    messages.add(Value::map({{"msg", message["text"]}, {"avatar", message["from"]["avatar"]}}));
  const std::string heard = std::to_string(m_heardBy) + "人正在听";
  return Value::map({{"type", 2},
                     {"roomId", m_id},
                     {"title", m_title},
                     {"host", m_town.people(m_host["userId"].text())},
                     {"audience", Value::map({{"audienceDesc", heard}, {"audienceAvatars", faces}})},
                     {"messages", messages}});
}

// By the names that they have now: the person may have given them others.
Value RadioShow::known(const Value& people) const {
  Record out = Value::list();
  for (const Value& each : people.items()) out.add(each.copy().merge(m_town.people(each["userId"].text())));
  return out;
}

Value RadioShow::live(double now) const {
  Record messages = Value::list();
  for (const Value& message : m_messages.items())
    messages.add(message.copy().set("from", m_town.people(message["from"]["userId"].text())));
  // Whoever was permitted to speak stays in the list with hasDone 1 and no longer counts as
  // waiting.
  const auto waiting =
      std::ranges::count_if(m_applicants.items(), [](const Value& a) { return a["hasDone"].num() == 0; });
  return Value::map({{"roomId", m_id},
                     {"title", m_title},
                     {"desc", m_desc},
                     {"role", int(m_role)},
                     {"minutes", int((now - m_begun) / 60)},
                     {"heardBy", m_heardBy},
                     {"speakers", known(m_speakers)},
                     {"listeners", known(m_listeners)},
                     {"messages", messages},
                     {"waiting", int(waiting)},
                     {"vote", m_vote.show()}});
}

Value RadioShow::summary(double now) const {
  // m_came is filled by join() alone, each user once, so coming back doesn't raise the audience.
  // m_written also counts messages that the room has dropped.
  return Value::map({{"host", m_host},
                     {"roomTitle", m_title},
                     {"hostDuration", int((now - m_begun) / 60)},
                     {"audienceCount", std::ssize(m_came)},
                     {"msgCount", m_written}});
}

Value RadioShow::card(std::string_view user) const {
  Record card = m_town.people(user).copy();
  if (user == m_town.me) {
    card.set("leftButton", makeButton("我的流星", "2", false, pageGoto("ProfileMeteorTaskPage.vela", Value::map())));
    return card.set("rightButton", makeButton("查看主页", "2", true, profileOf(user)));
  }
  card.set("leftButton", button(user));
  return card.set("rightButton", makeButton("@TA", "1", true));
}

// Nobody can be sent away by those who only listen, and nobody sends the host away.
Value RadioShow::button(std::string_view user) const {
  if (m_role == Listener || m_host["userId"].text() == user) return makeButton("查看主页", "2", false, profileOf(user));
  return placeOfPerson(m_speakers, user) >= 0 ? makeButton("强制下麦", "3", false) : makeButton("踢出电台", "4", false);
}

// ---- What happens

void RadioShow::goOn() {
  comeAndVote();
  goOnTalking(true);
  // True once, at the third pace that the person hears.
  if (m_heardPaces++ == VoteAfter) startPlannedVote();
}

void RadioShow::goOnAlone() {
  comeAndVote();
  // A pause gets shorter only at these calls, so one of 4 takes 12 paces.
  if (m_paces % PauseAlone == 0) goOnTalking(false);
}

void RadioShow::comeAndVote() {
  const int pace = m_paces++;
  if (pace % GuestEvery == 0)
    letIn(m_town.people(next(m_guests, pace / GuestEvery).text()), pace % ApplicantEvery == 0);
  comeAndGo();
  if (m_vote.isOpen() && !m_vote.goOn(m_heardBy)) endVote();
}

// Those whom nobody knows by name.
void RadioShow::comeAndGo() {
  constexpr int Crowd = 20, Every = 4;
  // Moves by -2 to 2, and only while more than 20 are unnamed, so this can't bring the number
  // below that of the listed listeners. The cast comes before the subtraction, which would wrap
  // around in unsigned.
  if (m_heardBy - m_listeners.size() > Crowd && m_paces % Every == 0) m_heardBy += int(m_town.chance() % 5) - 2;
}

// Listeners who have left for another show come back, too.
void RadioShow::letIn(const Value& guest, bool asksToSpeak) {
  const std::string user = guest["userId"].text();
  if (guest["name"].text().empty() || m_sentAway.contains(user)) return;
  // He joins before he asks, since canAsk() wants him among the listeners, and his greeting is
  // planned first, so it stands before his request in m_lines. A guest who is here already may
  // still ask when his turn comes again.
  if (!has(user)) {
    if (!m_town.comes(user, *this)) return;
    join(guest);
    if (m_role == Host) plan(user, m_town.greetings.next(), false);
  }
  if (m_role == Host && asksToSpeak && askToSpeak(guest)) plan(user, m_town.requests.next(), true);
}

// Unless too many wait already.
bool RadioShow::askToSpeak(const Value& guest) {
  // Those who were permitted stay in the list until forget(), so they take up places, too.
  if (m_applicants.size() >= MostApplicants || !canAsk(guest["userId"].text())) return false;
  m_applicants.add(guest.copy().set("hasDone", 0));
  return true;
}

// Once in an evening.
bool RadioShow::canAsk(std::string_view user) const {
  const bool isThere = user != m_town.me && placeOfPerson(m_listeners, user) >= 0;
  return isThere && placeOfPerson(m_applicants, user) < 0 && !m_tellers.contains(user);
}

void RadioShow::plan(const Value& from, std::string_view text, bool asks) {
  if (!text.empty()) m_lines.add(Value::map({{"from", from}, {"text", text}, {"asks", int(asks)}}));
}

void RadioShow::goOnTalking(bool isHeard) {
  // Each call does the first thing that is due and leaves the rest. An answer or a planned line
  // sets no pause, so the next call may write at once.
  if (m_pause > 0) {
    --m_pause;
    return;
  }
  if (!m_said.empty()) return nod();
  if (goOnTelling() || writeNextLine()) return;
  // The host has turns 0, 3, 6; when he has nothing to say, a listener fills in.
  const std::string hosts = m_turns++ % HostEvery == 0 ? hostsWords(isHeard) : "";
  const bool isSilent = m_role == Host && m_paces > m_silentFrom;
  if (hosts.empty()) {
    // Cleared even when the silence is what they write about, so a letter moves them once at most.
    const bool isTouched = std::exchange(m_hasRead, false);
    chat((isSilent ? m_town.awaits : isTouched ? m_town.touched : m_town.chatter).next());
  } else {
    write(m_host, hosts);
  }
  // 3 to 8 paces, twice that in silence: after message 40 it is 3 + 40 % 6 = 7, or 14.
  m_pause = (LeastPause + m_written % Pauses) * (isSilent ? 2 : 1);
}

// The others listen. When all is told he gives the microphone back.
bool RadioShow::goOnTelling() {
  if (m_stories.empty()) return false;
  Story& story = m_stories.front();
  // A copy, since silence() erases the story through forget() and then still uses the name; a
  // reference into the story would dangle.
  const std::string teller = story.teller;
  // When he has gone down this gives false, so that others can write in the same pace.
  if (story.told == story.lines.size()) return !silence(teller);
  write(m_town.people(teller), story.lines[story.told++].text());
  m_silentFrom = m_paces + SilentAfter;
  m_pause = 1;
  return true;
}

// The first line of somebody who is there. Nobody asks for the microphone that he has, or has had.
bool RadioShow::writeNextLine() {
  for (int i = 0; i < m_lines.size(); ++i) {
    const Value line = m_lines[i];
    const std::string from = line["from"].text();
    const bool speaks = placeOfPerson(m_speakers, from) >= 0;
    if (!speaks && placeOfPerson(m_listeners, from) < 0) continue;
    m_lines.removeAt(i);
    // For somebody who isn't an applicant the place is -1, and the check below needs an absent
    // value for it.
    const Value applicant = m_applicants[placeOfPerson(m_applicants, from)];
    // A request is out of date once he is no applicant or has been permitted. It is already
    // removed, so each repeat has one line fewer and the search ends.
    if (line["asks"].flag() && (!applicant || applicant["hasDone"].num() == 1)) return writeNextLine();
    write(m_town.people(from), line["text"].text());
    return true;
  }
  return false;
}

// Letters are read to those who hear him, and between two of them he says more.
std::string RadioShow::hostsWords(bool isHeard) {
  // m_hostsTurns moves only while he is heard and has letters: the first such turn reads one, the
  // second doesn't. While the person is away no letter is used up.
  m_hasRead = isHeard && !m_letters.empty() && m_hostsTurns++ % 2 == 0;
  if (!m_hasRead) return m_says.next();
  const std::string letter = m_letters.back();
  m_letters.pop_back();
  return letter;
}

// Whoever is named, else the host, and on the person's own show somebody who listens.
void RadioShow::nod() {
  const std::string said = std::exchange(m_said, "");
  // Speakers come first, so when a speaker and a listener are both named, the speaker answers.
  for (const Value& person : joined(known(m_speakers), known(m_listeners)).items()) {
    const std::string name = person["name"].text();
    const bool isNamed = !name.empty() && said.find(name) != said.npos;
    if (isNamed && person["userId"].text() != m_town.me) return write(person, m_town.nod());
  }
  if (m_role == Host) return chat(m_town.nod());
  write(m_host, m_town.nod());
}

void RadioShow::chat(std::string_view text) {
  if (text.empty()) return;
  if (const Value listener = whoChats()) write(listener, text);
}

// Whoever has yet to greet does that first, and leaves it out when he has to speak.
Value RadioShow::whoChats() {
  // max() avoids a remainder by zero in an empty room, where the loop doesn't run.
  const int count = m_listeners.size(), first = int(m_town.chance() % std::max(count, 1));
  const Value last = m_messages[m_messages.size() - 1]["from"];
  // Two rounds from a random place: with 3 listeners and first 2 it goes 2, 0, 1 and again 2, 0,
  // 1. The first round passes over those with a greeting planned, the second takes them. The
  // person counts, too, so when he and one other listen and that one wrote last, nobody is found.
  for (int i = 0; i < 2 * count; ++i) {
    const Value listener = m_listeners[(first + i) % count], user = listener["userId"];
    const bool hasJustSpoken = count > 1 && sameId(user, last["userId"]);
    const int greeting = placeOfGreeting(user);
    if (user.text() == m_town.me || hasJustSpoken || (greeting >= 0 && i < count)) continue;
    if (greeting >= 0) m_lines.removeAt(greeting);
    return listener;
  }
  return {};
}

int RadioShow::placeOfGreeting(const Value& user) const {
  const auto lines = m_lines.items();
  const auto found = std::find_if(lines.begin(), lines.end(), [&user](const Value& line) {
    // Any planned line but a request counts as a greeting, also one from the show's file.
    return sameId(line["from"], user) && !line["asks"].flag();
  });
  return found == lines.end() ? -1 : int(found - lines.begin());
}

void RadioShow::join(const Value& listener) {
  if (has(listener["userId"].text())) return;
  const std::string user = listener["userId"].text();
  const bool isFirst = m_came.insert(user).second;
  m_listeners.add(listener);
  ++m_heardBy;
  if (isFirst && user == m_town.me && !m_toWarden.empty())
    write(m_host, replaced(m_toWarden, "%", listener["name"].text()));
  m_pause = std::min(m_pause, LeastPause);  // he finds a talk
}

bool RadioShow::leave(std::string_view user) {
  const bool listened = take(m_listeners, user);
  // Only for somebody who was listed, else a second call would take off one more.
  if (listened) --m_heardBy;
  return listened;
}

bool RadioShow::has(std::string_view user) const {
  return placeOfPerson(m_listeners, user) >= 0 || placeOfPerson(m_speakers, user) >= 0;
}

void RadioShow::edit(std::string_view title, std::string_view desc) {
  m_title = title;
  m_desc = desc;
}

void RadioShow::say(std::string_view text) {
  write(m_town.people(m_town.me), text);
  // A second remark before the answer replaces the first, and only the later one is answered. With
  // the pause gone that happens when the talk next goes on.
  m_said = text;
  m_hasRead = false;
  m_silentFrom = m_paces + SilentAfter;
  m_pause = 0;
}

void RadioShow::write(const Value& from, std::string_view text) {
  // Ids come from the running count and not from the size, so they stay unique when message 41
  // pushes out the first.
  m_messages.add(Value::map({{"id", ++m_written}, {"from", from}, {"text", text}}));
  if (m_messages.size() > KeptMessages) m_messages.removeAt(0);
}

// It is held once.
void RadioShow::startPlannedVote() {
  if (m_plannedVote && m_vote.held() == 0) startVote(m_plannedVote["title"].text(), m_plannedVote["options"]);
}

void RadioShow::startVote(std::string_view title, const Value& options) { m_vote.start(title, options); }

// The host says what has won, and on the person's own show somebody who listens.
void RadioShow::endVote() {
  const std::vector<std::string> won = m_vote.end();
  if (won.empty()) return;
  std::string names;
  // Addresses are compared, so text has to be a reference. 茶 and 咖啡 together give 「茶」和「咖啡」打平了, 茶
  // alone 选得最多的是「茶」.
  for (const std::string& text : won) names += (&text == &won.front() ? "「" : "和「") + text + "」";
  const std::string result = "投票结束，" + (won.size() > 1 ? names + "打平了" : "选得最多的是" + names);
  if (m_role == Host) return chat(result);
  write(m_host, result);
}

Value RadioShow::vote(int choice) {
  // The person may choose before the planned vote has begun by itself.
  if (!m_vote.isOpen()) startPlannedVote();
  return m_vote.choose(choice) ? m_vote.show() : Value();
}

Value RadioShow::permit(std::string_view user) {
  Record applicant = m_applicants.part(placeOfPerson(m_applicants, user));
  if (!applicant) return {};
  // The mark has to reach the entry in m_applicants, where live() and writeNextLine() look for it.
  applicant.set("hasDone", 1);
  // Speakers aren't in this number; silence() adds him again.
  if (take(m_listeners, user)) --m_heardBy;
  if (placeOfPerson(m_speakers, user) >= 0) return applicant;
  m_speakers.add(m_town.people(user));
  const Value story = m_town.nextStory(user);
  // emplace() is evaluated first, so he is marked as having had his turn even without a story.
  // Such a speaker keeps the microphone until silence() or remove() takes it.
  if (m_tellers.emplace(user).second && !story.empty()) m_stories.push_back({std::string(user), story});
  return applicant;
}

// What he has asked for, or is about to tell.
void RadioShow::forget(std::string_view user) {
  take(m_applicants, user);
  std::erase_if(m_stories, [user](const Story& story) { return story.teller == user; });
}

bool RadioShow::silence(std::string_view user) {
  if (m_host["userId"].text() == user || !take(m_speakers, user)) return false;
  // m_tellers keeps his name, so canAsk() refuses him from then on.
  forget(user);
  m_listeners.add(m_town.people(user));
  ++m_heardBy;
  return true;
}

bool RadioShow::remove(std::string_view user) {
  if (m_host["userId"].text() == user || !has(user)) return false;
  take(m_speakers, user);
  // For a speaker the number stays, as permit() has already taken him off.
  if (take(m_listeners, user)) --m_heardBy;
  forget(user);
  m_sentAway.emplace(user);
  return true;
}

}  // namespace kx::service
