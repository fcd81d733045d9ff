/*
 * Finds which guest answers a sentence that the person has said, and with which words. The
 * sentence is tried as an invitation to a seat, a call for an introduction, talk of choices, a
 * common question, a welcome and at last a host's announcement; the first that fits gives the
 * answer, and an empty text means that nobody answers. The order matters, since many sentences fit
 * several of these. Between calls, m_latest keeps whom the talk is with and m_introduced who has
 * had a turn. An invitation may also put a guest into the room's queue.
 */
#include "local_service/room/StageTalk.h"

#include <algorithm>
#include <utility>

#include "local_service/feed/Meanings.h"
#include "local_service/feed/Replies.h"
#include "local_service/feed/sentences.h"
#include "local_service/games/Game.h"
#include "local_service/room/Bonds.h"
#include "local_service/room/Room.h"
#include "platform/values/Text.h"

namespace kx::service {
namespace {

// What guests are asked, by the list with their answers.
constexpr std::pair<const char*, std::string_view> Questions[] = {
    {"seeks", "喜欢什么样 喜欢怎样 喜欢哪种 喜欢哪一种 喜欢什么类型 什么类型的 理想型 择偶 找什么样 想找怎样"},
    {"whyNot",
     "为什么没选 为什么不选 为什么都不选 怎么没选 怎么不选 为什么不亮 为什么没亮 怎么不亮 为什么不给 怎么不给"},
    {"advises", "我该选谁 我应该选谁 那我选谁 我选谁好 我选谁呢 我选谁呀 我选谁啊 我要选谁 帮我选 选哪个好 选谁好"},
    {"why",
     "喜欢我什么 为什么喜欢我 看上我什么 说说为什么 为什么给 为什么为 为什么亮灯 为什么爆灯 为什么选 怎么会选 "
     "怎么选了我"},
    {"came", "为什么来 为什么想来 怎么想来 怎么会来 为什么参加 怎么想到来"},
    {"impressed", "什么印象 觉得对方 印象怎么样 第一印象 觉得他怎么样 觉得她怎么样 觉得TA怎 觉得TA人 觉得TA如何"},
    {"feels", "感受 什么心情 心情怎么样 有什么想说 有什么想对 有什么话"}};

// Matched after withoutNames has put TA for the guests' names: 请阿远介绍 is found as 请TA介绍.
constexpr std::string_view Introduce =
    "请介绍 请TA介绍 介绍一下 自我介绍 介绍自己 介绍下 说说你自己 说说自己 聊聊自己 打个招呼 打声招呼";
// With a name behind it, or none.
constexpr std::string_view NextOne =
    "下一位 下一个 下面这位 接下来这位 后面这位 第二位 第三位 第四位 最后一位 有请 轮到 请出";
// With a name before it, or none.
constexpr std::string_view YourTurn =
    "先来 先说 你来说 到你了 到你啦 该你 你也来吧 你也来说 你也来讲 也说说 说两句 说几句 谁来说 谁来讲 谁来介绍 "
    "谁来开";
constexpr std::string_view Songs = "一首 唱首 来首 唱歌 唱两句 唱几句";
// These call nobody up, though some hold words of NextOne or YourTurn: 下一个问题 would otherwise bring
// the next guest by its 下一个.
constexpr std::string_view NoGuest =
    "先来的 下一个更 下一个问题 下一个环节 下一个话题 下一个节目 下一个游戏 下一个拍 有请大家 介绍一下规则 谁上来 "
    "谁唱 谁来唱 你俩 你们俩 轮到我 我先来 我先说 我来说 轮到谁 选到你 拍到你 见到你 遇到你 想到你 看到你 听到你 "
    "碰到你 抢到你";
constexpr std::string_view Choose =
    "和谁牵手 跟谁牵手 请选择 做出选择 选谁 选了谁 选了没 选哪 选的谁 选的是谁 选好 想好 考虑好 选出来 你的选择 "
    "心动的是谁 是我吗 是不是我";
constexpr std::string_view ComeUp = "上来 上麦 来坐 坐上来 上台 请上";
constexpr std::string_view Strengths = "优点 特长 才艺 擅长 拿手";
// Keeps talk of one's own choice from Choose: 我选好了 holds 选好, but its 我选 shows that no guest is
// asked to decide.
constexpr std::string_view OtherChoice = "下一个是 下一位是 下个是 我选 我该 我要选 我会选 我想选 我想好 谁和谁 谁跟谁";
constexpr std::string_view ForSuitor = "选我 选了我 喜欢我 看上我";
constexpr std::string_view Welcome = "欢迎", NoWelcome = "受欢迎 欢迎来 欢迎大家 谢谢欢迎 什么 怎么 吗";
constexpr std::string_view Announce =
    "大家坐好 可以亮灯 第二次 第三次 时间差不多 时间到 环节 公布 揭晓 倒计时 成交 掌声 下一场 下一局 下一轮 互相认识 "
    "大胆 举手 "
    "别害羞 别紧张 慢慢来 下一组 下一对 最后一轮 最后一次 最后机会 最后十 最后三十 最后一分钟 告白环节 表白环节 "
    "告白时间 表白时间 大胆告白 大胆表白 开始吧 开始啦 开始了 正式开始 马上开始 我们开始 准备开始 开始选 开始亮 "
    "开始拍 开始出 休息一下 休息五 休息十 中场休息 本场结束 这一场结束 这场结束 准备好了 准备一下 请准备 请安静 "
    "安静一下 大家安静 大家放松 放松点 放松一点 进入下 进入择 进入心动 进入告白";

// A sentence that names both gives "F", as women are looked for first.
std::string_view sexIn(std::string_view said) {
  return mentions(said, "女嘉宾 女生") ? "F" : mentions(said, "男嘉宾 男生") ? "M" : "";
}

// The words are tried in the order of their list, so the first listed one that occurs counts, even
// if another stands earlier in the sentence.
std::size_t endOf(std::string_view said, std::string_view words) {
  for (const std::string& word : split(words, " ")) {
    if (const std::size_t at = said.find(word); at != said.npos) return at + word.size();
  }
  return said.npos;
}

// 你先说说喜欢什么样的 and 你先来一首 want more than a few words about oneself.
bool asksForMore(std::string_view said) {
  const auto isAsked = [said](const auto& question) { return mentions(said, question.second); };
  return mentions(said, Choose) || mentions(said, Songs) || std::ranges::any_of(Questions, isAsked);
}

}  // namespace

StageTalk::StageTalk(Room& room, std::string_view person, Replies& words)
    : m_room(room), m_person(person), m_words(words) {}

StageTalk::Answer StageTalk::to(std::string_view said, const std::string& called) {
  Answer answer = find(said, called);
  // Somebody called by name is remembered even when he has no answer, so that a next sentence
  // without a name can go to him.
  if (const std::string& user = answer.text.empty() ? called : answer.user; !user.empty()) m_latest = user;
  return answer;
}

StageTalk::Answer StageTalk::find(std::string_view said, const std::string& called) {
  if (const Answer guest = comeUp(said, called); !guest.text.empty()) return guest;
  // An empty name is a call too: it says that everybody has been introduced, and introduce has an
  // answer for that.
  if (const auto guest = calledUp(said, called)) return introduce(*guest, mentions(withoutNames(said), Introduce));
  if (mentions(said, "我选") && isChosen(called)) return {called, m_words.exactly("chosen")};
  // When there is no decision to tell, the sentence goes on to the questions below.
  if (mentions(said, Choose) && !mentions(said, OtherChoice) && (asks(said) || isLedByPerson())) {
    if (const Answer decision = tellDecision(called); !decision.text.empty()) return decision;
  }
  const std::string guest = called.empty() ? latest(said) : called;
  if (guest.empty() || (mentions(said, ForSuitor) && !hasChosenPerson(guest))) return {};
  const std::string question = withoutNames(said);
  const bool isForGuest = asks(said) || mentions(said, "你 说说 聊聊 讲讲 谈谈");  // 他问我喜欢什么样的 is a story
  // The first list that fits wins: 你为什么选我，有什么想说的 is answered from "why", which stands before
  // "feels".
  for (const auto& [list, words] : Questions) {
    if (isForGuest && mentions(question, words)) return {guest, m_words.exactly(list)};
  }
  // The qualified name is needed, because the member introduce hides the free function.
  if (isForGuest && mentions(said, Strengths)) return {guest, service::introduce(m_room.find(guest), "likes")};
  if (mentions(said, Welcome) && !mentions(said, NoWelcome)) return {guest, m_words.exactly("welcomed")};
  // Takes out the 我 that belongs to leading the show. 我们进入下一轮 becomes 进入下一轮 and counts as
  // announced, while 我准备好了 keeps its 我 and is the person's own affair.
  const std::string others = without(std::string(said), "我们 我宣布 我要宣布 我要公布 我来公布");
  const bool isOwn = mentions(others, "我");
  const bool isAnnounced = isLedByPerson() && mentions(said, Announce) && !isOwn && !asks(said);
  return isAnnounced ? Answer{guest, m_words.exactly("led")} : Answer{};
}

// By the person, without a choice of his own.
bool StageTalk::isChosen(const std::string& called) const {
  // Without the first check, a choice of nobody would equal a call of nobody.
  const bool isHers = !called.empty() && m_room.game->decisionOf(m_person).whom == called;
  return isHers && m_room.game->decisionOf(called).state == Decision::None;
}

// Also where people just talk.
StageTalk::Answer StageTalk::comeUp(std::string_view said, const std::string& called) {
  constexpr std::string_view ToAll =
      "谁想 谁要 有没有人 想上来的 想上麦的 可以上来 请上来 请上台 上来聊 上来坐 上来玩 上来吧 都上来";
  const std::string guest = called.empty() && mentions(said, ToAll) ? standing(said) : called;
  if (!isInvited(said, guest)) return {};
  if (m_room.seats().placeOf(guest)) return {guest, m_words.exactly("sits")};
  // Somebody who waits already keeps his place in the queue and only answers.
  if (!m_room.queue().find(guest)) m_room.apply(guest, 0);
  return {guest, m_words.exactly("comes")};
}

// Who may come up next, those first who have asked for a seat.
std::string StageTalk::standing(std::string_view said) const {
  const std::string_view sex = sexIn(said);
  // When A, B and C could come and only C has applied, C is returned; when nobody has, it is A,
  // the first in the room's list.
  std::string next;
  for (const Value& user : m_room.people().items()) {
    const std::string id = user["kanuid"].text();
    const bool isOther = id == m_person || m_room.seats().placeOf(id) || !m_room.game->suits(id);
    if (isOther || (!sex.empty() && user["sex"].text() != sex)) continue;
    if (m_room.queue().find(id)) return id;
    if (next.empty()) next = id;
  }
  return next;
}

// By the host, who lets up whoever waits.
bool StageTalk::isInvited(std::string_view said, const std::string& called) const {
  // A question invites only in some forms: 你要不要上来 does, by its 要不要, but 你怎么上来的 only asks how he
  // came up. While a round keeps the game's seats closed, nobody is invited.
  return !called.empty() && isLedByPerson() && mentions(said, ComeUp) && !mentions(said, "欢迎 谢谢 感谢") &&
         (!asks(said) || mentions(said, "要不要 谁想 谁要 有没有人") || said.ends_with("上来")) &&
         !m_room.isClosed(m_room.seats().gameFlag());
}

// 你觉得阿远怎么样 asks what 你觉得TA怎么样 does, and 一只会唱歌的鱼，到你了 for no song.
std::string StageTalk::withoutNames(std::string_view said) const {
  std::string words(said);
  for (const std::string& guest : guests()) words = replaced(words, m_room.find(guest)["name"].text(), "TA");
  return words;
}

bool StageTalk::hasChosenPerson(const std::string& guest) const {
  const Decision decision = m_room.game->decisionOf(guest);
  // A decision that is still open or secret doesn't count, so an answer doesn't give it away.
  const bool isKnown = decision.state == Decision::Known && decision.whom == m_person;
  return isKnown || m_room.bonds().lovesOf(m_person)[guest];
}

// Who has spoken last, or the first one. 你为什么选我 is for whoever has chosen the person, 你喜欢什么样的女生 for a
// man, and 大家觉得小满怎么样 not for her.
std::string StageTalk::latest(std::string_view said) const {
  // Must go before sexIn: 你喜欢什么样的女生 holds 女生, which would give "F", but the one to answer is a
  // man.
  const std::string_view wanted = mentions(said, "样的男 种男") ? "F" : mentions(said, "样的女 种女") ? "M" : "";
  const std::string_view sex = wanted.empty() ? sexIn(said) : wanted;
  std::vector<std::string> all = guests();
  std::erase_if(all, [&](const std::string& guest) {
    const Value person = m_room.find(guest);
    const bool isOther = !sex.empty() && person["sex"].text() != sex;
    return isOther || mentions(said, person["name"].text()) || (mentions(said, ForSuitor) && !hasChosenPerson(guest));
  });
  // The latest speaker goes on only if he passed the filter above and still sits on stage; else
  // the first seat that passed answers.
  return std::ranges::count(all, m_latest) > 0 ? m_latest : all.empty() ? "" : all.front();
}

std::vector<std::string> StageTalk::guests() const {
  std::vector<std::string> all;
  // Goes by seat number, not by the order in the list, and ends at the first number that the
  // layout doesn't have. Free seats and those kept for players who got up are passed over.
  const int flag = m_room.seats().gameFlag();
  for (int seat = 1; m_room.seats().exists({flag, seat}); ++seat) {
    const std::string id = m_room.seats().at({flag, seat})["kanuid"].text();
    if (!id.empty() && id != m_person && !m_room.seats().isKeptFor(id)) all.push_back(id);
  }
  return all;
}

bool StageTalk::isLedByPerson() const {
  const std::string host = m_room.host();
  // The owner leads only while the room has no host.
  return sameId(host.empty() ? m_room.info()["owner"] : Value(host), m_person);
}

// 谢谢小满，下一位，南乔 thanks one and calls another. 阿远，你呢 calls him when others have introduced themselves.
std::optional<std::string> StageTalk::calledUp(std::string_view said, const std::string& called) const {
  if (mentions(said, NoGuest) || guests().empty()) return {};
  const bool wantsIntroduction = mentions(withoutNames(said), Introduce);
  // Whoever doesn't lead can ask one guest by name for an introduction, but can't pass the turn
  // on.
  if (!isLedByPerson()) return wantsIntroduction && !called.empty() ? std::optional(called) : std::nullopt;
  if (const std::size_t end = endOf(said, NextOne); end != said.npos) {
    // Only names behind the call count. In 谢谢小满，下一位，南乔 this is ，南乔, so the guest who was thanked
    // isn't called again.
    const std::string_view behind = said.substr(end);
    for (const std::string& guest : guests()) {
      if (behind.find(m_room.find(guest)["name"].text()) != behind.npos) return guest;
    }
    return behind.starts_with("你") && !called.empty() ? std::optional(called) : next(said);
  }
  for (const std::string& guest : guests()) {
    const std::string name = m_room.find(guest)["name"].text();
    if (mentions(said, "从" + name + " 接下来" + name + " 接下来是" + name)) return guest;
  }
  const bool isNext = !called.empty() && !m_introduced.empty() && !m_introduced.contains(called);
  if (isNext && said.ends_with("呢")) return called;
  // A turn that comes with a question is no call: find then goes on and answers the question
  // itself.
  if (!wantsIntroduction && (!mentions(said, YourTurn) || asksForMore(withoutNames(said)))) return {};
  return called.empty() ? next(said) : std::optional(called);
}

// Nobody is the next woman when all on stage are men.
std::optional<std::string> StageTalk::next(std::string_view said) const {
  const std::vector<std::string> all = guests();
  const std::string_view sex = sexIn(said);
  const auto isNew = [&](const std::string& guest) {
    return !m_introduced.contains(guest) && (sex.empty() || m_room.find(guest)["sex"].text() == sex);
  };
  const auto found = std::ranges::find_if(all, isNew);
  if (found != all.end()) return *found;
  // The empty name tells introduce that all have had their turn. When a sex was named, there is no
  // call at all, and find tries its other readings.
  return sex.empty() ? std::optional("") : std::nullopt;
}

StageTalk::Answer StageTalk::introduce(const std::string& guest, bool asksWho) {
  if (guest.empty())
    return {latest(""), m_words.exactly(guests().size() > 1 ? "allIntroduced" : asksWho ? "introduced" : "led")};
  const Value person = m_room.find(guest);
  // Returns before the guest is noted in m_introduced, so he can still introduce himself once the
  // mask is off.
  if (person["maskState"].whole() == 1) return {guest, m_words.exactly("masked")};
  const bool hasFound = !asksWho && m_room.game->decisionOf(guest).state == Decision::Known;
  // The order of the two checks matters: a guest whose decision is known tells what he feels
  // without being noted as introduced. For all others insert does both jobs, noting a first turn
  // and finding a second one.
  if (hasFound || !m_introduced.insert(guest).second) return {guest, m_words.exactly(asksWho ? "introduced" : "feels")};
  std::string text = m_words.exactly("introductions");
  const std::string tags = replaced(person["tags"].text(), ",", "、");
  // The part about tags is added only when there are some, so that no sentence is left with an
  // empty gap. Tags like 电影,旅行 are read out as 电影、旅行.
  if (!tags.empty()) text += m_words.exactly("tagged");
  for (const auto& [gap, words] : {std::pair{"%name", person["name"].text()},
                                   {"%age", person["age"].text()},
                                   {"%city", person["profile"]["city"].text()},
                                   {"%tags", tags}})
    text = replaced(text, gap, words);
  return {guest, text};
}

// Of all who choose somebody, those first who haven't yet.
StageTalk::Answer StageTalk::tellDecision(const std::string& called) {
  Decision best;
  std::string chooser;
  for (const std::string& guest : called.empty() ? guests() : std::vector{called}) {
    const Decision decision = m_room.game->decisionOf(guest);
    // States are compared by their order in the enum: a lower one replaces a higher one, and among
    // equals the guest with the lower seat stays. Guests without a decision are skipped, so None
    // at the end means that nobody has one.
    if (decision.state == Decision::None || (best.state != Decision::None && best.state <= decision.state)) continue;
    best = decision;
    chooser = guest;
  }
  if (best.state == Decision::None) return {};
  if (best.state == Decision::Open) return {chooser, m_words.exactly("ponders")};
  if (best.state == Decision::Secret) return {chooser, m_words.exactly("keepsSecret")};
  const std::string name = m_room.find(best.whom)["name"].text();
  return {chooser, name.empty() ? m_words.exactly("choseNobody") : replaced(m_words.exactly("chose"), "%", name)};
}

}  // namespace kx::service
