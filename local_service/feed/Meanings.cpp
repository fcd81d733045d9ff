/*
 * Sorts what people say in Chinese into named meanings by looking for phrases. clausesOf() cuts
 * the text into clauses, and nameIn() holds them against a table whose first fitting row gives the
 * name. meaningOf() builds on that with special cases and fallbacks, remarkIn() looks closer at
 * what stayed "told" or "story", and moodOf() does the like for written posts. The rest finds song
 * titles, letters and calls by name. Nothing is remembered between calls but constant word lists,
 * so the order of rows and checks decides the result.
 */
#include "local_service/feed/Meanings.h"

#include <algorithm>
#include <array>
#include <set>
#include <span>
#include <utility>
#include <vector>

#include "local_service/feed/meaningTable.h"
#include "local_service/feed/sentences.h"
#include "platform/values/Text.h"
#include "platform/views/Characters.h"

namespace kx::service {
namespace {

using namespace meaning_table;

// Nothing else is said in `text`.
bool isSmall(std::string_view text, About about) {
  if (about == Anything) return true;
  const auto listed = [](std::initializer_list<std::string_view> lists) {
    std::vector<std::string> words = split(Sighs, " ");
    for (const std::string_view list : lists) std::ranges::copy(split(list, " "), std::back_inserter(words));
    return words;
  };
  // Indexed by About, so the lists have to stand in the order of its enumerators. They are split
  // once, at the first call that gets here.
  static const std::vector<std::string> Words[] = {listed({}), listed({SmallWords, YourWords, MyWords}),
                                                   listed({SmallWords, YourWords}), listed({SmallWords, MyWords}),
                                                   listed({SmallWords, YourWords, DeedWords})};
  // isReached[n] says that the first n bytes can be cut into listed words. Each possible cut is
  // followed, so a short word may also be the beginning of a longer one. With 呀 listed, three
  // bytes in UTF-8, 呀呀 marks 0, 3 and 6, which is the end. An empty text is small.
  std::vector<bool> isReached(text.size() + 1);  // by words alone
  isReached[0] = true;
  for (std::size_t at = 0; at < text.size(); ++at) {
    if (!isReached[at]) continue;
    for (const std::string& word : Words[about]) {
      if (text.substr(at).starts_with(word)) isReached[at + word.size()] = true;
    }
  }
  return isReached[text.size()];
}

// 我去看了灯会 tells what is over, and 谢谢他 is for somebody else.
bool says(const std::string& clause, std::string phrase, About about) {
  // "…" at an end of the phrase leaves that side open for other words; a side without it may hold
  // nothing but small ones.
  constexpr std::string_view Open = "…";
  const bool beginsOpen = phrase.starts_with(Open), endsOpen = phrase.ends_with(Open);
  phrase = replaced(phrase, Open, "");
  const std::size_t at = clause.find(phrase);
  if (at == clause.npos) return false;
  if (!beginsOpen && !endsOpen) return isSmall(replaced(clause, phrase, "呀"), about);  // 唱吧唱吧
  const std::string_view before = std::string_view(clause).substr(0, at),
                         after = std::string_view(clause).substr(at + phrase.size());
  const auto goesOnWith = [after](const char* word) { return after.starts_with(word); };
  // After the phrase 去看… the rest 了灯会 begins with 了, so the open end no longer lets it through.
  const bool isOver = mentions(phrase, "去") && std::ranges::any_of(std::array{"了", "过"}, goesOnWith);
  const bool isOther = isOver || std::ranges::any_of(std::array{"他", "她", "它"}, goesOnWith);
  return (beginsOpen || isSmall(before, about)) && (isSmall(after, about) || (endsOpen && !isOther));
}

// Empty: no row says it.
std::string_view nameIn(const std::vector<Clause>& clauses, std::span<const Meaning> table = Meanings) {
  const bool asks = std::ranges::any_of(clauses, &Clause::asks);
  // The first fitting row wins, so the order of the table matters. Rows that ask are skipped if no
  // clause asks, the others if one does, and Wants rows are tried either way.
  for (const Meaning& row : table) {
    if (row.form != Wants && asks != (row.form == Asks)) continue;
    const std::vector<std::string> phrases = split(row.phrases, " ");
    const auto isSaid = [&](const Clause& clause) {
      return std::ranges::any_of(phrases, [&](const auto& each) { return says(clause.words, each, row.about); });
    };
    // Whoever greets or praises you asks you: 嗨 今年多大, but not 猫猫好可爱 多大了.
    const auto isNothingElse = [&](const Clause& clause) {
      // The nested call goes no deeper: for its single clause isSaid() is already true when fits()
      // gets to isNothingElse(), which ends there.
      return isSmall(clause.words, Anybody) || isSaid(clause) || (row.about == You && !nameIn({clause}).empty());
    };
    const auto fits = [&](const Clause& clause) {
      const bool isOfForm = row.form == Wants || clause.asks == asks;
      const bool isToYou = (row.form == Tells || row.about == You) && mentions(clause.words, "你");
      return isOfForm && isSaid(clause) &&
             (row.place == Anywhere || isToYou || std::ranges::all_of(clauses, isNothingElse));
    };
    if (std::ranges::any_of(clauses, fits)) return row.name;
  }
  return "";
}

// 点《晴天》 and 想听晴天 wish for a song, but not 看完《晴天》了, 想听你们聊天 or 能放小声一点吗.
bool wishesForSong(const Clause& clause) {
  constexpr std::string_view Wishing = "想 听 点 唱 放 来 首 一 次 再 遍 能 可以 行 吗 吧 给 我 那 不 有 《》",
                             NoSong =
                                 "人说 人讲 你 他 她 大家 别人 有人 声 大点 小点 大一点 小一点 话 假 故事 八卦 规则 "
                                 "意见 建议 多久 但 什么 哪 啥 完";
  // The brackets stand here without their title. 点《》 leaves nothing once the Wishing words are
  // out, while 看完《》了 leaves 看完了 and is no wish.
  if (mentions(clause.words, "《》")) return without(clause.words, Wishing).empty();
  for (const std::string& verb : split(TitleWishes, " ")) {
    const std::size_t at = clause.words.find(verb);
    if (at == std::string::npos || !isSmall(clause.words.substr(0, at), Me)) continue;
    const bool isOwn = mentions(clause.words, verb.ends_with("唱") ? "我" : "我能放 我可以放 我来放 我放");
    if (isOwn) continue;  // who would like to sing himself
    std::string song = clause.words.substr(at + verb.size());
    for (const std::string_view end : {"好不好", "行不行", "好吗", "吧", "吗", "呗"}) song = split(song, end)[0];
    if (characterCount(song) > 1 && isTitle(song) && !mentions(song, NoSong)) return true;
  }
  return false;
}

// 我25, 你25吗 and 我今年二十五岁, but not 我3点睡的 or 我女儿3岁.
bool tellsAge(const std::string& words) {
  // 我今年二十五岁 leaves 二十五, and 我25 leaves two digits. A single digit or three of them don't count,
  // nor do digits with other words, as in 3点睡的.
  const std::string years = without(words, "你 我 今年 岁 了 吗");
  const auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
  const bool isWritten = !years.empty() && without(years, "十 一 二 三 四 五 六 七 八 九").empty();
  return isWritten || (years.size() == 2 && std::ranges::all_of(years, isDigit));
}

// 你是上海的吗 asks for a city, as does 我上海的，你们呢 for what the words before tell, but not 上海下雨了，你呢.
// Empty: for how things are.
std::string_view factIn(const std::vector<Clause>& before) {
  constexpr std::pair<std::string_view, std::string_view> Told[] = {
      {"sign", "白羊 金牛 双子 巨蟹 狮子 处女 天秤 天蝎 射手 摩羯 水瓶 双鱼"},
      {"city",
       "北京 上海 天津 重庆 广州 深圳 杭州 南京 苏州 无锡 宁波 绍兴 合肥 福州 厦门 南昌 济南 青岛 郑州 武汉 长沙 珠海 "
       "南宁 桂林 海口 三亚 成都 贵阳 昆明 大理 西安 兰州 太原 石家庄 沈阳 大连 长春 哈尔滨"},
      {"sex", "女生 男生 女 男"}};
  for (const Clause& clause : before) {
    if (tellsAge(clause.words)) return "age";
    for (const auto& [fact, words] : Told) {
      // A clause tells the fact if it holds a word of the list and nothing remains without that
      // list and the fillers: 你是上海的吗 leaves nothing, 上海下雨了 leaves 下雨了.
      const bool tells = mentions(clause.words, words);
      if (tells &&
          without(without(clause.words, words), "你 我 也 就 是 现在 在 住 来自 这边 老家 人 座 的 吗 吧").empty())
        return fact;
    }
  }
  return "";
}

// 你家催吗, but not 你们要不要, 你说我该去吗 or 你知道他去哪了吗.
bool isAboutYou(std::string_view question) {
  // 你们 is taken out first, since it contains 你.
  return mentions(without(std::string(question), "你们"), "你 主播 主持人") &&
         !mentions(question, "我 觉得 你说 你知道 你看 你想 猜 要不要 能 可以 行 房间");
}

// What follows a wish; empty when any song will do.
std::string titleIn(std::string song) {
  for (const std::string_view sign : {"：", ":"}) song = replaced(song, sign, "");
  song = trimmed(song);
  if (constexpr std::string_view Once = "一下"; song.starts_with(Once)) song.erase(0, Once.size());
  // The song is cut again at each of these, so what stays is what comes before the earliest:
  // 晴天送给她，谢谢 gives 晴天.
  for (const std::string_view end : {"，", ",", "。", "！", "!", "？", "?", "～", "~", "送给", "呗", "听听", "可以",
                                     "好吗", "好不", "行吗", "吧", "吗", "谢谢"})
    song = split(song, end)[0];
  const bool isAnySong = std::ranges::any_of(split("歌 曲 音乐 的 这首 那首 这个 那个", " "),
                                             [&](const std::string& word) { return song.ends_with(word); });
  return isAnySong || mentions(song, "歌给 歌听 歌了 最喜欢 你唱") ? "" : song;
}

}  // namespace

// Returns at the first step that fits: marks alone, insults, wishes for a song, the rows of the
// table, and last the questions and statements that no row knows. `before` matters in two places:
// for a question handed back, and for a verdict on a performance.
std::string_view meaningOf(std::string_view said, std::string_view before) {
  constexpr int LongEnough = 12;  // for a story
  const std::vector<Clause> clauses = clausesOf(said);
  if (clauses.empty()) return mentions(said, "? ？") ? "puzzled" : "signs";
  if (hurts(said)) return "hurts";
  const std::string_view meaning = nameIn(clauses);
  if (meaning != "despairs" && std::ranges::any_of(clauses, wishesForSong)) return "wish";
  if (meaning == "back") {
    // The comma keeps both apart as clauses of one talk: 我上海的 before 你们呢 gives "city".
    const std::string_view own = factIn(clausesOf(std::string(before) + "，" + std::string(said)));
    return own.empty() ? meaning : own;
  }
  const bool hasPerformed = mentions(before, "唱完 讲完 献丑 我唱 我来唱 我来一首");
  if (meaning == "fine" && hasPerformed && !mentions(said, "你")) return "judged";
  if (!meaning.empty()) return meaning;
  const auto question = std::ranges::find_if(clauses.rbegin(), clauses.rend(), &Clause::asks);
  if (question != clauses.rend()) {
    // Thanks or a good night at the end outweigh a question that no row knows. Taken by itself,
    // the last clause isn't held to the form of the question before it.
    const std::string_view last = nameIn({clauses.back()});  // 我当管理了？谢谢北川
    if (mentions("thanks goodNight bye congratulated wished", last)) return last;
    const std::string_view fact = factIn({*question});  // 你是杭州的吗
    return !fact.empty() ? fact : isAboutYou(question->words) ? "yours" : "asked";
  }
  return characterCount(said) >= LongEnough && !mentions(said, "你") ? "story" : "told";
}

// What somebody likes of your work is praise, however he says it.
std::string_view remarkIn(std::string_view said, std::string_view meaning) {
  constexpr int LongEnough = 8;  // for what a day was like
  // Other meanings pass through unchanged. A "story" comes back as "told" if no table finds
  // anything in it.
  if (meaning != "told" && meaning != "story") return meaning;
  const std::vector<Clause> clauses = clausesOf(said);
  if (nameIn(clauses, Works) == "yourWork") return nameIn(clauses, Likes) == "praise" ? "praise" : "yourWork";
  std::string_view remark = nameIn(clauses, Remarks);
  if (remark == "sight" && mentions(said, "你") && !mentions(said, "你看 你们看 你听 你那边"))
    return "praise";  // 你家的猫好可爱
  if (remark.empty()) remark = nameIn(clauses, Days);
  return remark.empty() || (remark == "day" && characterCount(said) < LongEnough) ? "told" : remark;
}

bool isQuestion(std::string_view meaning) {
  const auto isRow = [meaning](const Meaning& row) { return row.name == meaning; };
  const auto tells = [&](const Meaning& row) { return isRow(row) && row.form == Tells; };
  if (meaning == "asked" || meaning == "yours") return true;
  // A name counts as a question if it has rows in Meanings and none of them has the form Tells. A
  // name without any row is no question.
  return std::ranges::any_of(Meanings, isRow) && std::ranges::none_of(Meanings, tells);
}

std::string withoutCall(std::string said, const std::string& name) {
  if (name.empty()) return trimmed(said);
  // Noted before the name goes: 北川给大家唱一首 becomes 你给大家唱一首, while words that began with 给大家 get no
  // 你.
  const bool offers = said.starts_with("给大家");
  for (const char* verb : {"去", "睡了", "先走", "走了", "下了"}) {
    // This speaks about him and not to him: 北川睡了 becomes 他睡了. A question goes on to the
    // replacements below.
    if (said.starts_with(name + verb) && !asks(said)) return "他" + said.substr(name.size());
  }
  for (const auto& [words, meant] :
       {std::pair{"好", "你好"}, {"是谁", "你是谁"}, {"叫什么", "你叫什么"}, {"呢", "人呢"}})
    said = replaced(said, name + words, name + meant);
  said = replaced(said, "@" + name, name);
  // The empty sign comes last. Before the others it would take the bare name and leave its comma
  // behind.
  for (const char* sign : {"，", ",", "！", " ", ""}) said = replaced(said, name + sign, "");
  said = trimmed(said);
  return !offers && said.starts_with("给大家") ? "你" + said : said;
}

std::string_view moodOf(std::string_view written) {
  const std::vector<Clause> clauses = clausesOf(written);
  // Each clause is named by itself, so one text can hold several moods, and the order of the
  // checks below settles which one counts.
  std::set<std::string_view> told;
  for (const Clause& clause : clauses) {
    const std::string_view name = nameIn({clause});
    told.insert(name.empty() ? nameIn({clause}, Days) : name);
  }
  const auto tells = [&told](std::string_view meaning) { return told.contains(meaning); };
  if (tells("despairs")) return "despairs";
  const bool asksSomething = std::ranges::any_of(clauses, &Clause::asks);
  if (tells("birthday") || (mentions(written, "生日") && !asksSomething)) return "birthday";
  if (tells("wished") || tells("wishedAll")) return "wished";
  const bool isGlad = tells("glad") || mentions(written, "🎉 😄");
  if (tells("sad") || mentions(written, "😭 😢 💔")) return isGlad ? "" : "sad";  // who laughs in the end needs no comfort
  if (asksSomething || mentions(written, "求推荐 请问 求助")) return "asked";
  return isGlad ? "glad" : tells("goodNight") ? "night" : "";
}

bool hurts(std::string_view said) {
  return std::ranges::any_of(clausesOf(said), [](const Clause& part) { return nameIn({part}, Insults) == "hurts"; });
}

std::string songIn(std::string_view said) {
  const std::string text(said);
  if (const std::size_t open = text.find("《"); open != text.npos) {
    const bool isUnwanted = text.substr(0, open).ends_with("别是");
    return isUnwanted ? "" : split(text.substr(open + std::string_view("《").size()), "》")[0];
  }
  // The first verb with a title after it wins; where titleIn() gives nothing, as for any song at
  // all, the next verb is tried.
  for (const std::string& verb : split(without(std::string(SongWishes), "…") + " " + std::string(TitleWishes), " ")) {
    const std::size_t at = text.find(verb);
    const std::string song = at == text.npos ? "" : titleIn(text.substr(at + verb.size()));
    if (!song.empty()) return song;
  }
  return "";
}

bool asks(std::string_view said) { return std::ranges::any_of(clausesOf(said), &Clause::asks); }

std::string letterIn(std::string_view said) {
  constexpr int Shortest = 8;
  constexpr std::string_view Receivers =
                                 "妈 爸 妈妈 爸爸 老妈 老爸 奶奶 爷爷 外婆 外公 姥姥 姥爷 弟弟 妹妹 老婆 老公 孩子",
                             Openings = "亲爱的 致 写给";
  for (const std::string_view sign : {"：", ":"}) {
    // Without the sign `request` is the whole text, and the size check below passes it over.
    // Otherwise a request that announces a letter is cut off with its colon, and the rest is the
    // letter.
    const std::string_view request = said.substr(0, std::min(said.find(sign), said.size()));
    const bool isAnnounced =
        mentions(request, "我写 写好") || (mentions(request, "念 读") && mentions(request, "我的 一封"));
    if (request.size() < said.size() && isAnnounced)
      return trimmed(std::string(said.substr(request.size() + sign.size())));
  }
  std::string opening(said);
  for (const std::string_view sign : {"，", ",", "：", ":"}) opening = split(opening, sign)[0];
  const auto opens = [](const std::string& words) {
    return std::ranges::count(split(Receivers, " "), words) > 0 ||
           std::ranges::any_of(split(Openings, " "), [&](const std::string& each) { return words.starts_with(each); });
  };
  if (const std::string first = split(opening, " ")[0]; opens(first)) opening = first;  // people leave out the sign
  // Equal sizes mean that neither a sign nor a known receiver before a space has split anything
  // off, so nobody is greeted.
  if (opening.size() == said.size() || characterCount(said) < Shortest) return "";
  // 小雨 greets somebody, while 小心 and 小声 begin alike and are ruled out. Here the text comes back
  // whole, with its greeting.
  const bool isNickname = characterCount(opening) == 2 && !mentions("小心 小声", opening) &&
                          (opening.starts_with("小") || opening.starts_with("阿"));
  return isNickname || opens(opening) ? std::string(said) : "";
}

bool isTitle(std::string_view said) {
  constexpr int Longest = 6;
  constexpr std::string_view
      Begins =
          "他也 她也 我想想 我想一 我找 我看 我听 我在 我刚 我先 我也 我去 我觉 我还没 我忘 我今 让我想 等等 等我 等下 "
          "等一 刚才 "
          "刚到 刚下 刚吃 刚回 刚洗 刚在 这里 这个 这首 那首 你们 大家 主播 主持 忘记 还没 没想 没什么 不知道 不记得 "
          "好像是 好像叫 应该 昨天 昨晚 外面在 外面下 外面很 今天很 今天太 今天真 今天有 今天没 今晚很 今晚没",
      Anywhere = "好冷 好困 好饿 好热 好吵 好晚 好香 有点冷 有点困 有点饿 有点卡 歌名 名字 上班 下班 加班 吃饭 作业",
      Ends = "了 呢 吧 啊 呀 啦 嘛 哦 哈 哇 诶";
  const std::vector<Clause> parts = clausesOf(said);
  // A title is one clause of up to 6 characters without small talk: 晴天 passes, 好冷 and 我刚到 don't. A
  // text without any clause fails here too.
  if (parts.size() != 1 || characterCount(parts[0].words) > Longest) return false;
  const std::string& words = parts[0].words;
  return !mentions(words, Anywhere) &&
         std::ranges::none_of(split(Begins, " "), [&](const std::string& each) { return words.starts_with(each); }) &&
         std::ranges::none_of(split(Ends, " "), [&](const std::string& each) { return words.ends_with(each); });
}

}  // namespace kx::service
