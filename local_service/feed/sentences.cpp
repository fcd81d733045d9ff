/*
 * Cuts a line of chat into lower-case clauses and judges by lists of Chinese phrases, not by
 * grammar, whether each of them asks something. clausesOf goes over the text twice: first by
 * characters, cutting at signs and leaving out what is quoted, then by finished clauses, where
 * soundsAsked weighs the wording and opensSpeech silences whatever follows. The lists are plain
 * texts with blanks between the words, matched anywhere by mentions or at the end by endsWithAny.
 * No state is kept between calls, but the order of the tests in soundsAsked decides which list
 * wins.
 */
#include "local_service/feed/sentences.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <utility>

#include "platform/values/Text.h"
#include "platform/views/Characters.h"

namespace kx::service {
namespace {

// Punctuation, arrows and the like, joiners, and emoji. The marks around a title belong to its words.
constexpr std::pair<char32_t, char32_t> Signs[] = {
    {0x80, 0xBF},     {0x2000, 0x2BFF}, {0x3000, 0x3009}, {0x300C, 0x303F}, {0xFE00, 0xFE4F},
    {0xFF00, 0xFF0F}, {0xFF1A, 0xFF20}, {0xFF3B, 0xFF40}, {0xFF5B, 0xFF65}, {0x1F000, 0x1FAFF}};

// Whatever is neither ASCII nor in Signs counts as a letter, so 《 and 》, which lie in the gap
// between 0x3009 and 0x300C, stay in the words. ASCII has to be settled first, as isalnum takes no
// larger codes.
bool isLetter(char32_t code) {
  if (code < 0x80) return std::isalnum(int(code)) != 0;
  return std::ranges::none_of(Signs, [code](const auto& range) { return code >= range.first && code <= range.second; });
}

bool has(std::string_view text, std::string_view word) { return text.find(word) != text.npos; }

bool endsWithAny(std::string_view text, std::string_view words) {
  return std::ranges::any_of(split(words, " "), [text](const std::string& word) { return text.ends_with(word); });
}

// 困不困, 赢没赢, but not 不是不是, 但是不是, 动不动, 时不时 or 还没还.
bool offersChoice(std::string_view text) {
  for (const std::string_view no : {"不", "没"}) {
    for (std::size_t at = text.find(no); at != text.npos; at = text.find(no, at + 1)) {
      std::string_view before = text.substr(0, at), after = text.substr(at + no.size());
      // The 不 or 没 stands at the very end, so there is no later one to look for either.
      if (after.empty()) break;
      after = after.substr(0, std::size_t(characterAt(after, 0).bytes));
      // In 困不困 the one character behind 不 is 困, and what stands before it ends with 困 too. The
      // listed characters are left out because they repeat in set phrases.
      if (!before.ends_with(after) || has("不没动时还", after)) continue;
      before.remove_suffix(after.size());
      // The second 不 of 不是不是 has 是 on both sides, but another 不 is left before them, so this isn't
      // a choice.
      if (!before.ends_with(no) && !endsWithAny(before, "但 可")) return true;
    }
  }
  return false;
}

// 你是男生还是女生, 早餐吃甜的还是咸的, but not 你还是这么好看 or 今天还是很冷.
bool offersEither(std::string_view text) {
  constexpr std::string_view Or = "还是";
  constexpr std::size_t Letter = std::string_view("的").size();
  // Without 还是 this is the whole text, which the next line recognises by its size.
  const std::string_view before = text.substr(0, std::min(text.find(Or), text.size()));
  if (before.size() < Letter || before.size() == text.size()) return false;
  const std::string_view after = text.substr(before.size() + Or.size());
  // Both halves end alike, as 甜的 and 咸的 do. Otherwise the first half must hold a word such as 是 or
  // 喜欢 and must not break off right after 你 or 是.
  if (after.size() > Letter && after.ends_with(before.substr(before.size() - Letter))) return true;
  return !before.ends_with("你") && !before.ends_with("是") && mentions(before, "是 你 喜欢 选") &&
         !mentions(before, "选了 选来");
}

// 没买什么, 从来不说什么, 什么都行 and 谁来都一样, but not 怎么都不说话.
bool namesNothing(std::string_view text) {
  constexpr int Near = 2;  // characters between
  for (const std::string& word : split("什么 啥 怎么 谁 哪 多少 几 多久", " ")) {
    const std::size_t at = text.find(word);
    if (at == text.npos) continue;
    const std::string_view before = text.substr(0, at), after = text.substr(at + word.size());
    for (const std::string_view no : {"不", "没", "别"}) {
      // In 从来不说什么 only 说 stands between 不 and 什么, one character, which is near enough.
      const std::size_t last = before.rfind(no);
      if (last != before.npos && characterCount(before.substr(last + no.size())) <= Near) return true;
    }
    for (const std::string_view any : {"都", "也"}) {
      const std::size_t next = after.find(any);
      const bool isNear = next != after.npos && characterCount(after.substr(0, next)) <= Near;
      if (isNear && !(word == "怎么" && after.substr(next + any.size()).starts_with("不"))) return true;
    }
  }
  return false;
}

// 你来了几次了, but not 你来了好几次 or 我煮了几个.
bool asksHowMany(std::string_view clause) {
  return has(clause, "你") && mentions(clause, "了几 过几 要几 有几 念几 唱几") &&
         !mentions(clause, "我 过几天 几年前 几天前");
}

// 笑什么笑, 减啥减
bool objects(std::string_view text) {
  for (const std::string_view what : {"什么", "啥"}) {
    const std::size_t at = text.find(what);
    if (at == text.npos) continue;
    const std::string_view verb = text.substr(0, at);
    // An empty verb would be found at the start of anything, so a clause that begins with 什么 has
    // to be kept out.
    if (!verb.empty() && text.substr(at + what.size()).starts_with(verb)) return true;
  }
  return false;
}

// Words of questions, and of what only looks like one: who tells what he was asked or doesn't know asks nothing, nor
// does 这谁顶得住 or 你知道吗, which opens a story.
constexpr std::string_view AskedWords =
    "吗 帮我选 推荐本 推荐部 告诉我名字 告诉我叫 真的假的 做什么的 干什么的 讲什么的 学什么的 你从哪 们从哪 都从哪 "
    "家从哪";
// These count only at the end of a clause, unlike AskedWords, which count anywhere.
constexpr std::string_view AskedEnds =
    "你呢 们呢 边呢 后呢 来呢 人呢 歌呢 果呢 猫呢 狗呢 家呢 现在呢 觉得呢 说呢 了没 过没 到没 对没 完没 饭没 点没 "
    "了没有 到没有 出来没有 回来没有 几个了 有几个 多少了 在不 好不 行不";
// The weakest hints, looked at last: Unknown, Exclaimed and objects come before them, and
// namesNothing can still overrule them.
constexpr std::string_view AskedThings =
    "什么 啥 怎么 咋 干嘛 干麻 谁 哪里 哪儿 哪个 哪首 哪位 哪些 哪家 哪年 哪天 哪种 哪人 哪的 哪边 会怎样 在哪 去哪 "
    "到哪 住哪 睡哪 是哪 家哪 几位嘉宾 几个嘉宾 最少几 最多几 几个人能 几个人玩 几个人开 多少 多久 多大 多高 多长 多远 "
    "多快 星期几 第几 几点 几号 几秒 几级 几岁 几斤 差几个 几个人在 几个人活 剩几 几比几 一共几 一共有几 几对 贵姓";
// Tested before AskedWords and AskedEnds, so a word added here silences even a clause that ends
// with 吗.
constexpr std::string_view AskedByOthers =
    "问我 就问 问是 他说能 他说可 他说要 她说能 她说可 她说要 他还记得 她还记得 我也看不 我也不知 我也不懂 爱信不信 "
    "爱来不来";
constexpr std::string_view Unknown =
    "我想想 让我想 不知道 说不上 没听清 没看清 忘了 不记得 想不起 我知道 我觉得 总觉得 就看 的啥我 了啥我 的什么我 "
    "了什么我";
constexpr std::string_view Exclaimed =
    "玩谁是 局谁是 换谁是 怎么又 怎么老 怎么这么 天哪 哪有 哪来 哪敢 哪会 哪知道 哪怕 凭什么 关我 招谁 谁不 谁还 "
    "谁知道 谁懂 像被谁 像是被谁 仿佛被谁 顶得住 什么鬼 什么玩意 什么的 谢什么 谢啥 客气什么 客气啥 随便 怎么可能 "
    "我怎么会 多少有 好多大";

// People often leave out the sign.
bool soundsAsked(std::string_view clause) {
  // Only its length matters: 呀, 啊 and 哈 take three bytes each, so the loop cuts off whole
  // characters. A clause of nothing but sighs keeps one.
  constexpr std::string_view Sigh = "啊",
                             Denied = "也不 都不 还不 就不 才不 可不 不不 我不 也没 都没 还没 也没有 都没有 还没有";
  while (endsWithAny(clause, "呀 啊 哈") && clause.size() > Sigh.size()) clause.remove_suffix(Sigh.size());
  if (clause == "呢") return true;
  const auto opens = [clause](const char* words) { return clause.starts_with(words); };
  // This has to come before the lists: 问他吃了没 ends with 了没 and would pass for a question.
  if (std::ranges::any_of(std::array{"问他", "问她", "去看看"}, opens)) return false;
  if (opens("谢谢你") && !clause.ends_with("吗")) return false;  // 谢谢你教我怎么开口
  if (mentions(clause, AskedByOthers) || endsWithAny(clause, "你知道吗 你们知道吗 你信吗 你们信吗 怎么说呢"))
    return false;
  // Strong signs go before the excuses below: 我不知道你吃了没 still asks because of 了没, whereas 不知道他是谁 is
  // stopped by Unknown before 谁 is looked at.
  if (mentions(clause, AskedWords) || offersChoice(clause) || endsWithAny(clause, AskedEnds)) return true;
  if (mentions(clause, Unknown) || mentions(clause, Exclaimed) || objects(clause)) return false;
  if (mentions(clause, "你 能 可以 有人") && endsWithAny(clause, "不 没 没有") && !endsWithAny(clause, Denied))
    return true;  // 你信星座不
  if ((opens("你是") || opens("你们是")) && clause.ends_with("吧")) return true;
  if (clause.starts_with("后来") && clause.ends_with("呢")) return true;  // 后来那个老先生呢
  if (clause.starts_with("那") && clause.ends_with("呢") && !mentions(clause, "还 可 才 没 不 多 着")) return true;
  // 为什么都不说话 has 都 right behind 什么, so namesNothing would take it for a statement; asking why
  // overrules that.
  const bool asksWhy = mentions(clause, "为什么 怎么不");
  return offersEither(clause) || asksHowMany(clause) ||
         (mentions(clause, AskedThings) && (asksWhy || !namesNothing(clause)));
}

// What follows behind 他有一天说 is somebody else's, but not behind 你说 or 我想问.
bool opensSpeech(std::string_view clause) {
  return endsWithAny(clause, "说 问") && !has(clause, "你") &&
         mentions(clause, "他 她 妈 爸 爷 奶 哥 姐 弟 妹 老板 老师 同学 同事 朋友 医生 阿姨");
}

}  // namespace

std::vector<Clause> clausesOf(std::string_view text) {
  std::vector<Clause> clauses;
  bool goesOn = false, isQuoted = false;
  for (std::size_t at = 0; at < text.size();) {
    const Character next = characterAt(text, at);
    const std::string_view sign = text.substr(at, std::size_t(next.bytes));
    at += sign.size();
    // goesOn is left alone while skipping. 《 is a letter, so 我听《晴天》呢 stays one clause, 我听《》呢,
    // while “ is a sign and cuts the clause in two.
    if (isQuoted && !has("”]》", sign)) continue;
    isQuoted = has("“[《", sign);
    // A clause is opened only by the first letter after a sign, so none is empty, and back()
    // exists wherever a letter is added. A question mark goes to the clause before it, even across
    // a blank.
    if (const bool wentOn = std::exchange(goesOn, isLetter(next.code)); goesOn && !wentOn) clauses.emplace_back();
    if (goesOn)
      clauses.back().words += next.code < 0x80 ? std::string(1, char(std::tolower(int(next.code))))
                              : sign == "啦"   ? "了"
                                               : std::string(sign);
    if (!clauses.empty() && (sign == "?" || sign == "？")) clauses.back().asks = true;
  }
  bool isTold = false;
  for (Clause& clause : clauses) {
    // Of 他问，你吃了没？ neither clause asks: the first only reports, and from then on isTold overrules
    // even a question mark. It is set after the check, so the reporting clause itself can still
    // ask.
    clause.asks = !isTold && (clause.asks || soundsAsked(clause.words));
    isTold = isTold || opensSpeech(clause.words);
  }
  return clauses;
}

// Matches parts of longer words too. Empty words are skipped, since an empty text is found in any
// other.
bool mentions(std::string_view said, std::string_view words) {
  return std::ranges::any_of(split(words, " "),
                             [said](const std::string& word) { return !word.empty() && has(said, word); });
}

std::string topicIn(const Value& topics, std::string_view said) {
  // If several keys fit, the first in the order of the map wins, and it is returned whole, with
  // all its words.
  for (const std::string& words : topics.keys()) {
    if (mentions(said, words)) return words;
  }
  return "";
}

std::string without(std::string text, std::string_view words) {
  // The words go one after the other, so a longer one must stand before a shorter one that it
  // contains: 你 before 你们 would leave 们 behind.
  for (const std::string& word : split(words, " ")) text = replaced(text, word, "");
  return text;
}

}  // namespace kx::service
