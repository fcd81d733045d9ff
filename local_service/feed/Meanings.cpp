#include "local_service/feed/Meanings.h"

#include <algorithm>
#include <cctype>
#include <utility>
#include <vector>

#include "platform/values/Text.h"
#include "platform/views/Characters.h"

namespace kx::service {
namespace {

constexpr std::string_view
    Despair =
        "不想活 不想再活 我想死 真想死 好想死 活不下去 活着没意思 活着没有意思 活够了 我死了算了 不如死了 想自杀 "
        "想轻生 想跳楼 想结束自己",
    Sad =
        "人生没意思 好失败 一事无成 难过 不高兴 不太高兴 不太开心 想哭 我哭了 又哭了 "
        "刚哭 哭了一 哭了很 哭了好 哭了半 不开心 不快乐 好累 太累 很累 有点累 难受 不舒服 累死 累坏 疲惫 压力 分手了 "
        "分开了 离婚 离开我 没能在一起 不在一起了 失恋 失业 失眠 睡不着 刚分手 被裁 孤独 孤单 寂寞 心情不好 委屈 "
        "拉黑了 头疼 眼睛疼 肚子疼 牙疼 胃疼 嗓子疼 腰疼 被骂 挨骂 客户骂 老板骂 领导骂 老师骂 倒霉 生病 发烧 住院 "
        "手术 裁员 吵架 去世 离世 爷爷不在了 奶奶不在了 外公不在了 外婆不在了 爸爸不在了 妈妈不在了 他不在了 她不在了 "
        "走丢 丢了 猫死了 狗死了 鱼死了 鸟死了 不爱我 被甩了 拒绝我 爷爷走了 奶奶走了 外公走了 外婆走了 没考上 没考过 "
        "没能考上 没通过 没成功 没有成功 没被录取 面试没过 考试没过 又没过 还是没过 没面上 考砸 挂科 被拒 失败了 崩溃 "
        "撑不住 太难了 没人理解 好疼 很疼 想家 好烦 很烦 烦死 气死 累成 心烦 紧张 害怕 焦虑 担心 好慌 很慌 后悔 遗憾 "
        "走了一年 没人记得 没人陪 没出息 好没用 我没用 真没用 差劲 丢人 很笨 很傻 很怂",
    Glad =
        "好开心 开心死 乐死 很开心 真开心 太开心 高兴 很快乐 升职 加薪 涨工资 发工资了 考上 考过 面试过 录取 通过了 "
        "成功 很顺利 求婚 中奖 好消息 我赢了 赢啦 找到了 拿到了 被夸 夸了 放假了 放假啦 可以放假 表扬 发奖金了 脱单了 "
        "怀孕了 我要结婚 我结婚了 我结婚啦 我们结婚了 我们结婚啦 领证了 我有女朋友了 我有男朋友了",
    Wish =
        "能不能放 可以放 能放 放一下 放一首 放首 放个 放一遍 放一次 点一次 点《 换一首 换首 点一首 点首 点歌 点播 "
        "来一首 来首 推荐一首 推荐首 播一首 听一首 听首 唱一首 唱首 唱支 来支 唱一句 唱两句 唱个 我要听 想听听 想听 "
        "》行 》吗 》吧 》可以";

// Somebody means this who says nothing but one of the `whole` words between two signs, with 呀 or the like behind it or
// without, or one of the other words among a few, unless one of the last ones stands before it: 他先走了 is no
// farewell. Those words only count in a question when the meaning is one, and the other way round; what somebody wants
// he says either way.
enum Form { Tells, Asks, Wants };
struct Meaning {
  std::string_view name;
  Form form;
  std::string_view whole, words, unlessAfter = "";
};
constexpr std::string_view Others = "他 她", OthersOrThen = "他 她 刚 昨 问 谢";
constexpr Meaning Meanings[] = {
    {"voted", Tells, "", "我投给了 我投了"},
    {"greeting", Tells,
     "你好 您好 晚好 午好 hi hey 嗨 早 早安 喂 你也在 你还在 你也来了 来了 来啦 我来了 我来啦 回来了 回来啦 我回来了 "
     "我回来啦 我又来了 我又来啦 我又回来了 我又回来啦 又是我 我来晚了 来晚了 主播好 主持人好 房主好 老板好 老板娘好 "
     "公爵好 大哥好 老师好 哥好 姐好 有人嘛",
     "哈喽 哈罗 hello 大家好 你们好 早上好 中午好 下午好 晚上好 好久不见 姐姐好 哥哥好 主播你好 主持人你好 房主你好 "
     "欢迎 第一次来 第一次听 我新来的 我是新来的 多关照",
     "受 谢"},
    {"greeting", Asks,
     "在吗 在不在 还在吗 还在不 还在线吗 你还在吗 你还在不 睡了吗 睡了没 你睡了吗 你睡了没 还醒着吗 谁在 有谁在 "
     "都有谁在 今天谁在 在不",
     "有人吗 有人在吗 有人在不 有人在没 有人在听 你在吗 都在吗 大家在吗 房主在吗 主持人在吗 主播在吗 主人呢 在线吗 "
     "一直在吗",
     "还"},
    {"really", Asks, "真的 真的假的 是吗 是嘛 哪有 哪里哪里", "真的吗", "觉得 他 她 它"},
    {"then", Asks, "然后 后来 接着 还有 所以", ""},
    {"puzzled", Asks, "什么 啊 啥 怎么说 什么意思 怎么了 咋了", ""},
    {"back", Asks, "", "你呢 你们呢 你那边呢 大家呢", "给 说"},
    {"asked", Wants, "", "给点建议 给个建议 提点建议"},
    {"thinks", Wants, "你怎么想 你们怎么想",
     "觉得呢 你说呢 你们说呢 你怎么看 你们怎么看 听听你的意见 听听你的看法 听听你们的"},
    {"real", Asks, "", "机器人 真人 人工智能"},

    // What one's card or page says: see `Replies`.
    {"age", Asks,
     "多大 多大了 多大啦 几岁 几岁了 几岁啦 你哪年的 你是哪年的 你几几年的 你多大 你几岁 你们多大 你们几岁 你们都多大 "
     "年龄",
     "你多大了 你今年多大 你几岁了 你今年几岁 主播多大 主持人多大 你们多大了 你们都多大了 你多少岁 你年龄 你是00后 "
     "你是90后 你是95后"},
    {"city", Asks,
     "你在哪 你在哪里 你在哪儿 你们在哪 你们在哪里 你们都在哪 你们都在哪里 你现在在哪 你现在在哪里 你人在哪 你哪里的 "
     "你哪的 你哪儿的 你是哪里的 你是哪的 你是哪儿的 坐标 坐标哪里",
     "哪里人 哪儿人 哪人 哪个城市 哪座城市 什么城市 你住哪 你们住哪 你家在哪 老家在哪 老家哪 老家是哪",
     "我 他 她 喜欢 去"},
    {"sign", Asks, "", "什么星座 啥星座 哪个星座 星座是 你星座", "我 他 她"},
    {"sex", Wants, "",
     "男生还是女生 女生还是男生 男的还是女的 女的还是男的 男还是女 是男是女 男的女的 你是男生 你是女生 你是男的 "
     "你是女的",
     "我 他 她 它 猫 狗 喜欢 下一 嘉宾"},
    {"likes", Asks, "平时做什么 平时都做什么 平时干嘛 平时都干嘛 平时干什么 平时都干什么",
     "什么爱好 啥爱好 爱好是 平时喜欢做什么 平时喜欢干 你平时做什么 你平时都做什么 你平时干 你平时都干", "我 他 她"},

    {"who", Asks, "",
     "你是谁 你谁 你叫什么 你叫啥 真名 哪位 怎么称呼 你的名字 你名字 介绍一下 做什么的 做什么工作 什么职业 你是干 "
     "你干什么的 你干嘛的 主播是谁 主播叫 主持人是谁 主持人叫 谁在主持 谁在念 贵姓"},
    {"who", Wants, "", "自我介绍 介绍一下自己 介绍下自己 介绍自己", "我"},
    {"performed", Tells, "唱完了 唱完啦 我唱完了 讲完了 讲完啦 我讲完了", "献丑了"},
    {"performs", Wants, "换我 换我了",
     "想听歌吗 要不要听 想不想听 听我唱 听我弹 听我讲 听我念 换我来 换我讲 换我说 换我唱 换我念 我来唱 我来讲 我先唱 "
     "我先讲 我想唱 我要唱 我唱一 我唱两 我唱首 我唱了 我唱吧 我放一 我放首 我给你唱 我给你讲 我帮你唱 我帮你们唱 "
     "我给你念 我替你念 我帮你念 我来念 给你们唱 给你们讲 我给大家唱 我给大家讲 想给大家唱 想给大家讲 我讲个 送给大家 "
     "送给你们",
     "给"},
    {"asked", Asks, "", "谁来过 谁来接"},  // calls nobody
    {"calls", Wants, "先来 先讲 先说 来先讲 来先说 你来 你来吧 你先来 你先 你先说 你先讲",
     "该你了 到你了 谁想 谁来 谁先来 谁先说 谁先讲 谁先唱 谁先上 谁要来 谁要说 谁要讲 谁要唱 谁要上 谁愿意 想上麦 "
     "要上麦 来上麦 想上来 要上来 你来讲 你来说 上来讲 上来说 上来聊 上来唱 上来玩 上来坐 人想讲 人想说 人想唱 有想讲 "
     "有想说 有想聊 有想唱 有想上 谁有故事 谁有关于 人要讲 也说说 也讲讲 也来讲 也来说 上来吧 你先说说 你先讲讲 "
     "给我们讲 你给大家讲 谁给大家 人给大家",
     "我 选 就"},
    {"performs", Wants, "", "给大家讲 给大家唱 给大家放 给你们放", "你"},
    {"mic", Wants, "",
     "念一封我写 念一下我写 念我写 念我的 念一下我的 读我写 读我的 怎么把信 可以寄 能寄 可以写给 能写给 唱歌去哪 "
     "去哪唱 在哪唱",
     "谢"},
    {"calls", Wants, "", "听大家的故事 听你们的故事"},
    {"reading", Wants, "下一封 讲一个 再讲一个 再说一个 讲一个吧 再讲一个吧",
     "讲故事 讲个故事 听故事 讲个笑话 讲笑话 讲个段子 念一封 再念 继续念 接着念 念封信 想听你讲 想听你说 想听你念 "
     "想听你再 听你的故事 听下一封 念下一封",
     "每天 天天 平时 从小 小时候 我给 让我"},
    {"yours", Wants, "讲讲 讲讲吧 讲讲呗", "讲讲以前 讲讲小时候 讲讲你 讲讲那", "我 他 她"},
    {"mic", Wants, "",
     "上麦 可以坐 坐哪 怎么上去 怎么寄 空位 有位置 我想上来 我要上来 可以上来 可以上去 能上来 能上去 让我上"},
    {"playing", Asks, "", "在唱什么 刚唱什么 才唱什么"},
    {"taste", Asks, "",
     "人点歌 众点歌 人要点歌 人想点歌 想听什么 想听哪 要听什么 爱听什么 最近在听什么 喜欢什么歌 喜欢听什么 喜欢哪首 "
     "点什么歌 想听一首什么 听哪首 选哪首 点哪首 唱什么歌"},
    {"playing", Asks, "", "什么歌 哪首 歌叫 首叫 歌名 音乐叫 什么音乐 放的什么 放的是什么 在放什么 在听什么 谁唱的"},
    {"befriended", Wants, "怎么加 怎么加你", "加好友 加个好友 加你好友 加我好友", OthersOrThen},
    {"begged", Wants, "发照片 发个照片 发语音",
     "帮帮我 介绍一个 能帮我 能不能帮我 可以帮我 帮我写 帮我算 帮我点 帮我个 帮我问 帮我找 帮我买 帮我选 帮我想 帮我一 "
     "帮我看看 教教我 能教我 教我一下 教我怎么 教我玩 教我唱 能借我 能不能借我 借我点 借我钱 陪我聊 陪我玩 陪我说 "
     "带我玩 带我去 带我一 带带我 带上我 发我看 发我一 发给我 给我看 给我写 给我讲 给我留 加微信 加个微信 微信号 "
     "你微信 有微信 微信多少 手机号 你发照片 给我发照片 发照片看 发照片给我 发张照片 看照片 看你照片 有照片吗 要照片 "
     "见面吗 见面吧 想见面 见一面 见个面 私信 你发语音 能发语音 发语音吧 发语音给 发个语音 打语音 语音聊 视频聊 "
     "听你的声音 听听你 来一把 来一局 再来一盘 开黑",
     OthersOrThen},
    {"wish", Wants, "《》", Wish},
    {"wish", Wants, "唱吧 来一个 你唱 你们唱 你们唱吧 唱歌 唱 唱嘛 唱歌吗 那唱 再来",
     "你唱一 唱一个 唱一首 再唱 给我们唱 给大家唱 给大家放 放点 来点音乐 唱一段 哼一段 哼一句 哼两句 哼几句 哼首"},
    {"wish", Wants, "", "会唱", "我 他 她 好 真 太 还"},
    {"soon", Asks, "", "什么时候开始 几点开始 还不开始 没开始吗 多久开始 下一场", "你"},
    {"clock", Asks, "几点 现在几点", "几点了 今天几号 几号了 星期几"},
    {"topic", Asks, "", "错过了什么 错过什么 聊到哪 讲到哪 说到哪 在聊 聊什么呢 聊啥 聊些什么 在讲什么", "想"},
    {"judged", Asks, "", "唱得咋样 讲得咋样 唱得怎么样 讲得怎么样 好不好听 好听吗 好听不 唱得好吗 讲得好吗", "你"},
    {"help", Wants, "",
     "怎么玩 不会玩 怎么用 怎么弄 怎么亮 怎么选 怎么出价 怎么投 怎么猜 怎么画 怎么参加 什么规则 规则是 注意什么 "
     "是干嘛的 是干什么的 什么节目 什么房间 房间干嘛的 这里干嘛的"},
    {"help", Asks, "", "是什么意思 是啥意思", "我 你 他 她 这"},
    {"silent", Wants, "呢 人呢",
     "你不说话 怎么不说话 都不说话 没人说话 不理我 不想理我 不想跟我聊 理理我 没人理 没人吗 还有人吗 还有人在 说话呀 "
     "不回我 已读不回 在听吗 在听没 你重复 又重复 没回答我 只会说 敷衍 答非所问 你说过了",
     "他 她 它 猫 狗"},
    {"heard", Asks, "听到了吗 看到了吗 你听到了吗 你看到了吗 你们听到了吗 你们看到了吗 大家听到了吗 大家看到了吗",
     "有声音吗 听得到 听得见 听得清 看得到 看得见 看得清 能听到 能听见 能看到 能看见 收到我的 看到我的 听到我的",
     "他 她 哪"},
    {"heard", Wants, "收到了吗 收到没", "听不到 听不见 听不清 听见没 听到没 没声音", "他 她 装"},
    {"liked", Asks, "", "觉得我怎么样 对我印象 对我的印象 觉得我这个人"},
    {"yours", Asks, "", "多高 多重 单身 对象 女朋友 男朋友", "我 他 她"},
    {"eaten", Asks, "", "吃了吗 吃了没 吃饭没 吃饭了 吃早饭 吃午饭 吃晚饭 吃过了吗 吃过饭", "我 他 她 猫 狗"},
    {"doing", Asks, "干嘛呢 干啥呢 你干嘛呢 你们干嘛呢", "在干 在播 在做什么 在忙 忙什么 忙啥", Others},
    {"fine", Asks, "",
     "最近怎么样 过得怎么样 今天怎么样 过得咋样 过得好吗 最近好吗 忙不忙 忙吗 累不累 累吗 还好吗 你好吗 你们好吗",
     Others},

    {"goodNight", Tells, "睡了 睡啦 睡觉了", "晚安 早点睡 早点休息 去睡 睡觉去 先睡 我睡了 我要睡了 该睡了 好梦",
     "他 她 刚 昨 问 谢 发 祝人 每天 天天"},
    {"bye", Tells, "88 你们聊 走了 走啦 溜了 闪了 撤了 下麦了 散了 散会 关门了 关门啦",
     "再见 拜拜 下线啦 下线了 下播啦 下播了 散了吧 先走 先撤 先下 我走啦 我走了 我撤了 我下麦 我下去 下线了 你们先聊 "
     "先忙 去忙 去吃饭 去喝水 去喝口 去倒 我歇 我休息一会 我休息一下 我休息会 我去休息 我先休息 去洗 我去拿 先去拿 "
     "去关 去上班 去开会 我要去接 我要去拿 我要去做 我要去买 我要去收 我得去 我先去 先挂 不陪你 开会去 吃饭去 下车了 "
     "到站了 我去看 我去趟 我去上 我去开门 我去接 我去取 我去喂 我去热 我去煮 我去遛 洗澡去 去隔壁看 去隔壁听 去隔壁坐 "
     "去隔壁玩 去隔壁房 去隔壁了 去给 去别的 就到这 先到这 明天见 时间见 不见不散 下午见 晚上见 会儿见 待会见 明天再来 "
     "改天再来 再来找你 明天聊 明天再聊 明天再说 下次聊 下次见 改天聊 改天见 回头聊 回头见 不打扰 接个电话 来电话 "
     "等我一 等我回 会儿回来 一会回来 稍等 失陪 马上回来",
     "你 他 她 刚 昨 问 谢 说 打算"},
    {"thanks", Tells, "感谢", "谢谢 多谢 感谢你 感谢大家 感谢陪伴 感谢主 感谢老板 谢啦 谢了",
     "连一 连句 连声 替我 帮我 跟他 跟她"},
    {"sorry", Tells, "我错了", "对不起 抱歉 不好意思 不是故意 手滑", "说 他 她 得我"},
    {"birthday", Tells, "", "我生日 我的生日 我过生日 今天生日 我今天过生日 岁生日", "忘 没人 记得 他 她 你"},
    {"congratulated", Tells, "", "恭喜 祝贺 生日快乐"},
    // Who offers something hears the same thanks.
    {"congratulated", Tells, "关注了 已关注 点赞",
     "给主播点赞 给你点赞 点个赞 请你喝 请你吃 请你们喝 请你们吃 送你一 给你一颗 给你一杯 给你一个 给你倒 给你带了 "
     "给你留了 给你们带了",
     Others},
    {"blessed", Tells, "", "祝我 给我加油 保佑我"},
    {"cheered", Tells, "加油 冲 顶住 大家加油 你们加油 一起加油 大家顶住",
     "队加油 要加油 给你加油 给你们加油 给大家加油"},
    {"wishedAll", Tells, "", "祝你们 祝他们 祝两位 祝福你们 祝福两位 要幸福 百年好合 长长久久"},
    {"wished", Tells, "", "辛苦了 辛苦啦 辛苦你", "我 他 她"},
    {"wished", Tells, "",
     "日快乐 年快乐 节快乐 诞快乐 夜快乐 冬至快乐 元旦快乐 愉快 拜年 拜个早年 祝你 祝大家 祝主播 祝主持 祝福你 "
     "越来越好 希望你们 路上小心 注意安全 注意身体 照顾好自己 辛苦大家"},
    {"comforted", Tells, "没关系的 没事的",
     "别难过 别伤心 别灰心 别紧张 别太紧张 不用紧张 别担心 别怕 别哭 不哭 会好的 会好起来 会过去的 下次再来", "特"},
    {"comforted", Tells, "", "多休息 休息吧 歇会儿吧 歇一会儿吧 记得带伞 多喝水 多喝热水 多穿点 多穿件 别着凉 别感冒",
     "我"},
    {"sad", Tells, "", Sad, "你 谁 笑 送给 献给 开心 高兴 聊聊 听得 怕"},
    {"sad", Asks, "", Sad, "你 谁 人 会不会 开心 高兴"},
    {"agreed", Tells, "是吧 对吧 是不是", "可爱吧 好看吧 好听吧 漂亮吧 厉害吧"},
    {"praise", Tells, "牛 帅 天籁 太强了 大气 威武 太牛了",
     "好听 好声音 好美 好帅 真帅 太帅 好聪明 好机智 好看 漂亮 温柔 你真好 人真好 人挺好 很棒 真棒 好棒 厉害 牛逼 感动 "
     "温暖 治愈 喜欢你 关注你 认识你 可爱 666 好勇敢 好浪漫 好配 好会 真会说 真会讲 真逗 太逗了 好热情 写得好 说得好 "
     "讲得好 唱得好 念得好 拍得好 画得好 打得好 玩得好 得真好 得真棒 得真像 真美 主持得 得不错 暖心 太暖了 演技 好球 "
     "感人 有趣 有意思 太好了吧 鼓掌 掌声",
     "他 她 我们 那边 那个 那家 这家 外面 月亮 雪"},
    {"hug", Tells, "爱你 想你 我想你 想你了", "抱抱 呜呜 抱一下 亲亲 比心 么么哒 贴贴 我爱你 我想你们 我想你了 好想你",
     Others},
    {"hug", Wants, "", "抱一下吗 抱抱吗 求抱抱 抱抱我 想我没 想我了 想我吗"},
    {"agreed", Asks, "", "好看吗 可爱吗 漂亮吗 好看不 画得好吗 拍得好吗 写得好吗", "你"},
    {"glad", Tells, "开心 太棒了 过了 我过了 考完了 我考完了", Glad, "你 祝 希望"},
    {"any", Tells, "随便 听你的 都听你的", "随便你 都行 都可以 你选 你来选 你定 无所谓"},
    {"laugh", Tells, "", "哈哈 嘿嘿 嘻嘻 好笑 笑不活 hhh 233 笑死 笑哭"},
    {"yes", Tells,
     "嗯 好 在 等等 等一下 等会儿 等我 等等我 随便坐 好嘞 好的 好吧 哦 对 对的 是 是的 行 可以 ok 收到 知道了 我知道了 "
     "明白 没事 没关系 没问题 没有 不客气 不用谢 不用 不用了 算了 算了吧 没 还没 你也是 我也是 继续 继续吧 一样 吃了 "
     "吃过了",
     "一言为定 说好了 说定了 说得对 有道理 我同意 没错"},
    {"yes", Asks, "", "能聊聊 可以聊聊 聊会儿吗 聊天吗 能保密 会保密 问你一个问题 问你个问题 问个问题 愿意听我"},
};

// Punctuation, arrows and the like, joiners, and emoji. The marks around a title belong to its words.
constexpr std::pair<char32_t, char32_t> Signs[] = {
    {0x80, 0xBF},     {0x2000, 0x2BFF}, {0x3000, 0x3009}, {0x300C, 0x303F}, {0xFE00, 0xFE4F},
    {0xFF00, 0xFF0F}, {0xFF1A, 0xFF20}, {0xFF3B, 0xFF40}, {0xFF5B, 0xFF65}, {0x1F000, 0x1FAFF}};

bool isLetter(char32_t code) {
  if (code < 0x80) return std::isalnum(int(code)) != 0;
  return std::ranges::none_of(Signs, [code](const auto& range) { return code >= range.first && code <= range.second; });
}

bool has(std::string_view text, std::string_view word) { return !word.empty() && text.find(word) != text.npos; }

// 不好听, 不是很高兴 and 没被录取, but not 声音特别好听, 是不是很笨 or 要不放一首.
bool isDenied(std::string_view before) {
  std::string last;
  for (const std::string& adverb : split("特别 很 太 怎么 什么 那么 说 被 有 能 会 是 来得及", " ")) {
    if (!before.ends_with(adverb)) continue;
    before.remove_suffix(adverb.size());
    last = adverb;
  }
  for (const std::string_view no : {"不", "没", "别"}) {
    if (!before.ends_with(no)) continue;
    before.remove_suffix(no.size());
    return !before.ends_with("要") && (last.empty() || !before.ends_with(last));
  }
  return false;
}

// 晚上好冷, 你越来越好看, 能放假 and 想听真话 go on with another word than 晚上好, 越来越好, 能放 and 想听.
bool goesOnOtherwise(std::string_view word, std::string_view after) {
  constexpr std::pair<std::string_view, std::string_view> Otherwise[] = {
      {"好",
       "像 冷 热 多 累 困 丑 差 烂 假 怪 美 帅 看 听 玩 吃 棒 香 黑 吵 难 烦 想 甜 配 忙 闲 会 惨 慢 快 有 暖 坏 恩爱 "
       "安静 热闹 无聊 漂亮 可爱 温柔 厉害 羡慕 幸福 聪明 奇怪 勇敢 浪漫 开心 舒服"},
      {"放",
       "假 学 弃 在 到 多久 几天 大声 小声 大一点 小一点 大点 小点 冰箱 冰糖 糖 盐 醋 油 葱 辣椒 点糖 点盐 点醋 点油 "
       "点辣"},
      {"放个", "假"},
      {"放点", "糖 盐 醋 油 辣"},
      {"听", "真话 实话 人说 人聊 人讲 别人 他唱 他说 他讲 雨声 海的声 你以前 你们聊 你们说 你们讲 大家聊 大家说"},
      {"理", "解"},
      {"哪位", "是"},
      {"生日", "在 那天 那年 还 过了 过完"},
      {"晚安", "是"},
      {"压力", "锅"},
      {"想哭", "就"},
      {"谢谢", "他 她"},
      {"我睡了", "一 两 三 半 好 很 个"},
      {"想家", "里"},
      {"我走了", "很久 好久 很远 好远 半 一 两 三"},
      {"我去看", "了 过"},
      {"天见", "他 她 我 客户 家长 朋友 老"},
      {"午见", "他 她 我 客户 家长 朋友 老"},
      {"不好意思", "说 开口 上"},
      {"对不起", "三个字 这"},
      {"给我写", "过 了 的"},
      {"给我讲", "过 了 的"},
      {"给我看", "过 了 的"},
      {"给我留", "过 了 的"},
      {"讲故事", "真 好 很 太 的"},
      {"张", "吗 不 啥 什么"},
      {"怕", "吗 不 啥 什么"},
      {"心", "吗 啥 什么"},
      {"手术", "成功 顺利 很成功 很顺利"},
      {"想死", "你 我 他 她 它"},
      {"帮我", "点首 点歌 点一首 点《 放"},
      {"帮我点", "首 歌 一首 《"},
      {"谁来", "过 接 着 了 都"},
      {"谁想", "吃 喝"},
      {"我", "妈 爸 哥 姐 弟 妹 老 朋友"}};
  const auto follows = [after](const std::string& each) { return after.starts_with(each); };
  if (std::ranges::any_of(split("的时候 的路上 的人 的是 的都", " "), follows)) return true;  // 失眠的时候我就数羊
  return std::ranges::any_of(Otherwise, [&](const auto& way) {
    return word.ends_with(way.first) && std::ranges::any_of(split(way.second, " "), follows);
  });
}

// 我妈 and 我同事 are others as 他 is.
bool standsAfter(std::string_view before, std::string_view words) {
  constexpr std::string_view Close =
      "我妈 我爸 我爷爷 我奶奶 我外婆 我外公 我哥 我姐 我弟 我妹 我儿子 我女儿 我女朋友 我女友 我男朋友 我男友 我老公 "
      "我老婆 我老板 我老师 我朋友 我同学 我同事 我室友 我家";
  return mentions(before, words) || (has(words, "他") && mentions(before, Close));
}

bool affirms(std::string_view text, std::string_view word, std::string_view unlessAfter = "") {
  if (!has(text, word)) return false;
  const std::size_t at = text.find(word);
  const std::string_view before = text.substr(0, at);
  return !standsAfter(before, unlessAfter) && !isDenied(before) &&
         !goesOnOtherwise(word, text.substr(at + word.size()));
}
bool affirmsAny(std::string_view text, std::string_view words, std::string_view unlessAfter = "") {
  return std::ranges::any_of(split(words, " "),
                             [&](const std::string& word) { return affirms(text, word, unlessAfter); });
}

// 困不困, 赢没赢, but not 不是不是, 动不动, 时不时 or 还没还.
bool offersChoice(std::string_view text) {
  for (const std::string_view no : {"不", "没"}) {
    for (std::size_t at = text.find(no); at != text.npos; at = text.find(no, at + 1)) {
      std::string_view before = text.substr(0, at), after = text.substr(at + no.size());
      if (after.empty()) break;
      after = after.substr(0, std::size_t(characterAt(after, 0).bytes));
      if (!before.ends_with(after) || has("不没动时还", after)) continue;
      before.remove_suffix(after.size());
      if (!before.ends_with(no)) return true;
    }
  }
  return false;
}

// 你是男生还是女生, 喜欢吃甜的还是辣的, but not 你还是这么好看 or 今天还是很冷.
bool offersEither(std::string_view text) {
  const std::string_view before = text.substr(0, std::min(text.find("还是"), text.size()));
  return before.size() < text.size() && !before.ends_with("你") && !before.ends_with("是") &&
         mentions(before, "是 你 喜欢 想 先");
}

// 好呀, 然后呢
std::string_view withoutSigh(std::string_view words, std::string_view sighs) {
  for (const std::string& sigh : split(sighs, " ")) {
    if (words.size() > sigh.size() && words.ends_with(sigh)) words.remove_suffix(sigh.size());
  }
  return words;
}

// 你来了几次了, but not 你来了好几次 or 我煮了几个.
bool asksHowMany(std::string_view part) {
  return has(part, "你") && mentions(part, "了几 过几 要几 有几 念几 唱几") &&
         !mentions(part, "我 过几天 几年前 几天前");
}

// People often leave out the sign. 什么都行 asks nothing, nor does who tells what he was asked, or doesn't know.
bool soundsAsked(std::string_view part) {
  constexpr int Shortest = 3;  // 猜对没, 你信星座不
  constexpr std::string_view
      Telling =
          "没什么 都行 都可以 什么听什么 什么我听什么 什么吃什么 好多大 哪里都 哪儿都 哪天都 哪个都 多少都 多久都 "
          "几点都 有什么事 有你们 有我们 没啥 不怎么 什么鬼 什么都 什么我都 什么的 怎么都 怎么做都 怎么学都 怎么说都 "
          "谁都 谁来都 哪都 哪有 随便 我知道 我觉得 总觉得 怎么说呢 怎么可能 我怎么会 我哪知道 我哪会 我哪有 我哪敢 "
          "谁不喜欢 谁还没 没准备什么 谢什么 谢啥 客气什么 客气啥 没帮上 没做什么 没干什么 没吃什么 没买什么 没说什么",
      Asking = "吗 有没有 真的假的 做什么的 干什么的 讲什么的 学什么的",
      Which =
          "什么 啥 怎么 咋 干嘛 干麻 谁 哪 多少 多久 多大 多高 多长 多远 多快 星期几 第几 几点 几号 几级 几岁 差几个 "
          "剩几 几比几 一共几 一共有几 几对 你呢 们呢 边呢 后呢 来呢 人呢 点的歌呢 果呢 贵姓 大家呢 现在呢 觉得呢",
      NotYet = "还没 都没 也没 儿没 我没 来没 才不 我不 也不 都不 还不 就不 可不 不不";
  if (mentions(part, "问我 不知道 就看") && !part.ends_with("吗")) return false;
  if (part == "呢" || mentions(part, Asking) || offersChoice(part)) return true;
  if (mentions(part, Telling) && !has(part, "为什么")) return false;
  if (part.ends_with("没有")) part.remove_suffix(std::string_view("有").size());
  if (characterCount(part) >= Shortest && (part.ends_with("不") || part.ends_with("没"))) {
    return std::ranges::none_of(split(NotYet, " "), [part](const std::string& word) { return part.ends_with(word); });
  }
  if (part.starts_with("你是") && part.ends_with("吧")) return true;
  const bool isOpen = mentions(part, "你 后来") && part.ends_with("呢");  // 后来那个老先生呢
  return offersEither(part) || mentions(part, Which) || isOpen || asksHowMany(part);
}

// What stands between two signs, in lower case. Quoted words are somebody else's, and those of a title mean nothing.
struct Part {
  std::string words;
  bool asks = false;
};
std::vector<Part> partsOf(std::string_view text) {
  std::vector<Part> parts;
  bool goesOn = false, isQuoted = false;
  for (std::size_t at = 0; at < text.size();) {
    const Character next = characterAt(text, at);
    const std::string_view sign = text.substr(at, std::size_t(next.bytes));
    at += sign.size();
    const bool begins = has("“[《", sign);
    isQuoted = begins || (isQuoted && !has("”]》", sign));
    if (const bool wentOn = std::exchange(goesOn, isLetter(next.code) && (begins || !isQuoted)); goesOn && !wentOn)
      parts.emplace_back();
    if (goesOn)
      parts.back().words += next.code < 0x80 ? std::string(1, char(std::tolower(int(next.code)))) : std::string(sign);
    if (!parts.empty() && !isQuoted && (sign == "?" || sign == "？")) parts.back().asks = true;
  }
  for (Part& part : parts) part.asks = part.asks || soundsAsked(withoutSigh(part.words, "呀 啊"));
  return parts;
}

bool fits(const Meaning& meaning, const Part& part) {
  constexpr int Few = 24;  // characters
  const bool isOfForm = meaning.form == Wants || (meaning.form == Asks) == part.asks;
  return isOfForm && characterCount(part.words) <= Few && affirmsAny(part.words, meaning.words, meaning.unlessAfter);
}

// 哈哈哈然后呢 asks what 然后呢 does, and 你说我是不是很笨 speaks of nobody else.
std::string withoutOpening(std::string question) {
  for (const std::string laugh : {"哈", "嘿", "嘻"}) {
    if (!question.starts_with(laugh + laugh)) continue;
    std::size_t end = 0;
    while (question.compare(end, laugh.size(), laugh) == 0) end += laugh.size();
    if (end < question.size()) question.erase(0, end);
  }
  for (const std::string_view call : {"你觉得我", "你说我"}) {
    if (question.starts_with(call)) question.erase(0, call.size());
  }
  return question;
}

// 欢迎欢迎 and 来来来 say once what they mean, 啊啊啊 is no 啊？
std::string_view saidOnce(std::string_view words) {
  if (words.starts_with("啊")) return words;
  for (std::size_t size = 1; size <= words.size() / 2; ++size) {
    if (words.substr(size) == words.substr(0, words.size() - size) && words.size() % size == 0)
      return words.substr(0, size);
  }
  return words;
}

std::string without(std::string text, std::string_view words) {
  for (const std::string& word : split(words, " ")) text = replaced(text, word, "");
  return text;
}

// 我25 and 我今年二十五岁, but not 我3点睡的 or 我女儿3岁.
bool tellsAge(const std::string& words) {
  const std::string years = without(words, "我 今年 岁 了 十 一 二 三 四 五 六 七 八 九");
  const auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
  return years.empty() || (years.size() == 2 && std::ranges::all_of(years, isDigit));
}

// 我上海的，你们呢 asks for what the words before tell, but not 上海下雨了，你呢. Empty: for how things are.
std::string_view toldOfHimself(const std::vector<Part>& before) {
  constexpr std::pair<std::string_view, std::string_view> Told[] = {
      {"sign", "白羊 金牛 双子 巨蟹 狮子 处女 天秤 天蝎 射手 摩羯 水瓶 双鱼"},
      {"city",
       "北京 上海 天津 重庆 广州 深圳 杭州 南京 苏州 无锡 宁波 绍兴 合肥 福州 厦门 南昌 济南 青岛 郑州 武汉 长沙 珠海 "
       "南宁 桂林 海口 三亚 成都 贵阳 昆明 大理 西安 兰州 太原 石家庄 沈阳 大连 长春 哈尔滨"},
      {"sex", "女生 男生 女 男"}};
  for (const Part& part : before) {
    if (tellsAge(part.words)) return "age";
    for (const auto& [fact, words] : Told) {
      const bool tells = mentions(part.words, words);
      if (tells && without(without(part.words, words), "我 也 就 是 现在 在 住 来自 这边 老家 人 座 的").empty())
        return fact;
    }
  }
  return "";
}

// 你家催吗, but not 你说我该去吗 or 你知道他去哪了吗.
bool isAboutYou(std::string_view question) {
  return has(question, "你") && !mentions(question, "我 觉得 你说 你知道 你看 你想 能 可以 行");
}

}  // namespace

// Somebody doesn't want to live any more, whatever else he says. 你不想活了吧 is no such thing, 你知道吗我不想活了 is.
bool despairs(std::string_view said) {
  const auto tells = [](std::string_view words) { return affirmsAny(words, Despair, "你 他 她 谁"); };
  return std::ranges::any_of(partsOf(said), [&](const Part& part) {
    const std::string_view words = part.words;
    return tells(words) || tells(words.substr(std::min(words.find("我"), words.size())));
  });
}

// Of several parts the last question counts. Without one it is what the table names first.
std::string_view meaningOf(std::string_view said, std::string_view before) {
  constexpr int LongEnough = 12, Long = 16, LongestTitle = 4;  // for a story, also when a greeting opens it
  std::vector<Part> parts = partsOf(said);
  if (parts.empty()) return mentions(said, "? ？") ? "puzzled" : "signs";
  if (despairs(said)) return "despairs";
  if (hurts(said)) return "hurts";
  const auto question = std::ranges::find_if(parts.rbegin(), parts.rend(), &Part::asks);
  const bool asks = question != parts.rend();
  if (asks) parts = {{withoutOpening(question->words), true}};
  std::string words;
  for (const Part& part : parts) words += part.words;
  const auto isOneOf = [](std::string_view list, std::string_view text) {
    const std::string_view bare = withoutSigh(text, "呀 啊 哇 呢");
    const auto isIt = [&](std::string_view word) { return word == text || word == bare || word == saidOnce(bare); };
    return std::ranges::any_of(split(list, " "), isIt);
  };
  for (const Meaning& meaning : Meanings) {
    if (!isOneOf(meaning.whole, words) &&
        std::ranges::none_of(parts, [&](const Part& part) { return fits(meaning, part); }))
      continue;
    const std::string_view own =
        meaning.name == "back" ? toldOfHimself(partsOf(std::string(before) + "，" + std::string(said))) : "";
    return own.empty() ? meaning.name : own;
  }
  if (asks) return isAboutYou(parts[0].words) ? "yours" : "asked";
  const auto greeting = std::ranges::find(Meanings, "greeting", &Meaning::name);
  const auto ends = [first = withoutSigh(parts[0].words, "呀 啊")](std::string_view word) {  // 师父我来啦, 店长你好
    return (word.starts_with("你") || word.starts_with("我")) && first.ends_with(word) &&
           characterCount(first) <= characterCount(word) + LongestTitle;
  };
  const bool greets =
      isOneOf(greeting->whole, parts[0].words) || std::ranges::any_of(split(greeting->whole, " "), ends);
  if (characterCount(said) < Long && greets) return greeting->name;
  return characterCount(said) >= LongEnough && !has(said, "你") ? "story" : "told";
}

bool isQuestion(std::string_view meaning) {
  const auto row = std::ranges::find(Meanings, meaning, &Meaning::name);
  return row != std::end(Meanings) && row->form != Tells;
}

std::string withoutCall(std::string said, const std::string& name) {
  if (name.empty()) return trimmed(said);
  const bool offers = said.starts_with("给大家");
  for (const std::string words : {"好", "是谁"}) said = replaced(said, name + words, name + "你" + words);
  for (const std::string_view sign : {"，", ",", "！", " ", ""}) {
    for (const std::string_view mark : {"@", ""})
      said = replaced(said, std::string(mark) + name + std::string(sign), "");
  }
  said = trimmed(said);
  return !offers && said.starts_with("给大家") ? "你" + said : said;
}

std::string_view moodOf(std::string_view written) {
  const auto tells = [written](std::string_view words) { return affirmsAny(written, words); };
  if (despairs(written)) return "despairs";
  if (tells("生日")) return "birthday";
  if (tells("祝大家 祝你们 祝所有人 圣诞快乐 节快乐 夜快乐 新年快乐")) return "wished";
  const bool isGlad = tells(Glad) || tells("太好了 开心 快乐 幸福 毕业 结婚 怀孕 终于 笑了 🎉 😄");
  if (tells(Sad) || tells("😭 😢 💔")) return isGlad ? "" : "sad";  // who laughs in the end needs no comfort
  if (tells("？ ? 有没有人 谁知道 有人知道 求推荐 请问 求助")) return "asked";
  return isGlad ? "glad" : tells("晚安 好梦 睡了") ? "night" : "";
}

bool mentions(std::string_view said, std::string_view words) {
  return std::ranges::any_of(split(words, " "), [said](const std::string& word) { return has(said, word); });
}

bool hurts(std::string_view said) {
  constexpr std::string_view Whole = "滚 滚吧 滚开 滚蛋 快滚 闭嘴 去死 去死吧 傻逼 傻叉 煞笔 王八蛋",
                             Parts =
                                 "你滚开 你滚吧 给我滚 快滚开 快滚吧 滚蛋 滚出去 你闭嘴 给我闭嘴 你们闭嘴 你去死 "
                                 "你们去死 都去死 怎么不去死 你傻逼 你是傻逼 你个傻逼 你们傻逼",
                             Suffered = "叫我 让我 对我 跟我 骂我 说我";  // from somebody else
  return std::ranges::any_of(partsOf(said), [](const Part& part) {
    return std::ranges::count(split(Whole, " "), part.words) > 0 ||
           (mentions(part.words, Parts) && !mentions(part.words, Suffered));
  });
}

std::string songIn(std::string_view said) {
  const std::string text(said);
  if (const std::size_t open = text.find("《"); open != text.npos) {
    const bool isUnwanted = text.substr(0, open).ends_with("别是");
    return isUnwanted ? "" : split(text.substr(open + std::string_view("《").size()), "》")[0];
  }
  std::string song;
  for (const std::string& verb : split(Wish, " ")) {
    if (const std::size_t at = text.find(verb); at != text.npos) song = text.substr(at + verb.size());
    if (!song.empty()) break;
  }
  for (const std::string_view sign : {"：", ":"}) song = replaced(song, sign, "");
  song = trimmed(song);
  for (const std::string_view end : {"，", ",", "。", "！", "!", "？", "?", "～", "~", "送给", "呗", "听听", "可以",
                                     "好吗", "好不", "行吗", "吧", "吗", "谢谢"})
    song = split(song, end)[0];
  const bool isAnySong = std::ranges::any_of(split("歌 曲 音乐 的 这首 那首 这个 那个", " "),
                                             [&](const std::string& word) { return song.ends_with(word); });
  return isAnySong || mentions(song, "歌给 歌听 歌了 最喜欢 你唱") ? "" : song;
}

bool asks(std::string_view said) { return std::ranges::any_of(partsOf(said), &Part::asks); }

std::string letterIn(std::string_view said) {
  constexpr int Shortest = 8;
  constexpr std::string_view Receivers =
                                 "妈 爸 妈妈 爸爸 老妈 老爸 奶奶 爷爷 外婆 外公 姥姥 姥爷 弟弟 妹妹 老婆 老公 孩子",
                             Openings = "亲爱的 致 写给";
  for (const std::string_view sign : {"：", ":"}) {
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
  if (opening.size() == said.size() || characterCount(said) < Shortest) return "";
  const bool isNickname = characterCount(opening) == 2 && !has("小心 小声", opening) &&
                          (opening.starts_with("小") || opening.starts_with("阿"));
  return isNickname || opens(opening) ? std::string(said) : "";
}

bool isTitle(std::string_view said) {
  constexpr int Longest = 6;
  constexpr std::string_view
      Begins =
          "我想想 我想一 我找 我看 我听 我在 我刚 我先 我也 我去 我觉 我还没 我忘 我今 让我想 等等 等我 等下 等一 刚才 "
          "刚到 刚下 刚吃 刚回 刚洗 刚在 这里 这个 这首 那首 你们 大家 主播 主持 忘记 还没 没想 没什么 不知道 不记得 "
          "好像是 好像叫 应该 昨天 昨晚 外面在 外面下 外面很 今天很 今天太 今天真 今天有 今天没 今晚很 今晚没",
      Anywhere = "好冷 好困 好饿 好热 好吵 好晚 好香 有点冷 有点困 有点饿 有点卡 歌名 名字 上班 下班 加班 吃饭 作业",
      Ends = "了 呢 吧 啊 呀 啦 嘛 哦 哈 哇 诶";
  const std::vector<Part> parts = partsOf(said);
  if (parts.size() != 1 || characterCount(parts[0].words) > Longest) return false;
  const std::string& words = parts[0].words;
  return !mentions(words, Anywhere) &&
         std::ranges::none_of(split(Begins, " "), [&](const std::string& each) { return words.starts_with(each); }) &&
         std::ranges::none_of(split(Ends, " "), [&](const std::string& each) { return words.ends_with(each); });
}

}  // namespace kx::service
