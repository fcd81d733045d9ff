#pragma once
#include <string_view>

// Who is meant by what the person writes in a room, and what he hears in it, for `Hearers` and `Crowd`. Of several rows
// the first one counts. In phrases % is how he is called, ^ begins the line, $ ends it, and a comma is also a blank.
namespace kx::service::heard_table {

// What all see of somebody: `OnStage` and `Player` of his seat, `Surnamed` and `Long` of his name.
enum Look { Here = 1, Gone = 2, Woman = 4, Man = 8, Guest = 16, OnStage = 32, Player = 64, Surnamed = 128, Long = 256 };

// By which other words one calls him, also behind 这位 or the like. There # is the number of his seat, & his name
// without its first letter, and ~ its last one.
struct Nickname {
  int looks;
  std::string_view calls, phrases;
};

inline constexpr std::string_view Calls =
    "^%， ^%, ^%！ ^%! ^%～ ^%你 ^%哥 ^%呢 ^%别 ^%怎 ^%来 ^%唱 ^%在 ^%好 ^%真 ^%太 ^%抱 ^%多 ^%几 ^%叫 ^%再 ^%给 "
    "^%晚安 ^%声音 ^%喜欢 ^%是做 ^%是哪 ^%做什么 ^谢谢%的 ，%$ ,%$ 晚安%$ 谢谢%$ 恭喜%$ 欢迎%$ 拜拜%$ 再见%$ %晚安$ "
    "%拜拜$ %再见$ %明天见$ %下次见$ %回头见$";

inline constexpr Nickname Nicknames[] = {
    {OnStage, "#号男嘉宾 #号女嘉宾 #号嘉宾 #号男生 #号女生 #号小姐姐 #号小哥哥 #号哥哥 #号姐姐 #号的小姐姐 #号的小哥哥",
     "%"},
    {OnStage, "#号",
     "%麦 %你 %呢 %也 %来 %唱 %好 %真 %的声音 %介绍 %说说 %先 %多大 %在哪 %是哪 %是做 %笑 %太 %声音 %喜欢"},
    {Surnamed, "&", Calls},
    {Woman | Guest, "女嘉宾", Calls},
    {Woman, "小姐姐 姐姐 美女 位女生 个女生", Calls},
    {Man | Guest, "男嘉宾", Calls},
    {Man, "小哥哥 哥哥 帅哥 位男生 个男生", Calls},
    {Player, "#号", Calls},
    {Here, "~~ 小~", Calls},
    {Long, "~", Calls},
    {Gone, "~~", "^%"},
};

// 12月25号来我家 calls nobody, 你和小满认识多久了 somebody else, and 柚子很甜 none of those who aren't here.
inline constexpr std::string_view Dates = "第% 月% 十% 0% 1% 2% 3%";
inline constexpr std::string_view SpeaksOf =
    "%是不是喜欢你 %喜欢你 %对你 %想追你 %在追你 %选了你 觉得% 你和% 你跟% 你对% 你喜欢% 你选%";
inline constexpr std::string_view CallsAbsent = "^%， ^%, ^%你 ^%在吗 ^%呢 ^%没来 ^%来了吗 ^%来了没 ^%去哪 ^%不在";

// Whoever is called, or was the last to earn it, to get a present, to come, to answer or to find somebody. Else
// `Anyone`, or only what is about somebody absent, a question, one about him, from the host, or from whom nobody hears
// or sees.
enum Hearer { Called, Earner, Gifted, Newcomer, Speaker, Couple, Anyone, Absent, Asked, Sought, Host, Unheard, Unseen };

// What is `heard` in a line that has one of the `meanings` and one of the `words`. Empty: whatever they are, and what
// it means anywhere.
struct Sense {
  std::string_view meanings, words;
  Hearer hearer;
  std::string_view heard = "";
};

inline constexpr Sense Senses[] = {
    {"", "喜欢吗 喜不喜欢 喜欢不 喜欢这个礼物 喜欢我送 收到了吗 收到没 到我的礼物 给你的 送你 送给你的 收下 一点心意",
     Gifted, "present"},
    {"heard", "听", Unheard, "unheard"},
    {"heard", "看", Unseen, "unheard"},
    {"", "我找 我来找 帮我找 找一下", Absent, "absent"},
    {"", "看见 看到 见到", Sought, "absent"},
    {"", "你", Asked},
    {"", "", Sought, "absent"},
    {"", "", Asked},
    {"thanks", "欢迎", Earner},
    {"thanks", "欢迎", Anyone},
    {"", "受欢迎 欢迎歌 欢迎会", Anyone},
    {"", "欢迎", Called, "greeting"},
    {"", "欢迎", Newcomer, "greeting"},
    {"", "欢迎", Host, "greeting"},
    {"", "欢迎", Anyone, "told"},
    {"glad", "%真 %太 %很 %好幸福 %好开心", Called, "praise"},
    {"", "", Called},
    {"thanks", "女巫 预言家 守卫", Anyone, "told"},  // nobody says that he is it
    {"thanks", "", Absent, "told"},
    {"congratulated", "祝你 给你 送你 关注你", Anyone},
    {"praise", "你", Anyone},  // to whom one talks just now
    {"praise congratulated", "", Absent, "agreed"},
    {"thanks praise congratulated", "", Earner},
    {"praise", "说得 讲得 答得", Speaker},
    {"praise", "", Anyone, "agreed"},
    {"congratulated", "你们 你俩", Anyone, "agreed"},
    {"congratulated", "恭喜你 祝贺你", Anyone},
    {"congratulated", "恭喜 祝贺", Couple},
    {"congratulated", "恭喜 祝贺", Anyone, "joined"},
};

}  // namespace kx::service::heard_table
