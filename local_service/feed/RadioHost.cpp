/*
 * Finds the words of a radio host and queues his songs. goOn() moves the pace counter by which
 * songs change, and the waits for a song's name or a letter are measured against it. answerTo()
 * tries one reading of a remark after another and takes the first that fits: distress, a letter, a
 * question of fact, a song, then a general reply. A request for a letter only raises a flag there;
 * promisedLetter() gives the text. Letters are used up as they are read.
 */
#include "local_service/feed/RadioHost.h"

#include <algorithm>
#include <utility>

#include "local_service/feed/Meanings.h"
#include "local_service/feed/sentences.h"
#include "platform/values/Text.h"
#include "platform/views/Characters.h"

namespace kx::service {
namespace {

constexpr int SongLasts = 50;       // paces
constexpr int ShortestLetter = 16;  // that nobody has announced

}  // namespace

// Members are initialised in the order of their declaration, so m_says draws its seed before
// m_answers and the shuffle draws last; another order gives other words from the same chance.
RadioHost::RadioHost(const Value& file, const Value& answers, const Value& facts, OwnFacts ownFacts,
                     std::minstd_rand& chance)
    : m_says(file["says"], unsigned(chance())),
      m_answers(answers.copy().merge(file["answers"]), unsigned(chance())),
      m_songs(file["songs"]),
      m_ownFacts(std::move(ownFacts)),
      m_facts(Value::map().merge(facts).merge(file["facts"])) {
  for (const Value& letter : file["letters"].items()) m_letters.push_back(letter.text());
  std::ranges::shuffle(m_letters, chance);
}

// What somebody has wished for, else the next of his own.
std::string RadioHost::goOn() {
  const int pace = m_paces++;
  // Songs change at paces 0, 50, 100. With 3 songs pace 200 plays index 4 % 3 = 1, unless a wish
  // takes that turn; then his own song is passed over.
  if (pace % SongLasts > 0) return "";
  if (m_wishes.empty()) {
    m_song = m_songs.empty() ? "" : m_songs[pace / SongLasts % m_songs.size()].text();
    return "";
  }
  m_song = m_wishes.front();
  m_wishes.pop_front();
  return replaced(m_answers.to("plays"), "%", m_song);
}

std::string RadioHost::next(bool isHeard) {
  hearOther();
  // m_turns moves only when he is heard and has letters: the first such call reads a letter, the
  // second doesn't.
  if (!isHeard || m_letters.empty() || m_turns++ % 2 > 0) return m_says.next();
  return nextLetter();
}

std::string RadioHost::promisedLetter() { return std::exchange(m_readsNext, false) ? nextLetter() : ""; }
bool RadioHost::hasJustRead() { return std::exchange(m_hasRead, false); }

std::string RadioHost::nextLetter() {
  const std::string letter = m_letters.back();
  m_letters.pop_back();
  m_hasRead = true;
  return letter;
}

// There is one key for all votes, so a new result takes the place of the last.
void RadioHost::tellOfVote(std::string_view text) { m_facts.set("投票 结果出 谁赢 赢了 领先 选得最多", text); }

std::string RadioHost::answerTo(std::string_view said, std::string_view meaning, const Value& himself) {
  // Comes first, so that distress is taken neither for a letter nor for a song.
  if (meaning == "hurts" || meaning == "despairs" || meaning == "hotline") return m_answers.to(meaning);
  constexpr std::string_view Letters[] = {"told", "story", "thanks", "sorry", "wished", "congratulated"};  // to others
  const auto leaves = [](const Clause& clause) { return meaningOf(clause.words) == "bye"; };  // 我去煮面了，大家再见
  if (std::ranges::count(Letters, meaning) > 0 && std::ranges::any_of(clausesOf(said), leaves)) meaning = "bye";
  if (const std::string letter = letterFrom(said, meaning); !letter.empty())
    return replaced(m_answers.to("story"), "%", letter);
  const bool asksHim =
      (asks(said) || mentions(said, "大声点 小声点 慢点念 听不清")) && meaning != "wish" && !mentions(said, "我家");
  if (const std::string fact = m_facts[topicIn(m_facts, said)].text(); asksHim && !fact.empty()) return fact;
  if (const std::string fact = asksHim ? m_ownFacts(said) : ""; !fact.empty()) return fact;
  // This also shortens or ends the wait for a song's name, so it runs only for what nothing above
  // has answered.
  if (const std::string answer = answerToWish(said, meaning); !answer.empty()) return answer;
  // And not 你们谁来讲一个.
  if (meaning == "calls" && mentions(said, "你来 你先 你也 到你 该你")) meaning = "reading";
  if (meaning == "greeting" && mentions(said, "欢迎")) meaning = "yes";  // that was for others
  if (meaning == "reading") {
    // With no letter left the answer becomes allRead, which below opens the wait for a new one.
    m_readsNext = !m_letters.empty();
    if (!m_readsNext) meaning = "allRead";
  }
  constexpr int Patience = 60;  // paces, since somebody thinks about what he writes
  constexpr std::string_view Offers[] = {"mic", "performs", "allRead"};
  if (std::ranges::count(Offers, meaning) > 0) m_waitsForLetter = m_paces + Patience;
  // Thanks of 16 characters are answered as a story, a story of 15 only as something told.
  const bool isLong = characterCount(said) >= ShortestLetter;
  if (isLong && std::ranges::count(Letters, meaning) > 0) meaning = "story";
  if (!isLong && meaning == "story") meaning = "told";
  if (meaning == "playing") return replaced(m_answers.to(meaning), "%", m_song);
  if (meaning == "story") return replaced(m_answers.to(meaning), "%", said);
  return m_answers.to(remarkIn(said, meaning), himself);
}

// Somebody who was asked for the name of his song says nothing but that, or leaves it to the host. He may remark
// something before, but whoever goes on talking has thought of something else.
std::string RadioHost::answerToWish(std::string_view said, std::string_view meaning) {
  // Read before the wait changes below. Asked at pace 100 he waits until 120; a remark leaves 112,
  // the next 104, and any other meaning ends the wait.
  const bool wasAsked = m_paces < m_waitsForSong, tells = meaning == "told" || meaning == "glad";
  const bool namesSong = wasAsked && tells && isTitle(said);
  constexpr int Remark = 8;  // paces less to wait
  m_waitsForSong = tells ? m_waitsForSong - Remark : 0;
  for (const Value& song : m_songs.items()) {
    const bool isNamed = said.find(song.text()) != said.npos;
    if (isNamed && (wasAsked || meaning == "wish" || said == song.text())) return wishFor(song.text());
  }
  const bool leavesIt = mentions(said, "随便 你选 你定 你挑 你推荐 帮我选 帮我挑") && (wasAsked || meaning == "wish");
  // At pace 120 with 5 songs he picks index 120 / 50 + 1 = 3, whose own turn comes at pace 150.
  if (!m_songs.empty() && (leavesIt || (wasAsked && meaning == "any")))
    return wishFor(m_songs[(m_paces / SongLasts + 1) % m_songs.size()].text());
  const bool wishes = namesSong || meaning == "wish";
  // A bare title has no word of wishing in it, so 点歌 goes before it for songIn().
  return wishes ? wishFor(songIn((namesSong ? "点歌" : "") + std::string(said))) : "";
}

std::string RadioHost::wishFor(const std::string& song) {
  if (m_songs.empty()) return m_answers.to("wish");
  constexpr int Patience = 20;  // paces
  m_waitsForSong = song.empty() ? m_paces + Patience : 0;
  if (song.empty()) return m_answers.to("whichSong");
  m_wishes.push_back(song);
  return replaced(m_answers.to("wish"), "%", song);
}

// Whoever was offered to have something read writes it next, and may ask somebody in it, but not what only a host knows
// or does.
std::string RadioHost::letterFrom(std::string_view said, std::string_view meaning) {
  constexpr int Shortest = 10;
  constexpr std::string_view ForHost[] = {"wish", "playing", "taste", "reading", "performs", "mic",
                                          "who",  "bye",     "voted", "laugh",   "silent"};
  const int shortest = meaning == "greeting" ? ShortestLetter : Shortest;  // 你好，好久不见 may open one
  const bool isForHost = std::ranges::count(ForHost, meaning) > 0 || (asks(said) && !topicIn(m_facts, said).empty());
  // Offered at pace 100, a letter is awaited through pace 159 and may be all that was said; one
  // that letterIn() finds counts at any time.
  const bool isAwaited = m_paces < m_waitsForLetter && characterCount(said) >= shortest && !isForHost;
  const std::string letter = letterIn(said);
  if (isAwaited || !letter.empty()) m_waitsForLetter = 0;
  return letter.empty() && isAwaited ? std::string(said) : letter;
}

}  // namespace kx::service
