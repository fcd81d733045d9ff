#include "local_service/feed/RadioShow.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "local_service/feed/Meanings.h"
#include "local_service/feed/Waves.h"
#include "local_service/feed/sentences.h"
#include "local_service/lists.h"
#include "platform/values/Text.h"
#include "platform/views/Characters.h"

namespace kx::service {
namespace {

constexpr int KeptMessages = 40, ShownInFeed = 3;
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

// Signs behind which one goes on to somebody else.
constexpr std::string_view Breaks[] = {"，", ",", "。", "！", "!", "？", "?", "、", "：", "～", " "};

// 谢谢橘子 and 好，橘子你来讲 call somebody, 我吃了个橘子 nobody.
bool endsInCall(std::string_view before) {
  constexpr std::string_view Calls[] = {"@",        "谢谢", "感谢",   "请",     "欢迎",   "下一位", "下一个",
                                        "最后一位", "你好", "好呀",   "晚上好", "早上好", "晚安",   "拜拜",
                                        "快乐",     "加油", "辛苦了", "抱抱",   "给",     "让",     "问",
                                        "听听",     "想听", "轮到",   "刚才",   "那就"};
  const auto ends = [before](std::string_view word) { return before.ends_with(word); };
  return before.empty() || std::ranges::any_of(Breaks, ends) || std::ranges::any_of(Calls, ends);
}

// What stands behind 下一个: 下一个，南乔 and 下一个故事 call somebody, 下一个路口 and 下一个问题，南乔 nobody.
bool beginsWithPerson(std::string_view rest, const std::string& name) {
  constexpr std::string_view People[] = {"请", "是", "来", "上", "谁", "人", "朋友", "听众", "故事"};
  const auto begins = [rest](std::string_view word) { return rest.starts_with(word); };
  return rest.empty() || (!name.empty() && begins(name)) || std::ranges::any_of(Breaks, begins) ||
         std::ranges::any_of(People, begins);
}

// To what somebody has told.
bool isReaction(std::string_view meaning) {
  constexpr std::string_view Reactions[] = {"thanks", "praise", "then", "really", "hug"};
  return std::ranges::count(Reactions, meaning) > 0;
}

std::string profileOf(std::string_view user) {
  return pageGoto("NimbusProfilePage.vela", Value::map({{"userId", user}, {"source", "radio"}}));
}

}  // namespace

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
      m_words(
          file, town.hostsAnswers, town.hostsFacts,
          [&town, host = file["host"].text()](std::string_view asked) { return town.facts(host, asked); }, town.chance),
      m_title(file["title"].text()),
      m_desc(file["desc"].text()),
      m_heardBy(int(file["heardBy"].whole())) {
  m_speakers.add(m_host);
  for (const Value& listener : file["listeners"].items()) m_listeners.add(m_town.people(listener.text()));
  for (const Value& applicant : file["applicants"].items())
    m_applicants.add(m_town.people(applicant.text()).copy().set("hasDone", 0));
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
  if (m_heardPaces++ == VoteAfter) startPlannedVote();
}

void RadioShow::goOnAlone() {
  comeAndVote();
  if (m_paces % PauseAlone == 0) goOnTalking(false);
}

void RadioShow::comeAndVote() {
  const int pace = m_paces++;
  if (pace % GuestEvery == 0)
    letIn(m_town.people(next(m_guests, pace / GuestEvery).text()), pace % ApplicantEvery == 0);
  comeAndGo();
  if (const std::string text = m_words.goOn(); !text.empty()) write(m_host, text);
  if (m_vote.isOpen() && !m_vote.goOn(m_heardBy)) endVote();
}

// Those whom nobody knows by name.
void RadioShow::comeAndGo() {
  constexpr int Crowd = 20, Every = 4;
  if (m_heardBy - m_listeners.size() > Crowd && m_paces % Every == 0) m_heardBy += int(m_town.chance() % 5) - 2;
}

// Listeners who have left for another show come back, too.
void RadioShow::letIn(const Value& guest, bool asksToSpeak) {
  const std::string user = guest["userId"].text();
  if (guest["name"].text().empty() || m_sentAway.contains(user)) return;
  if (!has(user)) {
    if (!m_town.comes(user, *this)) return;
    join(guest);
    if (m_role == Host) plan(user, m_town.greetings.next(), false);
  }
  if (m_role == Host && asksToSpeak && askToSpeak(guest)) plan(user, m_town.requests.next(), true);
}

// Unless too many wait already.
bool RadioShow::askToSpeak(const Value& guest) {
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
  if (m_pause > 0) {
    --m_pause;
    return;
  }
  if (!m_said.empty()) return answer();
  if (const std::string letter = m_words.promisedLetter(); !letter.empty()) return write(m_host, letter);
  if (goOnTelling() || writeNextLine()) return;
  const std::string hosts = m_turns++ % HostEvery == 0 ? m_words.next(isHeard) : "";
  const bool isSilent = m_role == Host && m_paces > m_silentFrom;
  if (hosts.empty()) {
    const bool isTouched = m_words.hasJustRead();
    chat((isSilent ? m_town.awaits : isTouched ? m_town.touched : m_town.chatter).next());
  } else {
    write(m_host, hosts);
  }
  m_pause = (LeastPause + m_written % Pauses) * (isSilent ? 2 : 1);
}

// The others listen. When all is told he gives the microphone back.
bool RadioShow::goOnTelling() {
  if (m_stories.empty()) return false;
  Story& story = m_stories.front();
  const std::string teller = story.teller;
  if (story.told == story.lines.size()) return !silence(teller);
  write(m_town.people(teller), story.lines[story.told++].text());
  turnTo(teller);
  m_silentFrom = m_paces + SilentAfter;
  m_pause = 1;
  return true;
}

void RadioShow::turnTo(std::string_view user) {
  m_partner = user;
  m_turnedAt = m_paces;
}

// The first line of somebody who is there. Nobody asks for the microphone that he has, or has had.
bool RadioShow::writeNextLine() {
  for (int i = 0; i < m_lines.size(); ++i) {
    const Value line = m_lines[i];
    const std::string from = line["from"].text();
    const bool speaks = placeOfPerson(m_speakers, from) >= 0;
    if (!speaks && placeOfPerson(m_listeners, from) < 0) continue;
    m_lines.removeAt(i);
    const Value applicant = m_applicants[placeOfPerson(m_applicants, from)];
    if (line["asks"].flag() && (!applicant || applicant["hasDone"].num() == 1)) return writeNextLine();
    write(m_town.people(from), line["text"].text());
    return true;
  }
  return false;
}

// Who is called by his name answers himself, if he is there. All else is said to the host, and on the person's own show
// to those who listen.
void RadioShow::answer() {
  const std::string said = withWholeName(m_said.front());
  m_said.pop_front();
  const Value called = calledIn(said);
  const std::size_t name = !called && said.starts_with('@') ? said.find(' ') : said.npos;  // of somebody who has gone
  const std::string words = withoutCall(name == said.npos ? said : said.substr(name), called["name"].text());
  if (called) turnTo(called["userId"].text());
  if (m_role != Listener && callUp(said)) return;
  if (const std::string absent = called ? "" : absentIn(said); !absent.empty())
    return chat(replaced(m_town.answers.exactly("absent"), "%", absent));
  if (m_role == Host) return answerHost(words, called);
  const bool isToHost = !called || isHostedBy(called["userId"].text());
  const std::string_view meaning = meaningOf(words);
  if (m_role == Warden && !isToHost && (meaning == "calls" || meaning == "reading")) return comeUp(called);
  answerAs(called ? called : whoIsMeant(words), words);
}

// Whoever tells something goes on when he is asked what came then or called to tell it, or hears that one listens.
void RadioShow::answerAs(const Value& who, std::string_view said) {
  const bool tells = !m_stories.empty() && m_stories[0].teller == who["userId"].text();
  const std::string_view meaning = meaningOf(said);
  const bool listens = said.empty() || meaning == "then" || meaning == "told";
  if (tells && listens && goOnTelling()) return;
  if (const std::string text = answerTo(said, who); !text.empty()) write(who, text);
}

// To the microphone: 谢谢小满，下一位，南乔 thanks one and calls another. 下一位 alone calls whoever waits.
bool RadioShow::callUp(std::string_view said) {
  for (const std::string_view call : {"有请", "下面请", "先请", "接下来请", "接下来听听", "接下来是", "轮到",
                                      "掌声欢迎", "下一位", "下一个", "最后一位", "最后一个"}) {
    const std::size_t at = said.find(call);
    if (at == said.npos) continue;
    const std::string_view rest = said.substr(at + call.size());
    const Value called = calledIn(rest);
    if (call.ends_with("个") && !beginsWithPerson(rest, called["name"].text())) continue;
    if (!called && !call.starts_with("下一") && !rest.empty()) continue;
    comeUp(called ? called : firstWaiting());
    return true;
  }
  return false;
}

// The host, but for reactions to what somebody else has told or answered since he spoke. An answer earns no praise.
Value RadioShow::whoIsMeant(std::string_view said) const {
  const std::string_view meaning = meaningOf(said);
  const bool isForPartner = isReaction(meaning) && (meaning != "praise" || m_tellers.contains(m_partner));
  return isForPartner && has(m_partner) ? m_town.people(m_partner) : m_host;
}

// 橘子你来讲 calls 晚风里的橘子.
std::string RadioShow::withWholeName(std::string said) const {
  for (const Value& person : joined(known(m_speakers), known(m_listeners)).items()) {
    const std::string name = person["name"].text();
    for (const std::string& call : split(m_town.nicknames[person["userId"].text()].text(), " ")) {
      const std::size_t at = call.empty() || said.find(name) != said.npos ? said.npos : said.find(call);
      if (at == said.npos || !endsInCall(std::string_view(said).substr(0, at))) continue;
      std::size_t end = at + call.size();
      for (const std::string_view title : {"小姐姐", "小姐", "姐姐", "姐", "哥哥", "哥", "老师", "先生", "同学"}) {
        if (said.compare(end, title.size(), title) == 0) end += title.size();
      }
      said.replace(at, end - at, name);
    }
  }
  return said;
}

// Who is named first.
Value RadioShow::calledIn(std::string_view said) const {
  Value called;
  std::size_t first = said.npos;
  for (const Value& people : {known(m_speakers), known(m_listeners)}) {
    for (const Value& person : people.items()) {
      const std::string name = person["name"].text();
      const std::size_t at = name.empty() || person["userId"].text() == m_town.me ? said.npos : said.find(name);
      if (at >= first) continue;
      first = at;
      called = person;
    }
  }
  return called;
}

// 有请程小舟 and 程小舟在吗 are for him, whether he is there or not, but no letter that begins with his name.
std::string RadioShow::absentIn(std::string_view said) const {
  constexpr int Letter = 10;
  for (const std::string& id : m_town.nicknames.keys()) {
    const std::string name = m_town.people(id)["name"].text();
    if (name.empty() || id == m_town.me || has(id)) continue;
    const auto isBehind = [&](const char* word) { return said.find(word + name) != said.npos; };
    if (isBehind("请") || isBehind("谢谢")) return name;
    const std::string rest = withoutCall(std::string(said), name);
    const std::string_view meaning = meaningOf(rest);
    const bool isForHim = asks(rest) || isQuestion(meaning) || meaning == "praise";
    const bool isFirst = said.starts_with(name) || said.starts_with("@" + name);
    if (isFirst && isForHim && characterCount(rest) < Letter) return name;
  }
  return "";
}

// On the person's own show. What isn't for all is said to who has the microphone, or to whom he spoke a moment ago.
// Thanks and praise are for what has been told already, however long ago, as is what one asks who told it.
void RadioShow::answerHost(std::string_view said, const Value& called) {
  constexpr std::string_view ForAll[] = {"told", "story", "greeting", "performs", "laugh", "signs", "yes"};
  constexpr int Remembered = 30;  // paces
  const std::string_view meaning = said.empty() ? "greeting" : meaningOf(said);
  const bool isRemembered =
      has(m_partner) && (isReaction(meaning) || meaning == "yours" || m_paces - m_turnedAt < Remembered);
  const Value partner = isRemembered ? m_town.people(m_partner) : Value();
  if (meaning == "calls" || meaning == "mic" || (called && meaning == "reading"))
    return comeUp(called || m_tellers.contains(m_partner) ? called : partner);
  const bool isForAll = std::ranges::count(ForAll, meaning) > 0 || mentions(said, "大家 你们");
  Value who = called;
  if (!who && !isForAll) who = m_stories.empty() || isReaction(meaning) ? partner : m_town.people(m_stories[0].teller);
  if (!who) who = whoChats();
  if (who) answerAs(who, said);
}

Value RadioShow::firstWaiting() const {
  const auto all = m_applicants.items();
  const auto first = std::find_if(all.begin(), all.end(), [](const Value& a) { return a["hasDone"].num() == 0; });
  return first == all.end() ? Value() : *first;
}

// Somebody who hasn't had the microphone yet, if there is one; the others say how things stand.
void RadioShow::comeUp(const Value& called) {
  Value who = called;
  for (int tries = 0; !who && tries < m_listeners.size(); ++tries) {
    if (const Value listener = m_listeners[tries]; canAsk(listener["userId"].text())) who = listener;
  }
  if (!who) who = firstWaiting();
  if (!who) who = whoChats();
  const std::string user = who["userId"].text();
  if (user.empty()) return;
  if (placeOfPerson(m_speakers, user) >= 0) return answerAs(who, "");
  for (int line = m_lines.size(); line-- > 0;) {  // this takes the place of what he would have said
    if (m_lines[line]["from"].text() == user) m_lines.removeAt(line);
  }
  const bool asks = canAsk(user);
  if (asks) m_applicants.add(who.copy().set("hasDone", 0));
  write(who, m_town.answers.to(asks ? "calls" : m_tellers.contains(user) ? "hasTold" : "waits"));
}

std::string RadioShow::answerTo(std::string_view said, const Value& person) {
  const std::string_view meaning = said.empty() ? "greeting" : meaningOf(said);
  const bool isHost = sameId(m_host["userId"], person["userId"]);
  std::string answer = isHost ? m_words.answerTo(said, meaning, person) : m_town.facts(person["userId"].text(), said);
  if (answer.empty() && !isHost) answer = remarkOn(said, meaning);
  if (!answer.empty()) return answer;
  // Whoever is called to sing, or to the microphone where nobody can let him, is only asked something.
  const bool isCalled = m_turnedAt == m_paces && m_partner == person["userId"].text();
  const bool isInVain =
      isCalled && (meaning == "wish" || (m_role == Listener && (meaning == "calls" || meaning == "reading")));
  return m_town.answers.to(isInVain ? "yours" : remarkIn(said, meaning), person);
}

// Each remark is heard once in an evening. To a sad story people say something else.
std::string RadioShow::remarkOn(std::string_view said, std::string_view meaning) {
  constexpr std::string_view Open[] = {"told", "story", "asked", "yours"};
  if (std::ranges::count(Open, meaning) == 0 || remarkIn(said, meaning) == "sad") return "";
  Record remarks = m_town.remarks.part(topicIn(m_town.remarks, said));
  const std::string remark = remarks[0].text();
  if (!remark.empty()) remarks.removeAt(0);
  return remark;
}

void RadioShow::chat(std::string_view text) {
  if (text.empty()) return;
  if (const Value listener = whoChats()) write(listener, text);
}

// Whoever has yet to greet does that first, and leaves it out when he has to speak.
Value RadioShow::whoChats() {
  const int count = m_listeners.size(), first = int(m_town.chance() % std::max(count, 1));
  const Value last = m_messages[m_messages.size() - 1]["from"];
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
  m_said.emplace_back(text);
  m_words.hearOther();
  m_silentFrom = m_paces + SilentAfter;
  m_pause = 0;
}

void RadioShow::write(const Value& from, std::string_view text) {
  m_messages.add(Value::map({{"id", ++m_written}, {"from", from}, {"text", text}}));
  if (m_messages.size() > KeptMessages) m_messages.removeAt(0);
  if (m_role != Host && sameId(from["userId"], m_host["userId"])) turnTo(m_host["userId"].text());
}

// It is held once.
void RadioShow::startPlannedVote() {
  if (m_plannedVote && m_vote.held() == 0) startVote(m_plannedVote["title"].text(), m_plannedVote["options"]);
}

void RadioShow::startVote(std::string_view title, const Value& options) {
  m_vote.start(title, options);
  m_words.tellOfVote("大家投得差不多了，我就念结果。");
}

// The host says what has won, and on the person's own show somebody who listens.
void RadioShow::endVote() {
  const bool isAboutSongs = m_words.playsSongs() && m_vote.title() == m_plannedVote["title"].text();
  const std::vector<std::string> won = m_vote.end();
  if (won.empty()) return;
  if (isAboutSongs) m_words.playNext(won.front());
  std::string names;
  for (const std::string& text : won) names += (&text == &won.front() ? "「" : "和「") + text + "」";
  const std::string result = "投票结束，" + (won.size() > 1 ? names + "打平了" : "选得最多的是" + names);
  m_words.tellOfVote(result);
  m_role == Host ? chat(result) : write(m_host, result);
}

Value RadioShow::vote(int choice) {
  if (!m_vote.isOpen()) startPlannedVote();
  return m_vote.choose(choice) ? m_vote.show() : Value();
}

Value RadioShow::permit(std::string_view user) {
  Record applicant = m_applicants.part(placeOfPerson(m_applicants, user));
  if (!applicant) return {};
  applicant.set("hasDone", 1);
  if (take(m_listeners, user)) --m_heardBy;
  if (placeOfPerson(m_speakers, user) >= 0) return applicant;
  m_speakers.add(m_town.people(user));
  const Value story = m_town.nextStory(user);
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
  forget(user);
  m_listeners.add(m_town.people(user));
  ++m_heardBy;
  return true;
}

bool RadioShow::remove(std::string_view user) {
  if (m_host["userId"].text() == user || !has(user)) return false;
  take(m_speakers, user);
  if (take(m_listeners, user)) --m_heardBy;
  forget(user);
  m_sentAway.emplace(user);
  return true;
}

}  // namespace kx::service
