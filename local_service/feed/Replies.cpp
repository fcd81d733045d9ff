#include "local_service/feed/Replies.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <utility>
#include <vector>

#include "platform/values/Text.h"
#include "platform/views/Characters.h"

namespace kx::service {
namespace {

// In a message, or in a post that everybody reads.
constexpr std::string_view Sad =
    "难过 想哭 我哭了 又哭了 刚哭 刚刚哭 哭了一 哭了很 哭了好 哭了半 不开心 不快乐 好累 太累 很累 累死 累坏 疲惫 "
    "压力 分手 分开了 离婚 离开我 没能在一起 不在一起了 失恋 失眠 睡不着 孤独 孤单 心情不好 委屈 被骂 挨骂 倒霉 生病 "
    "发烧 住院 手术 失业 裁员 吵架 去世 离世 爷爷不在了 奶奶不在了 外公不在了 外婆不在了 爸爸不在了 妈妈不在了 "
    "他不在了 她不在了 走丢 弄丢了 没考上 没考过 没通过 失败了 崩溃 撑不住 太难了 好疼 很疼 想家 好烦 很烦 烦死 心烦 "
    "气死 紧张 害怕 焦虑 担心 后悔 遗憾 走了一年 离开我们 没人记得 没人陪 😭 😢 💔";

constexpr int Alone = 0;

// A message of so many characters at the most means this when it has one of the words; of those that stand `Alone` it
// says nothing else. The first row that fits counts.
struct Meaning {
  std::string_view name;
  int longest;
  std::string_view words;
};
constexpr Meaning Meanings[] = {
    {"voted", 60, "我投给了"},
    {"back", Alone, "你呢 那你呢 那你 你们呢 我也是你呢 都行你呢 都好你呢"},
    {"back", 14, "，你呢 ,你呢 。你呢 ！你呢 ～你呢 呀你呢 的你呢 了你呢"},
    {"goodNight", 30, "今天就到这里 今天先到这里 就到这里吧 今天就播到"},
    {"greeting", 20, "欢迎来到 欢迎大家 欢迎收听"},
    {"wants", 14, "谁想点歌 谁要点歌 谁想听 你们想听"},
    {"ending", 16, "快结束 要结束 最后一首 分钟结束 最后几分钟"},
    {"anyone", 14, "有人想吃 有人饿 有人失眠 有人睡 有人也 有人和我 有人跟我"},
    {"calls", 20, "有人想 谁愿意 有人要 谁想 谁来 谁先 谁要上 有没有人想 有人想上"},
    {"performs", 24,
     "送给你们 送给大家 歌给你们 歌给大家 我给大家 我给你们 我先给 我给你唱 我给你讲 给大家唱 给大家讲 给大家念 "
     "给大家读 我来唱 我来讲 我来念 我先唱 我先讲 我先念 我想唱 我要唱 我唱一首 我唱首"},
    {"wished", 24, "生日快乐"},
    {"private", 12,
     "星座 属什么 你多高 多重 你生日 你的生日 生日是哪 哪天生日 单身 你有男朋友 你有女朋友 你有对象 有男朋友吗 "
     "有女朋友吗 有对象吗 有男朋友没 有女朋友没 有对象没 结婚 认识多久 你选谁 为什么选 选了谁 喜欢谁"},
    {"heard", 16,
     "看得到 看得见 看得清 听得到 听得见 听得清 能看到我 能听到我 看到我吗 听到我吗 能听见 能看见 在听吗 收到了吗 "
     "收到没 收到吗 收到我的 看到我的 听到我的 看到了吗 听到了吗 看见了吗 听见了吗"},
    {"help", 14, "帮我 帮个忙 帮一个忙 能帮忙 教我 教教我 借我"},
    {"noise", 12, "听不清 听不到你 听不见你 没声音 网卡了 卡了一下 好卡 掉线"},
    {"guess", 14, "你猜"},
    {"how", 14, "流星怎么 怎么赚 怎么改 怎么玩 不会玩 怎么用 怎么送 在哪改"},
    {"wait", 12, "打电话来 来电话"},
    {"present", 12, "送个礼物 送你一个 送你一朵"},
    {"likes", 10, "你喜欢下"},
    {"weather", 12, "冷吗 热吗 下雨吗 下雪吗 下雪了没 下雨了没 刮风吗 有月亮吗 几度 天气怎么样"},
    {"since", 14, "多久了 几年了 多长时间了"},
    {"can", 16, "我能学会 我能行 我能做到 我能不能 鼓励我 鼓励一下"},
    {"food", 14, "不知道吃什么 吃什么好 中午吃什么 晚上吃什么 夜宵吃什么 面条还是 推荐个外卖"},
    {"fine", 14, "怎么过的"},
    {"agree", 14, "对吧 是吧"},
    {"clock", 12, "几点了 现在几点 现在是几点"},
    {"reading", 14,
     "讲故事 讲讲你 你的故事 再讲一个 讲个故事 讲个笑话 讲笑话 听故事 念一封 再念 继续念 听信 念信 想听你说 想听你讲 "
     "想听你聊"},
    {"mic", 20, "上麦 连麦 可以坐 坐哪 麦克风 念一下 念我的 念念我"},
    {"silent", 12, "你不说话 怎么不说话 都不说话 你不理我 怎么不理我 理理我 没人理 人呢 说话呀 你不回我 怎么不回我"},
    {"when", 14, "明天还播 明天还来 明天还在 明天还有 几点 什么时候 多久"},
    {"wants", 14, "想听什么 要听什么 听点什么 想听哪"},
    {"playing", 16,
     "放的什么 放的是什么 在放什么 放什么 什么歌 哪首歌 哪一首 歌叫什么 歌名 什么音乐 听什么 谁唱的 推荐一首 推荐首 "
     "什么好听的"},
    {"maybe", 14, "能放假 放假吗"},
    {"wish", 40,
     "能放 能不能放 可以放 放一下 放个 点一首 点首 点歌 点播 来一首 来首 放一首 放首 播一首 唱一首 唱首 我要听 想听《 "
     "点《 放《 听《 播《"},
    {"wish", 8, "想听"},
    {"any", 8, "随便 都行 都可以 你选 你来选 你定 听你的 无所谓"},
    {"who", 14,
     "你是谁 你谁 你叫 哪位 怎么称呼 你的名字是 你的名字叫 你名字是 你名字叫 介绍一下 自我介绍 做什么的 什么工作 "
     "主播是谁 主持人是谁 主播叫 主持人叫 谁在主持"},
    {"hobby", 16,
     "喜欢做什么 喜欢做些什么 喜欢干什么 喜欢干嘛 爱做什么 什么爱好 有爱好吗 爱好是什么 什么兴趣 平时做什么 "
     "平时都做什么 平时干什么 平时干嘛 平时都干"},
    {"hobby", Alone, "喜欢什么 喜欢什么呢 你喜欢什么 你喜欢什么呢 那你喜欢什么 那你喜欢什么呢 你平时喜欢什么"},
    {"asked", 12, "喜欢吃什么 爱吃什么"},
    {"eaten", 10, "吃了吗 吃饭了吗 吃饭了没 吃饭没 吃了没 吃什么 吃了什么 吃过了吗 吃过吗 吃过没"},
    {"fed", Alone, "吃了 吃啦 吃过了 吃过啦 我吃了 我吃过了 吃饱了 刚吃完 喝了 喝过了"},
    {"hungry", 8, "还没吃 没吃饭 没吃呢 好饿 饿了"},
    {"done", 10, "了吗 了没有 还不睡 你不睡 果了没 完了没 到了没 睡了没 好了没"},
    {"may", 16, "可以常 能常 可以找你 能找你 可以跟你 可以和你 能和你 能跟你 可以问你 能问你"},
    {"friends", 14, "算朋友 是朋友 做朋友 当朋友 交个朋友 交朋友"},
    {"name", 14, "我叫 可以叫我 就叫我"},
    {"again", 16, "说过了 重复 还没回答 没回答我 只会说 敷衍 答非所问 听不懂"},
    {"look", 14, "发张照片 发照片 看看你 长什么样 照片给我"},
    {"plans", 14, "周末做 周末干 周末一般 打算去 什么安排 什么打算 有安排吗 怎么过 怎么庆祝"},
    {"met", 12, "认识你"},
    {"recommend", 12, "推荐"},
    {"pets", 12, "你养猫 你养狗 你养宠物 有猫吗 有狗吗"},
    {"able", 12, "你会唱 你会做 你会画 你会弹 你会跳 你会游泳 你会开车 你会下棋"},
    {"there", 12, "你那边 你那里 你那儿"},
    {"goodNight", 12, "晚安 早点睡 早点休息 去睡 先睡 好梦 困了 有点困 好困 该睡了 不早了 我睡了"},
    {"goodNight", Alone, "睡觉了 睡了 睡啦"},
    {"contact", 14, "微信 手机号 电话号码 语音 打个电话吧 打电话吗 能打电话 视频 见面 见个面 加好友 加个好友"},
    {"greeting", 12, "刚才去 刚刚去"},
    {"greeting", 8, "好久不见 姐姐好 哥哥好 有人在 都在吗 大家在吗 房主在吗 主播在吗 主持在吗 我新来的"},
    {"greeting", 12, "第一次来"},
    {"bye", 10,
     "再见 拜拜 先走 先撤 我走了 下线了 下次聊 回头聊 先忙 去忙 去吃饭 去洗澡 去洗个澡 去冲个澡 去上班 去开会 明天见 "
     "明天聊 明天再聊 明天再说 改天聊 改天见 下次见 再来找你 不打扰 接个电话 我要去 我去吃 我妈叫我 常联系 外卖到了 "
     "回头见 回见 时间见 不见不散"},
    {"thanks", 10, "谢谢 多谢 感谢 谢啦 谢了"},
    {"sorry", 8, "对不起 抱歉 不好意思"},
    {"likes", 12, "好听吗 好看吗 好吃吗 好玩吗"},
    {"praise", 12,
     "羡慕 很舒服 会说话 聊天很 聊天真 你人真好 好听 好美 漂亮 温柔 你真好 真棒 好棒 厉害 感动 温暖 好暖 治愈 我喜欢你 "
     "好喜欢你 可爱 666 写得好 写得真 写的好 写的真 说得好 说得真 讲得好 讲得真 唱得好 唱得真 感人 搞笑 真逗 真有意思 "
     "有趣"},
    {"sad", 24, Sad},
    {"sad", 24,
     "没出息 我很没用 差劲 丢人 很笨 寂寞 一个人过 他不理我 她不理我 考试没过 想辞职 不想上班 忙死了 老板骂 累了 "
     "有点累 想妈妈 想爸爸 呜呜 怎么办 生气"},
    {"wished", 12,
     "日快乐 年快乐 节快乐 圣诞快乐 夜快乐 冬至快乐 元旦快乐 中秋快乐 周末愉快 恭喜 祝贺 祝你 祝大家 祝福你"},
    {"wished", Alone, "加油 加油呀 辛苦了 辛苦啦 你辛苦了"},
    {"likes", 14, "你喜欢 你们喜欢 你也喜欢 喜欢吗 你爱 你们爱"},
    {"doing", 12, "在干嘛 在干什么 在做什么 干嘛呢 干啥 忙什么 忙啥 忙吗"},
    {"fine", 14, "过得怎么样 最近怎么样 今天怎么样 还好吗 你好吗 你们好吗"},
    {"where", 12, "老家 从哪里来 从哪来 你在哪 哪里人 哪儿人 在哪里 在哪儿 哪个城市 是哪里 这是哪"},
    {"bored", 12, "无聊 没意思 没事干 聊聊天 聊点什么 聊什么 说到哪 聊到哪 说点什么 陪我聊"},
    {"missed", 12, "有点想你 我想你 想你了 我爱你"},
    {"invited", 12, "要不要 我也想去 带我去 带上我 有空吗 一起吃 一起去 一起玩 下次一起 一起逛 一起打 出来玩 出来吃"},
    {"birthday", 16, "我生日 我的生日 我过生日 我今天生日 我今天过生日"},
    {"real", 14, "机器人 真人 人工智能"},
    {"age", 10, "多大 几岁 年纪"},
    {"care", 12, "你也休息 你休息 休息一下吧 记得 注意身体 别熬夜 多喝 早点下班 照顾好 穿暖 多穿"},
    {"hug", 8, "抱抱 亲亲 比心 么么哒 贴贴 抱一下"},
    {"stay", 12, "一直在 别走 再聊一会 再坐一会 再陪我 陪陪我"},
    {"agree", 10, "说得对 有道理 我同意 没错 确实 也对"},
    {"wait", 20, "等我 稍等 失陪 倒杯水 休息一下 马上回来 马上就来"},
    {"wait", Alone, "等等 等一下 等我一下 等会儿 稍等"},
    {"really", 12, "是真的吗"},
    {"really", Alone, "哪有 哪里哪里 真的吗 真的呀 真的假的 真的 是吗 是嘛"},
    {"then", Alone, "然后呢 后来呢 接着呢 还有呢 然后 后来"},
    {"puzzled", Alone, "什么意思 怎么了 什么 啊 嗯哼 怎么说"},
    {"cross", Alone, "滚 走开 闭嘴 讨厌 烦人 骗人 骗子 真烦 不好笑"},
    {"greeting", 7, "您好 大家好 哈喽 哈罗 嗨 有人吗 早上好 中午好 下午好 晚上好 早安 来了 来啦 hello"},
    {"greeting", Alone, "你好 你好呀 你好啊 你好哇 你们好 hi hey 在吗 在不在 早 早啊 早呀 在 喂"},
    {"laugh", 12, "哈哈 嘿嘿 嘻嘻 hhh 233 笑死 😂 🤣"},
    {"yes", 10,
     "再来一局 再来一把 快开始 准备好了 一言为定 说好了 说定了 这么定了 好呀好呀 好啊好啊 我知道了 我明白了"},
    {"yes", Alone,
     "嗯 嗯嗯 好 好的 好呀 好吧 好啊 哦 哦哦 对 对的 对呀 是 是的 是呀 行 可以 ok 收到 知道了 明白 没事 没关系 没问题 "
     "没有 不客气 不用谢 不用 不用了 算了 算了吧 是啊 对啊 没有呢 没呢 还没呢 还没有呢 在呢 是呢 你也快乐 你也快乐呀 "
     "你也是 你也是呀 你也一样 我也是 我也是呀 一样"},
    {"order", 20, "捣乱 请出去 请他出去 请她出去 踢出去 踢了 赶出去"},
    {"voted", 12, "投票 我选"},
    {"show", 16, "节目 电台 主持"},
};

// Punctuation, arrows and the like, joiners, and emoji.
constexpr std::pair<char32_t, char32_t> Signs[] = {{0x80, 0xBF},     {0x2000, 0x2BFF}, {0x3000, 0x303F},
                                                   {0xFE00, 0xFE4F}, {0xFF00, 0xFF0F}, {0xFF1A, 0xFF20},
                                                   {0xFF3B, 0xFF40}, {0xFF5B, 0xFF65}, {0x1F000, 0x1FAFF}};

bool isLetter(char32_t code) {
  if (code < 0x80) return std::isalnum(int(code)) != 0;
  return std::ranges::none_of(Signs, [code](const auto& range) { return code >= range.first && code <= range.second; });
}

// In lower case, without what stands between the words.
std::string lettersOf(std::string_view text) {
  std::string letters;
  for (std::size_t at = 0; at < text.size();) {
    const Character next = characterAt(text, at);
    if (isLetter(next.code)) letters += text.substr(at, std::size_t(next.bytes));
    at += std::size_t(next.bytes);
  }
  std::ranges::transform(letters, letters.begin(), [](unsigned char c) { return char(std::tolower(c)); });
  return letters;
}

bool has(std::string_view text, std::string_view word) { return text.find(word) != text.npos; }
bool hasAny(std::string_view text, std::string_view words) {
  return std::ranges::any_of(split(words, " "), [text](const std::string& word) { return has(text, word); });
}

// 不好听 is no praise, but 要不放一首 is a wish.
bool affirms(std::string_view text, std::string_view word) {
  const std::size_t at = text.find(word);
  const std::string_view before = text.substr(0, at == text.npos ? 0 : at);
  const bool isDenied = (before.ends_with("不") && !before.ends_with("要不")) || before.ends_with("没");
  return at != text.npos && !isDenied;
}

bool fits(const Meaning& meaning, std::string_view said, std::string_view letters) {
  if (meaning.longest != Alone && characterCount(said) > meaning.longest) return false;
  return std::ranges::any_of(split(meaning.words, " "), [&](const std::string& word) {
    return meaning.longest == Alone ? letters == word : affirms(said, word) || affirms(letters, word);
  });
}

// 困不困, 是不是, but not 不是不是, 动不动 or 时不时.
bool offersChoice(std::string_view text) {
  constexpr std::string_view Not = "不";
  for (std::size_t at = text.find(Not); at != text.npos; at = text.find(Not, at + 1)) {
    std::string_view before = text.substr(0, at), after = text.substr(at + Not.size());
    if (after.empty()) break;
    after = after.substr(0, std::size_t(characterAt(after, 0).bytes));
    if (!before.ends_with(after) || has("不动时", after)) continue;
    before.remove_suffix(after.size());
    if (!before.ends_with(Not)) return true;
  }
  return false;
}

// After the last comma or stop.
std::string_view lastPart(std::string_view text) {
  for (const std::string_view sign : {"，", "。", "！", ",", "!"}) {
    const std::size_t at = text.rfind(sign);
    if (at != text.npos && at + sign.size() < text.size()) text.remove_prefix(at + sign.size());
  }
  return text;
}

std::string_view firstPart(std::string_view text) {
  for (const std::string_view sign : {"，", "。", "！", ",", "!"}) text = text.substr(0, text.find(sign));
  return text;
}

// 你是男生还是女生, 喜欢吃甜的还是辣的, but not 你还是这么好看 or 今天还是很冷.
bool offersEither(std::string_view text) {
  const std::size_t at = text.find("还是");
  const std::string_view before = text.substr(0, at == text.npos ? 0 : at);
  return !before.ends_with("你") && hasAny(before, "是 你 喜欢 想");
}

// People often leave out the sign. Who speaks of himself tells something: 我不知道怎么说.
bool isQuestion(std::string_view text) {
  constexpr int Short = 16;
  if (hasAny(text, "？ ? 吗，") || text.ends_with("吗") || text.ends_with("呢")) return true;
  if (characterCount(text) > Short || lastPart(text).starts_with("我") || hasAny(text, "没什么 不怎么")) return false;
  return offersChoice(text) || offersEither(text) || hasAny(text, "什么 怎么 谁 哪 多少 有没有 星期几 几号 几个");
}

// 你加班吗, 晚上冷不冷: some kind of yes always fits. 我该原谅他吗 wants more.
bool wantsYes(std::string_view text) {
  constexpr int Short = 20;
  const bool isMine = text.starts_with("我") || text.find("我该") != text.npos;
  return !isMine && characterCount(text) <= Short && (text.find("吗") != text.npos || offersChoice(text));
}

// A yes is no answer: 你喜欢哪个季节, 你喜欢海还是山.
bool asksWhich(std::string_view text) { return hasAny(text, "什么 怎么 谁 哪 几 多少 还是"); }

// Some go on for a few words: 大家晚上好，欢迎来到小板凳.
bool greets(std::string_view text) {
  constexpr int Longest = 20;
  constexpr std::string_view Greetings =
      "大家好 大家晚上好 晚上好 早上好 下午好 中午好 你好， 你好！ 你好呀 您好 嗨 哈喽 欢迎";
  return characterCount(text) <= Longest &&
         std::ranges::any_of(split(Greetings, " "), [text](std::string_view word) { return text.starts_with(word); });
}

// Nothing but the name of a song.
bool isTitle(std::string_view said) { return said.starts_with("《") && said.ends_with("》"); }

}  // namespace

std::string_view meaningOf(std::string_view said) {
  if (isTitle(said)) return "wish";
  if (said.starts_with('[') && said.ends_with(']')) return "signs";
  const std::string letters = lettersOf(said);
  const auto found = std::ranges::find_if(Meanings, [&](const Meaning& each) { return fits(each, said, letters); });
  const bool isFound = found != std::end(Meanings);
  if (isFound && found->name == "likes" && asksWhich(said)) return "asked";
  const bool asksOthers = isQuestion(said) && has(said, "你") && !has(said, "我");
  if (isFound && !(found->name == "sad" && asksOthers)) return found->name;
  if (const std::string_view last = lastPart(said); last.size() < said.size()) {
    constexpr std::string_view Farewells[] = {"bye", "goodNight", "wait"};  // with which one may end whatever one says
    const std::string_view end = meaningOf(last);
    if (std::ranges::count(Farewells, end) > 0) return end;
  }
  if (letters.ends_with("了没")) return "done";
  if (const std::string_view first = firstPart(said); first.size() < said.size() && !isQuestion(said)) {
    constexpr std::string_view Courtesies[] = {"thanks", "sorry", "wished", "praise"};  // 谢谢你陪我，心情好多了
    const std::string_view start = meaningOf(first);
    if (std::ranges::count(Courtesies, start) > 0) return start;
  }
  if (isQuestion(said)) return wantsYes(said) && !asksWhich(said) ? "maybe" : "asked";
  if (greets(said)) return "greeting";
  if (const std::string_view mood = moodOf(said); mood == "sad" || mood == "glad") return mood;
  return letters.empty() ? "signs" : "told";
}

std::string_view moodOf(std::string_view written) {
  constexpr std::string_view
      Asked = "？ ? 有没有人 谁知道 有人知道 求推荐 请问 求助",
      Glad =
          "开心 高兴 快乐 幸福 升职 加薪 涨工资 考上 考过 录取 通过了 成功 毕业 结婚 求婚 怀孕 中奖 好消息 太好了 终于 "
          "拿到了 笑了 🎉 😄";
  const auto tells = [written](std::string_view words) {
    return std::ranges::any_of(split(words, " "),
                               [written](const std::string& word) { return affirms(written, word); });
  };
  if (tells("生日")) return "birthday";
  if (tells("祝大家 祝你们 祝所有人 圣诞快乐 节快乐 夜快乐 新年快乐")) return "wished";
  const bool isGlad = tells(Glad);
  if (tells(Sad)) return isGlad ? "" : "sad";  // who laughs in the end needs no comfort, and no cheers
  return tells(Asked) ? "asked" : isGlad ? "glad" : tells("晚安 好梦 睡了") ? "night" : "";
}

bool hurts(std::string_view said) {
  constexpr std::string_view
      Whole = "滚 滚吧 滚开 滚蛋 快滚 闭嘴 去死 去死吧",
      Parts = "你滚开 你滚吧 给我滚 快滚开 快滚吧 滚蛋 滚出去 你闭嘴 给我闭嘴 你们闭嘴 你去死 你们去死 怎么不去死";
  const std::string letters = lettersOf(said);
  return std::ranges::count(split(Whole, " "), letters) > 0 || hasAny(letters, Parts);
}

std::string songIn(std::string_view said) {
  const std::string text(said);
  if (const std::size_t open = text.find("《"); open != text.npos)
    return split(text.substr(open + std::string_view("《").size()), "》")[0];
  std::string song;
  for (const std::string_view verb :
       {"点一首", "点首", "点歌", "点播", "来一首", "来首", "放一首", "放首", "播一首", "唱一首", "唱首", "想听",
        "我要听", "能不能放", "可以放", "能放", "放一下", "放个"}) {
    if (const std::size_t at = text.find(verb); at != text.npos) song = text.substr(at + verb.size());
    if (!song.empty()) break;
  }
  for (const std::string_view sign : {"：", ":", " "}) song = replaced(song, sign, "");
  for (const std::string_view end :
       {"，", ",", "。", "！", "!", "？", "?", "～", "~", "送给", "可以", "好吗", "好不", "行吗", "吧", "吗", "谢谢"})
    song = split(song, end)[0];
  const auto ends = [&song](std::string_view words) { return song.ends_with(words); };
  const bool isAnySong =
      std::ranges::any_of(std::array{"歌", "曲", "音乐", "的"}, ends) || hasAny(song, "歌给 歌听 歌了");
  return isAnySong ? "" : song;
}

std::string introduce(const Value& person) { return person["name"].text() + "。" + person["desc"].text(); }

Replies::Replies(const Value& lists, unsigned draw) {
  for (const auto& [meaning, answers] : lists.entries()) m_lists.try_emplace(std::string(meaning), answers, draw++);
}

std::string Replies::to(std::string_view meaning) {
  constexpr std::string_view Questions[] = {
      "asked", "done",    "able",  "there", "plans",   "private", "recommend", "pets",  "help",   "guess",
      "how",   "weather", "maybe", "may",   "look",    "since",   "can",       "food",  "called", "mic",
      "when",  "contact", "real",  "wants", "playing", "who",     "likes",     "doing", "fine",   "eaten",
      "where", "age",     "hobby", "back",  "heard",   "clock",   "really",    "then",  "puzzled"};
  const bool isQuestion = std::ranges::count(Questions, meaning) > 0;
  for (const std::string_view list :
       {meaning, std::string_view(isQuestion ? "asked" : "told"), std::string_view("told")}) {
    if (std::string answer = exactly(list); !answer.empty()) return answer;
  }
  return "";
}

std::string Replies::exactly(std::string_view meaning) {
  const auto found = m_lists.find(meaning);
  return found == m_lists.end() ? "" : found->second.next();
}

}  // namespace kx::service
