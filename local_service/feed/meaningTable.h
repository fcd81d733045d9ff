/*
 * Holds the data that sorts short chat sentences into named meanings: lists of words and tables of
 * phrases, with no code that runs. A row gives its name to a sentence that has the right form and
 * one of the row's phrases, when whatever is left over comes from the word lists for that row. So
 * widening a list widens many rows at once, while a new phrase touches one. Meanings, Remarks and
 * Days share one row type and one way of writing phrases, but those of Days are open at both ends,
 * to be found inside a longer story.
 */
#pragma once
#include <string_view>

// What people mean by plain words, for `meaningOf`.
//
// Somebody means a row who says one of its phrases between two signs, and beside it nothing but small words:
// 你唱得真好听呀 is praise, 骗子声音还挺好听 only tells something. 谢谢… may go on as it likes, and …去世了 begin so.
// Of several rows the first one counts; a test finds phrases that an earlier row hides. A wrong answer is worse than a
// dull one, so whatever could mean something else has no row: people only say then that they listen, or that they have
// to think.
namespace kx::service::meaning_table {

// For questions, for all else, or for both.
enum Form { Asks, Tells, Wants };

// Whose small words may stand there: 我走了 is a farewell, 你走了 is none. `Deeds` are what one praises 你 for, and
// about `Nobody` are only sighs.
enum About { Nobody, Anybody, You, Me, Deeds };

// What is said of something that one has just heard or seen stands `Alone`: 真好听 behind 刚去教堂转了一圈 is for the
// choir, 真的吗 behind 他说明天下雪 for the snow. Whoever tells 你 something may say it anywhere.
enum Place { Anywhere, Alone };

// Rows are filled in by position, so the order of these fields is part of each table. Exchanging
// two of the enum fields would not compile, but exchanging name and phrases would, as both are
// string_views. A new field is best put last: rows that don't mention it then get its zero value,
// which for the enums is their first entry. The views own nothing and point at string literals,
// which live as long as the program.
struct Meaning {
  // Not a key: several rows may share a name, where the same meaning needs another form, other
  // small words or another place. There are three rows called sad in Meanings alone, for 我失业了, for
  // a lone 哭 and for the question 我笨吗. Whoever looks for a name has to expect more than one row,
  // and a renamed meaning has to be changed in each of them.
  std::string_view name;
  // Lets one phrase mean different things when asked and when told. 你累吗 is a question, so 累 is
  // found in the row fine, which is about You; 我好累 is none, so it passes that row by and ends at
  // sad, which is about Me. With Wants on either row the form would no longer keep the two apart.
  Form form;
  // Picks the lists that the leftover words may come from. 他 is in none of them, so 他好帅 is not
  // taken for praise of the listener, nor 他累了 for a complaint of one's own. The small words are
  // allowed and not demanded: a bare 累了 still counts as said of oneself.
  About about;
  // Anywhere is for phrases that keep their sense behind another sentence. That is why bye has two
  // rows: 再见 is a farewell wherever it stands, but 走了 behind 他跟我吵架 tells of him, and would be
  // taken for the speaker's own goodbye if it were moved up to the Anywhere row.
  Place place;
  // Phrases are parted by spaces, and … marks an end that is open. What an open end swallows is
  // not held against the small words, so it suits only phrases that settle the meaning by
  // themselves: 感谢你… may go on, but 感谢 is closed, and 感谢老天 thanks nobody here. Literals on
  // neighbouring lines are joined as they are, so each line but the last must end in a space;
  // otherwise its last phrase and the next one melt into a single phrase that nobody says.
  std::string_view phrases;
};

// Since 吗 and 了 are here, phrases are mostly written without them: 在听 also covers 在听吗, and 失业
// covers 失业了. A phrase keeps its 了 where the sense hangs on it, as in 走了. For rows about Nobody
// this list is all there is: 有人吗 is 有人 and a sigh, hence a greeting. A word can be a sigh and a
// phrase as well, like 啊, which asked by itself is puzzled.
inline constexpr std::string_view Sighs =
    "喂 啊 呀 鸭 捏 哇 哦 噢 喔 哟 呢 吧 吗 嘛 嘞 了 呗 哈 嘿 嘻 诶 欸 唉 哎 嗯 咯 喽 呜";
// No bare 不 or 没 may come in here, nor into the other word lists. 不好听 is no praise just because 不
// is left over beside 好听, and 我不累 is no complaint for the same reason; with 不 as a small word both
// would turn into their opposite. The 不 in 是不是, 能不能 and 要不 does no harm, as these stand as whole
// words and deny nothing. Where the negative has a meaning of its own, the phrase spells it out:
// 不开心, 没考上.
inline constexpr std::string_view SmallWords =
    "那 就 也 都 还 又 再 可 是 这 这个 这么 那么 怎么 咋 一下 一点 真 真的 真是 太 好 很 挺 蛮 超 超级 特别 非常 最 "
    "有点 实在 简直 更 越来越 感觉 觉得 其实 确实 果然 是不是 今天 今晚 晚上 现在 最近 这里 这儿 先 想 要 能 可以 "
    "能不能 可不可以 请 请问 快 天哪 天呐 随便 要不 不如 给我 给他 给她 给我们 帮我 自己 平时 终于 接下来 来 外面 窗外 "
    "这边 来着";
// Besides ways to address somebody, this has 刚才, 刚刚 and 刚, for what the listener has just done:
// 你刚才唱得真好听 comes apart into 你, 刚才, 唱得, 真 and 好听, and is praise. They are not among the speaker's
// words, so rows about Me that need them write them into the phrase, like 刚下班… and 刚到家….
inline constexpr std::string_view YourWords =
    "你 你们 你的 你们的 您 大家 各位 主播 主播的 主持人 主持 房主 房主的 姐姐 哥哥 小姐姐 小哥哥 姐 哥 师父 师傅 宝 "
    "宝宝 宝贝 亲 老师 朋友 朋友们 家人们 姐妹们 兄弟们 刚才 刚刚 刚 亲爱的 老婆 老公";
// The times in here are those at which one tells of oneself: 我昨晚失眠了 is 我, 昨晚, 失眠 and a sigh, which
// makes it sad. Times that suit a question to the listener just as well, such as 今天 and 现在, are in
// SmallWords, so that 你今天开心吗 is understood too.
inline constexpr std::string_view MyWords =
    "我 我们 我的 一个人 昨天 昨晚 今年 这个月 上个月 这周 上周 早上 中午 前几天";
// These come on top of the listener's words and don't replace them: 你唱得真好听呀 needs 你 from
// YourWords, 唱得 from here, 真 from SmallWords and 呀 from Sighs. In 骗子声音还挺好听 everything but 骗子 is
// accounted for, and that one word is enough to refuse it. Rows about Me don't get this list,
// which is why judged has 唱得好听 as a whole phrase for 我唱得好听吗. The row playing uses it for
// questions: 这首歌是谁唱的 is 这首歌, 是 and the phrase 谁唱的.
inline constexpr std::string_view DeedWords =
    "的 唱 唱歌 唱得 歌 歌声 声音 嗓子 说 说话 说得 讲 讲得 念 念得 弹得 画 画得 演得 主持得 穿得 笑起来 长得 嘉宾 "
    "玩得 打得 写得 这首 这首歌 那首 那位 这位 那首歌 故事 笑话 照片 头像 名字 性格 眼光 品味";

// A song may follow, or has to.
inline constexpr std::string_view SongWishes =
    "再唱一遍… 再唱一次… 点歌… 点播… 点一首… 点首… 点一次… 来一首… 来首… 唱一首… 唱首… 唱支… 唱一句… 唱两句… 唱一段… "
    "唱个… 哼一段… "
    "哼两句… 哼几句… 放一首… 放首… 播一首… 听一首… 换一首… 换首… 推荐一首… 推荐首…";
// These have no …, unlike the phrases of SongWishes, because they name no song and mean little
// until one follows: 想听 alone could be about anything, whereas 点歌 is a wish already. Nor do they
// have 我 in them: 我能唱 and 我可以唱 are offers to sing, and are in the row performs.
inline constexpr std::string_view TitleWishes =
    "能不能唱 能唱 可以唱 想听听 想听 要听 能不能放 可以放 能放 放一下 放一遍 放个";

// Order decides wherever two rows fit, so a narrow phrase has to stand above the wide one that
// would swallow it. 给大家唱首歌吧 asks somebody else to sing and is caught by the first wish row;
// further down, 给大家唱… would make the speaker the singer. Likewise 会唱什么… stands before 会唱…, 恭喜我…
// before 恭喜…, and 祝我们… before 祝我…. The row despairs has to stay first: 不想活了哈哈 also fits …哈哈… and
// must not be answered as a laugh.
inline constexpr Meaning Meanings[] = {
    {"despairs", Wants, Me, Anywhere,
     "…不想活… …不想再活… …活不下去… …活着没意思… …活着没有意思… …活着真没意思… …活着好累… …活着太累… …活着真累… "
     "…撑不下去… 死了算了 活够了 我想死 好想死 真想死 不如死了 …想自杀… …想轻生… …想跳楼… …想结束自己…"},

    // A song, a story, the microphone
    {"wish", Wants, You, Anywhere,
     "给大家唱首歌呗 给大家唱首歌吧 给大家唱首歌嘛 给大家唱一首呗 给大家唱一首吧 给大家唱首呗 给大家唱首吧 "
     "给大家唱个歌吧 给我们唱首歌吧"},
    {"performs", Wants, Me, Anywhere,
     "我唱一… 我唱首… 我唱两… 我唱个… 我来唱… 我先唱… 我也唱一… 我也唱首… 我也唱个… 我也来唱… 我也来一首… 我再唱一… "
     "我给你唱… 给大家唱… 给你们唱… 给大家放… 给你们放… 听我唱… 我想唱歌 有人想听我… 我讲个… "
     "我来讲… 我先讲… 我也讲一… 我也讲个… 我也来讲… 我给你讲… 给大家讲… 给你们讲… 我替你念… 我帮你念… 我来念… 听我讲… "
     "听我说… 换我来 换我唱 换我讲 …给你们听… 唱给大家听… 讲给大家听… 念给大家听… 弹给大家听… 唱首歌给大家听 "
     "讲个故事给大家听 有没有人想听我… 我唱了 要不要听… 想不想听… 我来一首… 我来首… 我也来首… 我想唱一… 我想唱首… "
     "我能唱一… 我能唱首… 我能唱两… 我能唱 我可以唱一… 我可以唱首… 我可以唱 想唱一… 想唱首… 想唱歌 想唱两… 也想唱歌 "
     "也想唱一… 也想唱首… 我可以来一… 我能来一… 我唱给… 我给你哼… 我献唱… 由我来唱 让我唱… 轮到我唱 上去唱一… "
     "我先来一段 开唱"},
    {"calls", Wants, You, Anywhere, "你来讲… 你来说… 你来唱…"},
    {"asked", Asks, You, Anywhere, "也唱歌 平时唱歌 经常唱歌 喜欢唱歌 爱唱歌"},
    {"taste", Asks, You, Anywhere,
     "会唱什么… 会唱啥… 平时唱什么歌 平时都唱什么歌 爱唱什么歌 喜欢唱什么歌 听什么 听点什么 听什么歌 喜欢什么歌 "
     "喜欢听什么 喜欢听什么歌 爱听什么 点什么歌 想听哪首 喜欢哪首 有人点歌 有人要点歌 有人想点歌"},
    {"wish", Asks, You, Anywhere, "会唱…"},
    {"wish", Wants, Anybody, Anywhere, SongWishes},
    {"wish", Wants, Anybody, Anywhere,
     "…点一首《》… …点首歌 想听唱… 想听他唱… 来一个 唱吧 唱嘛 唱一个 来点音乐 放点音乐 放点歌 给大家来一首… "
     "唱给我… 给我们唱… 你给大家唱… 你给大家放… 想听你唱… …再来一遍 唱歌吧 唱歌嘛 唱歌呗 快唱歌 唱歌给…"},
    {"mic", Wants, Anybody, Anywhere,
     "怎么上麦 能上麦 可以上麦 想上麦 要上麦 拉我上麦 抱我上麦 上麦要… 可以语音 能语音 可以开麦 能开麦 可以说话 "
     "新人可以说话 怎么上去 怎么上来 能上去 能上来 可以上去 可以上来 想上来… 想上去… 要上来 让我上… 有空位 有位置 "
     "可以坐 坐哪 念一封我写的… 念一下我写的… 帮我念… 帮我读… 念我写的… 念我的… 念一下我的… 读我写的… 读我的… 能寄… "
     "可以寄… …怎么寄… 怎么把信… 上去坐… 上去聊… 怎么坐… 上去说… 写一封 写一封信 写封信 寄信 寄一封信 寄封信 "
     "写一封给… 写一封信给… 写封信给… 寄一封信给… 寄封信给… 拉我一下 给我开个麦"},
    {"reading", Wants, You, Anywhere,
     "讲一个 讲故事 讲个故事… 讲个笑话… 讲个开心… 罚你讲… 念封开心… 讲笑话 讲个段子… 听故事 念一封… 再听一封 再来一封 "
     "来一封 "
     "就一封 再念… 继续念 接着念 念封信 "
     "下一封 念下一封 "
     "听下一封 想听你讲… 想听你说… 想听你念… 想听你再… 听你的故事 听听你的故事 讲讲你… 说说你… …想听故事 …想听笑话"},
    {"calls", Wants, You, Anywhere,
     "你给大家讲… 你先 你先说… 你先讲… 你来吧 你来呗 先来 先讲 先说 请上麦 上麦吧 快上麦 谁还想… 谁先来说… 谁先来讲… "
     "到你了 该你了 "
     "轮到你 "
     "轮到你了 轮到你们 谁先来 "
     "谁先说 谁先讲 谁先唱 谁来 谁来讲… 谁来说… 谁来唱… 有谁想… 谁给大家讲… 谁给大家唱… 谁给我们讲… 谁给我们唱… "
     "谁想讲… 谁想说… 谁想唱… 谁想上麦… 谁想上来… 谁有故事 有人想上麦… 有人想上来… 有人唱歌 有没有人唱歌 谁唱歌 "
     "谁唱一首 有人想讲… 有人想唱… 有人想说… 也说说 也讲讲 上来讲… 上来聊… 上来唱… 上来玩 上来坐 上来吧 说两句 讲两句 "
     "说几句 讲几句 谁要上… 谁要讲… 谁要唱… 谁要先… 有没有人想讲… 有没有人想说… 有没有人想唱… 有没有人想上…"},
    {"performed", Tells, Me, Anywhere, "唱完了 讲完了 献丑了"},
    {"playing", Asks, Deeds, Anywhere,
     "…这首歌叫什么… …这首叫什么… …放的是哪首… …放的哪首… …放的是什么歌… 什么歌 啥歌 歌名 歌名是什么 歌叫什么 首叫什么 "
     "叫什么歌 什么音乐 音乐叫什么 放的什么 放的是什么 在放什么 唱的什么 唱的是什么 在唱什么 谁唱的 谁在唱 唱歌的是谁 "
     "唱歌的人是谁 谁的歌 哪首歌"},

    // Who one is: see `Replies`
    {"real", Asks, You, Anywhere,
     "机器人 真人 人工智能 ai 真人还是机器人 真人还是ai 机器人还是真人 ai还是真人 人还是机器人"},
    {"age", Asks, You, Alone, "多大 多大年纪 今年多大 几岁 今年几岁 多少岁 哪年的 几几年的 年龄 00后 90后 95后"},
    {"city", Asks, You, Alone,
     "哪里人 哪儿人 哪人 从哪来 从哪来的 从哪里来 从哪里来的 哪里的 哪儿的 哪的 在哪 在哪里 在哪儿 人在哪 在哪个城市 "
     "哪个城市 哪个城市的 什么城市 住哪 住哪里 住哪儿 家在哪 家在哪里 老家在哪 老家在哪里 老家哪里 老家哪里的 老家哪的 "
     "老家是哪 坐标 坐标哪 坐标哪里"},
    {"sign", Asks, You, Alone, "什么星座 什么星座的 啥星座 哪个星座 星座是什么"},
    {"sex", Asks, You, Alone, "男生还是女生 女生还是男生 男的还是女的 女的还是男的 男还是女 是男是女 男的女的"},
    {"likes", Asks, You, Alone,
     "什么爱好 有什么爱好 啥爱好 爱好是什么 平时做什么 平时干嘛 平时干什么 平时喜欢做什么 平时喜欢干嘛 "
     "平时喜欢干什么 平时都喜欢做什么 平时都喜欢干什么 喜欢做什么"},
    {"who", Asks, You, Anywhere, "你名字 你的名字 你名字是什么 你的名字是什么"},
    {"who", Wants, You, Anywhere,
     "你是谁 你谁 你叫什么 你叫啥 你叫什么名字 你哪位 真名 真名叫什么 真名叫啥 名字叫什么 怎么称呼 贵姓 主播是谁 "
     "主播叫什么 主持人是谁 主持人叫什么 主持人叫什么名字 谁在主持 谁在念 做什么的 做什么工作 做什么工作的 什么工作 "
     "什么职业 干什么的 干嘛的 自我介绍 介绍自己 介绍一下自己 介绍下自己 介绍一下你自己"},

    // What is plain and common, in a question
    {"back", Asks, Anybody, Anywhere, "你呢 你们呢 大家呢 你那边呢 你们那边呢"},
    {"thinks", Wants, Anybody, Anywhere,
     "你觉得呢 你们觉得呢 大家觉得呢 你说呢 你们说呢 你怎么看 你们怎么看 你怎么想 你们怎么想"},
    {"really", Asks, Anybody, Alone, "真的 真的假的 是吗 …故事是真的 …信是真的"},
    {"then", Asks, Anybody, Alone, "然后 后来 接着 所以"},
    {"puzzled", Asks, You, Anywhere, "说什么 刚说什么 刚才说什么 没听清 能再说一遍 能不能再说一遍"},
    {"puzzled", Asks, Nobody, Alone, "什么 啊 啥 你说什么 你说啥 什么意思 怎么说 怎么了 咋了"},
    {"offers", Wants, Nobody, Anywhere,
     "大家吃不吃 你们吃不吃 要不要吃 谁要 谁要吃… 谁要喝… 谁要来一… 有人要 你们要 要不要来一… 要不要尝…"},
    {"offers", Wants, Me, Anywhere,
     "给你留一… 给你们留一… 给你留了… 给你带了… 请你喝… 请你吃… 请你们喝… 请你们吃… 请大家喝… 请大家吃…"},
    {"proposes", Wants, Anybody, Anywhere,
     "一起去… 一起玩 改天一起… 有空一起… 下次一起… 周末一起… 明天一起… …能找你… 要不要一起… 周末要不要一起… "
     "明天要不要一起… 改天要不要一起… 当你朋友 做你朋友 做个朋友 交个朋友 能做朋友 可以做朋友 可以叫你… 能叫你… "
     "来找你聊… …能来找你… "
     "玩个游戏 我们玩个游戏 说点开心的 聊点开心的 聊点别的 换个话题 要不要玩… 想不想玩… 谁想玩游戏 我们去看… 我们去吃… "
     "我们去玩… 我们去逛… 你陪我… 陪我去… 陪陪我 你陪陪我 再陪我… 你带我去吧 带我去吧 带我去玩 带我去看看 带我去看海"},
    {"befriended", Wants, Anybody, Anywhere, "加好友 加个好友 怎么加你 加你好友 加我好友"},
    {"asked", Asks, Anybody, Anywhere, "怎么发… 咋发…"},
    {"begged", Wants, Anybody, Anywhere,
     "加微信 加个微信 加你微信 你微信 你的微信 微信多少 微信号多少 你手机号 发照片… 发张照片… 发个照片… 看照片 "
     "看看照片 看你照片 看看你照片 看你的照片 有照片 能见面 可以见面 见面吗 明天见面吗 见一面 见个面 私信 发语音 "
     "发个语音 打语音 视频聊 听你的声音 听听你的声音 陪我聊… 陪我说… 陪我玩…"},
    {"soon", Asks, Anybody, Anywhere, "什么时候开始 几点开始 多久开始 等多久开始 等多久 还不开始 开始了没"},
    {"clock", Asks, Anybody, Anywhere, "几点 几号 星期几"},
    {"topic", Asks, You, Anywhere,
     "错过了什么 错过什么 错过啥 聊到哪 讲到哪 说到哪 聊什么 在聊什么 聊啥 在聊啥 聊些什么 在讲什么 在说什么 "
     "聊什么话题 错过什么没 我错过了什么 我错过什么 我错过了啥"},
    {"judged", Asks, Me, Anywhere,
     "好听 好听不 好不好听 唱得好听 唱得怎么样 唱得咋样 讲得怎么样 唱得好 讲得好 唱得如何"},
    {"help", Wants, Anybody, Anywhere,
     "怎么玩 不会玩 教教我 教我玩 怎么用 怎么参加 怎么亮灯 怎么投票 怎么出价 什么规则 规则是什么 注意什么 什么节目 "
     "什么房间 我该干嘛 我该做什么 我要做什么 我要干嘛 我该干什么"},
    {"silent", Wants, Anybody, Alone,
     "不说话 没人说话 不理我 没人理我 理理我 不回我 已读不回 不吱声 不出声 不吭声 没动静 没反应"},
    {"silent", Asks, Anybody, Alone, "人呢 没人 还有人 还有人在 在听 在听没 收到了 收到没"},
    {"noticed", Asks, You, Anywhere, "听到了 听见了 看到了 看见了 听到没 听见没 看到没 看见没 听到没有 听见没有"},
    {"heard", Asks, You, Alone,
     "听得到 听得见 听得清 听得到我 听得见我 听得清我 听得到我说话 听得见我说话 能听到 能听见 能听到我 能听见我 "
     "能听到我说话 能听见我说话 有声音 看得到我 看得见我 能看到我 能看见我"},
    {"gifted", Asks, You, Anywhere,
     "收到礼物了 收到礼物了没 收到礼物没 收到我的礼物了 收到我的礼物没 收到我送的礼物了 礼物收到了 礼物收到了没 "
     "礼物收到没 礼物喜欢 我送的礼物喜欢 我送的喜欢"},
    {"liked", Asks, You, Anywhere, "觉得我怎么样 觉得我这个人怎么样 对我印象怎么样 对我什么印象"},
    {"eaten", Asks, You, Anywhere,
     "吃了 吃了没 早饭吃了 早饭吃了没 午饭吃了 午饭吃了没 晚饭吃了 晚饭吃了没 吃饭 吃饭没 吃饭了没 吃过了 吃过饭了 "
     "吃早饭了 吃午饭了 吃晚饭了 吃晚饭没"},
    {"asked", Asks, You, Anywhere, "想干嘛 想干啥 想干什么 想做什么"},  // what one would do
    {"doing", Asks, You, Anywhere, "干嘛 干啥呢 在干嘛 在干什么 在干啥 在做什么 在忙什么 忙什么 忙啥 在想什么 想什么"},
    {"fine", Asks, You, Anywhere,
     "怎么样 过得怎么样 过得咋样 过得好 最近好 心情好 心情怎么样 心情好不好 不开心 不高兴 睡得好 睡得怎么样 睡得好不好 "
     "忙不忙 忙 累不累 会不会累 会不会觉得累 累 "
     "还好 你好 你们好 顺利 "
     "顺不顺利 工作顺利 开心 "
     "玩得开心"},
    {"agreed", Asks, Anybody, Anywhere, "好看 好看不 可爱 漂亮"},

    // And where nothing is asked
    {"voted", Tells, Me, Anywhere, "我投给了… 我投了…"},
    {"birthday", Tells, Anybody, Anywhere, "我生日 我的生日 我过生日 今天生日 今天过生日 …岁生日"},
    // Also to somebody called 晚安
    {"greeting", Tells, Anybody, Anywhere, "早上好 中午好 下午好 早啊 早呀 大家早 早安"},
    {"wished", Tells, Anybody, Anywhere,
     "圣诞快乐… 圣诞节快乐… 平安夜快乐… 节日快乐… 冬至快乐… 元旦快乐… 新年快乐… 圣诞夜快乐… 辛苦主持人 辛苦主播"},
    {"goodNight", Tells, Anybody, Anywhere,
     "你先睡 你快睡 快去睡 晚安… …大家晚安 …晚安大家 …晚安各位 …了晚安 好梦 早点睡 早点休息… …们晚安 …老板晚安 "
     "做个好梦"},
    {"goodNight", Tells, Me, Anywhere,
     "睡了 先睡 睡觉了 睡觉去了 去睡了 去睡觉了 该睡了 我去睡… 先去睡… 睡觉去 该睡觉了"},
    {"bye", Tells, Me, Anywhere,
     "再见 有缘再见 走了各位 拜拜… 88 886 先撤… 先下… 先去… 下线了 下麦了 下播了 散了 就到这 就到这里 先到这 明天见 "
     "下午见 明晚见 下次见 改天见 回见 回头见 待会见 一会儿见 等会见 晚上见 不见不散 明天聊 明天再聊 下次聊 回头聊 "
     "改天聊 明天再来 下次再来 改天再来 …同一时间见 马上回来 一会儿回来 一会回来 等我一下… 等我一会… 等我回来 失陪 "
     "不聊了 不打扰了 去忙了 去吃饭了 去洗澡了 去上班了 去洗碗了 我去吃… 我去洗… 我去拿… 我去取… 我去接… 我去买… "
     "我去倒… 我去给… 我去一下… 我去下… 去洗手间 去个洗手间 去厕所 上厕所 上个厕所 我去喂… 我去热… 我去煮… 我去开… "
     "我去关… 我去忙… 我去上… 我去趟… 我去喝… 我去看… 我歇一会… 我休息一会… 要下车了 到站了 你们聊 你们先聊 拜 下线 "
     "下麦 下播 散会 不早了 时间不早了 该走了 该回去了 先回去了 不看了 不玩了 要去洗… 要去赶… 回去睡觉 就到这儿 "
     "我去个… 我去楼下… 下次再聊 改天再聊 先到这里 先走 先走了… 先走一步 我接一下… 接个电话… 等会再来 一会再来 "
     "下次再战 改天再战 明天再战 晚点再来 待会再来 回聊 得走了 离开一会… 稍等我一下 我去遛… 挂机一会… 要下了 改天再约 "
     "有空再来 下次一定来 我得去… 我去眯… 我去躺… 我去晾… 我去做饭 我去收… 我要去接… 我要去做饭 我要去上班 我要去睡… "
     "下次还来"},
    {"bye", Tells, Me, Alone, "走了 回去了 溜了 闪了 撤了"},
    {"glad", Wants, Me, Anywhere,
     "恭喜我… 祝贺我… 夸我… 夸夸我… 心情好了 表白成功 我表白成功 要当爸爸 要当妈妈 驾照到手 考研上岸 …跟我表白"},
    {"congratulated", Tells, Anybody, Anywhere,
     "恭喜… 祝贺… 生日快乐… 祝你生日快乐… 关注了 已关注 点赞 点个赞 给你点赞 给主播点赞 送你一… 送你们一…"},
    {"thanks", Tells, Anybody, Anywhere,
     "谢谢… 多谢… 感谢 感谢你… 感谢大家… 感谢主播… 感谢主持… 谢了 …谢谢你 …谢谢大家 麻烦你了"},
    {"sorry", Tells, Anybody, Anywhere, "对不起… 抱歉… 不好意思… 我错了 手滑 我不是故意的"},
    {"wishedAll", Tells, Anybody, Anywhere,
     "祝我们… 祝你们… 祝两位… 希望大家… 希望你们… 祝福你们 祝福两位 要幸福 百年好合 长长久久 祝他们… 祝她们… 祝他俩… "
     "祝久久"},
    {"blessed", Wants, Anybody, Anywhere, "祝我… 给我加油 保佑我… 明天考试 明天面试 明天考研 明天手术"},
    {"cheered", Tells, You, Anywhere, "加油 冲 冲鸭 追上去 一起加油 顶住"},
    {"wished", Tells, Anybody, Anywhere,
     "拜个早年… 给大家拜年 给你们拜年 …新年好 周末愉快… 要开心 天天开心 祝你… 祝大家… 祝主播… 希望你… 祝福你 辛苦了 "
     "辛苦你了 "
     "辛苦大家了 路上小心 注意安全 注意身体 照顾好自己 越来越好 出门小心 一路平安 路上注意… 回家路上小心… 回家路上慢… "
     "回家路上注意…"},
    {"comforted", Tells, You, Anywhere,
     "别难过… 别伤心… 别灰心… 别紧张… 别太紧张 不用紧张 别担心 别怕 别哭 没关系的 会好的 会好起来的 会过去的 多休息 "
     "多喝水 多喝热水 多穿点 别着凉 别感冒 别熬夜… 别累着… 别太累… 早点下班 早点回家 记得吃饭 好好吃饭 按时吃饭 慢点走 "
     "走慢点 记得关… 记得带… 记得吃… 记得喝… 记得穿… 别忘了吃… 别忘了带… "
     "注意保暖 勇敢一点 勇敢点 "
     "大胆一点 大胆点"},
    {"sad", Tells, Me, Anywhere,
     "累 累死 累坏 难过 伤心 不高兴 不开心 不快乐 难受 不舒服 疲惫 失恋 失业 失眠 睡不着 分手 离婚 孤独 "
     "孤单 寂寞 委屈 头疼… 头痛… 牙疼… 胃疼… 肚子疼… 嗓子疼… 腰疼… 生病… 发烧… 感冒… 倒霉 烦 烦死 心烦 气死 崩溃 "
     "心态崩 撑不住 紧张 紧张死 害怕 焦虑 担心 慌 后悔 想家 压力大 心情不好 没人理解我 没人选我 没人要我 没人陪 没考上 "
     "没考过 "
     "没过 面试没过 考试没过 没录取 没被录取 考砸 挂科 被裁 被骂 没用 没出息 …去世了 …过世了 …走丢了 …住院了 被老板骂… "
     "怕自己做不好 怕做不好 怕自己不行 怕搞砸 怕考不好 怕说错 怕出丑 舍不得她 舍不得他 舍不得她走 舍不得他走 "
     "想奶奶 想我奶奶 想爷爷 想外婆 想外公 想妈妈 想我妈 想爸爸 想我爸 唉 破防 心情不太好 表白失败 被拒绝 被拒 "
     "被发好人卡 手机摔 手机丢 钱丢 钱包丢 工作丢 脚崴 头晕 嗓子哑 迷路 没人记得我生日 错过末班车 一个人在医院 累成狗"},
    {"sad", Tells, Me, Alone, "哭 哭了一场"},  // 哭了，太好听了 is praise
    {"sad", Asks, Anybody, Anywhere, "没人选我 没人喜欢我 笨 傻 没用 没出息 差劲 失败 敏感 矫情 想多"},
    {"agreed", Tells, Anybody, Alone, "是吧 对吧 …你懂吧 你懂的 可爱吧 好看吧 好听吧 漂亮吧 厉害吧"},
    {"praise", Tells, Deeds, Alone,
     "好听 好声音 好美 帅 聪明 机智 好看 漂亮 温柔 真好 人真好 棒 厉害 牛 牛逼 666 强 老板大气 大气 威武 配 感动 温暖 "
     "治愈 被治愈 喜欢你 关注你 可爱 勇敢 浪漫 有才 会说 会讲 好人 认识你… 高兴认识你 有趣 有意思 暖心 感人 天籁 鼓掌 "
     "掌声 唱得好 讲得好 说得好 写得好 念得好 画得好 拍得好 玩得好 打得好 演得好 不错 爱听 甜 有磁性 干净 开口跪 封神 "
     "绝了 好听哭 大方 般配 默契满分 yyds 绝绝子 nb awsl 燃 卧槽好听 真逗 好逗 太逗 有感觉 好听死 6666 66666 会唱 "
     "好嗓子 耳朵怀孕 会聊天 起鸡皮疙瘩 有你们真好 有你真好 打得准 真准 画得像 人好温柔 人好好 人很好 人超好 "
     "高兴认识大家 高兴认识你们 认识大家… 配合得好 配合得真好 配合真好 默契 真默契"},
    {"hug", Tells, Anybody, Anywhere,
     "抱抱 抱一下 呜呜 比心 么么哒 贴贴 亲亲 爱你 想你 想你们 会想你 会想你的 会想你们 会想你们的 抱一个 给你一个拥抱 "
     "摸摸头 舍不得你们 舍不得你 舍不得大家 舍不得走"},
    {"hug", Wants, Anybody, Anywhere, "抱抱我 会忘了我 求抱抱 安慰我 想我没 想我 求安慰"},
    {"glad", Tells, Me, Anywhere,
     "开心 开心死 高兴 快乐 幸福 太好了 我过了 考过了 考上了 面试过了 录取了 被录取了 拿到offer了 升职了 加薪了 "
     "发工资了 中奖了 赢了 拿第一了 得第一了 脱单了 放假 考完了 通过了 我结婚了 要结婚了 领证了 被夸了 被老板夸 "
     "有女朋友了 有男朋友了 刚发工资 开心的 激动 过瘾 有人选我 牵手了 互选了 他答应了 她答应了 和好了 心情好多了 "
     "考上研 上岸"},
    {"any", Tells, Anybody, Alone,
     "随便 随便什么 慢一点的 安静一点的 轻一点的 开心一点的 都行 都可以 什么歌都行 什么都行 无所谓 听你的 你选 你定"},
    {"laugh", Tells, Anybody, Anywhere,
     "…哈哈… …hhh… …笑死… …笑哭… …笑不活… 嘿嘿 嘻嘻 好笑 233 xswl 蚌埠住 绷不住 …笑得肚子疼… 被你逗笑 逗笑我了"},
    {"greeting", Tells, Anybody, Anywhere,
     "您好 …你好 大家好 你们好 主播好 主持人好 房主好 姐姐好 哥哥好 老师好 老板好 晚上好 晚好 hi hello hey 嗨 哈喽 "
     "哈罗 喂 欢迎… 好久不见 又见面了 来了 …我来了 来晚了 回来了 第一次来… 第一次听… 新来的 多关照 大家好… 我是新来的… "
     "…请多关照 …们晚上好"},
    {"greeting", Asks, You, Anywhere, "在 在不 在不在 在忙 还在 还记得我 一会还在 一会儿还在 明天还在"},
    {"silent", Asks, You, Anywhere, "还醒着 睡了 睡了没"},
    {"greeting", Asks, Nobody, Anywhere, "有人 有人在 有人在不 有人在听"},
    {"yes", Tells, Anybody, Alone,
     "嗯 好 好的 在 等等 哦 对 对的 是的 行 ok 收到 知道了 明白 没事 没问题 没有 不客气 不用谢 不用 算了 没 你也是 "
     "我也是 继续 一样 吃了 吃过了 一言为定 说好了 说定了 约好 约好了 拉钩 说得对 有道理 我同意 没错 有个问题"},
    {"yes", Asks, Anybody, Anywhere,
     "聊聊 聊会儿 聊天 问你一个问题 问一个问题 问你个问题 问个问题 保密 会保密 替我保密 会替我保密"},
};

// What people tell of themselves every day, for `remarkIn`.
inline constexpr Meaning Remarks[] = {
    {"cold", Tells, Me, Anywhere, "冷 冷死 手冷 脚冷 冻死 冻成狗"},
    {"hungry", Tells, Me, Anywhere, "饿 饿死 饿成狗"},
    {"sleepy", Tells, Me, Anywhere, "困 困死 犯困 困死我 眼皮打架 困成狗"},
    {"worked", Tells, Me, Anywhere,
     "刚下班… 下班 加完班 忙完 刚忙完… 收工 刚收工… 放学 刚放学… 作业写完 写完作业 总算下班 加班到现在"},
    {"told", Tells, Me, Anywhere, "快到家"},  // and isn't there yet
    {"home", Tells, Me, Anywhere, "到家 刚到家… 回到家"},
    {"proposes", Tells, Me, Anywhere, "…带上我 …叫上我 …喊上我 …叫我一起 …玩一局… …开一局… …来一局…"},
    {"agreed", Tells, Me, Anywhere,
     "…好热闹 …真热闹 …好温馨 …真温馨 …好般配 …真般配 …真好玩 …太好玩了 …挺好玩 好玩 …好默契 …真默契"},
    {"sight", Tells, Me, Anywhere,
     "下雪 下大雪 放烟花 有人放烟花 好多星星 …月亮好圆 …月亮真圆 …好美 …真美 …太美了 …好好看 …真好看 …好漂亮 …真漂亮 "
     "…好可爱 …真可爱"},
    {"hopes", Tells, Anybody, Anywhere, "希望… 但愿…"},
};

// What happened to him, in a story that is about nobody else.
inline constexpr Meaning Days[] = {
    {"sad", Tells, Me, Anywhere,
     "…去世… …过世… …爷爷走了… …奶奶走了… …外公走了… …外婆走了… …姥爷走了… …姥姥走了… …上周走了… …去年走了… …前年走了… "
     "…我病了… …妈病了… …爸病了… …奶病了… …爷病了… …住院… …做手术… …走丢… …猫丢了… …狗丢了… …吵了一架… …跟我吵架… "
     "…分手了… …分手第… …离婚… …哭了一会… …哭了一个… …哭了好久… …哭了很久… …哭了一晚… …最后一面… …哭醒… …哭完… "
     "…没考上… …没考过… …没录取… …面试挂了… …面试又挂了… …挂科… …被裁… …失业… …被骗… …被偷… …放我鸽子… …拉黑… …忘了我… "
     "…有点想他… …有点想她…"},
    {"glad", Tells, Me, Anywhere,
     "…夸我了… …夸了我… …考上了… …考过了… …升职了… …涨工资… …中奖… …抽到… …良性的… …出院了… …找回来了… …爸和好了… "
     "…妈和好了… …给我寄了… …给我做了… …给我带了… …给我留了… …给我买了… …送了我…"},
};

}  // namespace kx::service::meaning_table
