/*
 * Checks how sentences are sorted by what they want, what they remark and what mood they show, and
 * which song or letter is taken out of them. Many sentences stand beside a look-alike with another
 * meaning, so a phrase loosened for one of them may break its neighbour. Besides the sentences
 * written out here, one test walks the phrase tables themselves and so covers phrases that are
 * added later. The expected names are plain strings, so a meaning renamed in the tables must be
 * renamed here too. The checks don't stop at the first failure, and the loops print the sentence
 * that failed.
 */
#include "local_service/feed/Meanings.h"

#include <gtest/gtest.h>

#include <ranges>
#include <span>

#include "local_service/feed/meaningTable.h"
#include "platform/values/Text.h"

namespace kx::service {
namespace {

// The rows fix where one meaning ends and the next begins. 明天见 is "bye", but 明天见面吗 asks for a
// meeting and is "begged"; 你好 is "greeting", but 你好像在想心事 merely starts with the same characters
// and is "told". Of several parts one has to win: 谢谢大家，今天就到这里，晚安 is "goodNight" although it starts
// with thanks, and 谢谢你，可是我到底该怎么跟他说呢 is "asked".
TEST(Meanings, areThoseOfPlainWords) {
  const struct {
    // Who is meant decides too: 猫猫好可爱 多大了 asks for the cat's age and is "asked", while 你多大了 behind
    // the same words is "age". A negation takes a meaning away, so 这首歌真好听 is "praise" and 这首歌不好听
    // is "told". Quoted words don't count as his own: 他回了个“你是谁” is "told", not "who".
    std::string_view said, meaning;
  } cases[] = {
      {"谢谢", "thanks"},
      {"谢谢你呀！", "thanks"},
      {"谢谢大家的欢迎", "thanks"},
      {"你们好厉害", "praise"},
      {"还剩几个", "asked"},
      {"妈，谢谢你寄来的汤圆，我一个人全吃完了", "thanks"},
      {"谢谢你今晚陪我聊天，心情好多了", "thanks"},
      {"圣诞快乐呀，虽然还没到十二点", "wished"},
      {"你的声音真好听，读信那条我听了两遍", "praise"},
      {"对不起，刚刚在洗碗没看到消息", "sorry"},
      {"谢谢你，可是我到底该怎么跟他说呢", "asked"},
      {"哈哈哈哈我笑哭了", "laugh"},
      {"我把你那封信发给我妈，她都听哭了", "told"},
      {"刚刚哭了一场", "told"},
      {"晚安", "goodNight"},
      {"大家晚安～", "goodNight"},
      {"明天见", "bye"},
      {"好呀，明天见！", "bye"},
      {"明天见面吗", "begged"},
      {"发张照片看看", "begged"},
      {"你好呀 今天的日落照片真好看", "greeting"},
      {"你好", "greeting"},
      {"Hi!", "greeting"},
      {"大家晚上好，欢迎来到小板凳", "greeting"},
      {"你好，我来帮忙了", "greeting"},
      {"你好像在想心事", "told"},
      {"你是谁？", "who"},
      {"主持人叫什么名字", "who"},
      {"你在放什么歌？", "playing"},
      {"这首歌叫什么", "playing"},
      {"猫猫好可爱 多大了", "asked"},
      {"那家店好好吃 在哪里", "asked"},
      {"猫猫好可爱 你多大了", "age"},
      {"嗨 今年多大", "age"},
      {"声音好好听 多大了", "age"},
      {"新来的 哪里人呀", "city"},
      {"对了现在放的这首叫什么名字", "playing"},
      {"你是真人还是AI", "real"},
      {"可以点一首晴天吗", "wish"},
      {"《晴天》", "wish"},
      {"我想听晴天", "wish"},
      {"想听你再念一封", "reading"},
      {"想听你说话", "reading"},
      {"你能念一下我写的信吗", "mic"},
      {"怎么把信寄给你呢", "mic"},
      {"随便", "any"},
      {"随便放一首", "wish"},
      {"算了", "yes"},
      {"😊", "signs"},
      {"……", "signs"},
      {"❤️👍🏽", "signs"},
      {"привет", "told"},
      {"哈哈哈", "laugh"},
      {"嗯", "yes"},
      {"好冷", "told"},
      {"今天好累", "sad"},
      {"你喜欢海吗", "yours"},
      {"你平时喜欢做什么？", "likes"},
      {"挺好的，你呢？", "back"},
      {"吃过了，你呢", "back"},
      {"吃过了", "yes"},
      {"谢谢大家，今天就到这里，晚安", "goodNight"},
      {"今天是我生日", "birthday"},
      {"我今天过生日", "birthday"},
      {"祝你生日快乐", "congratulated"},
      {"云朵，恭喜收到城堡呀", "congratulated"},
      {"今晚想听什么歌？", "taste"},
      {"你们平时喜欢什么歌？", "taste"},
      {"这是什么歌", "playing"},
      {"你在唱什么歌？", "playing"},
      {"刚才唱什么歌", "playing"},
      {"你困不困？", "yours"},
      {"不不不", "told"},
      {"不是不是", "told"},
      {"动不动就哭", "told"},
      {"不客气", "yes"},
      {"平安夜你怎么过", "yours"},
      {"那我先去吃饭了", "bye"},
      {"平安夜快乐", "wished"},
      {"我今天很快乐", "glad"},
      {"现在几点了", "clock"},
      {"明天几点", "asked"},
      {"你是男生还是女生", "sex"},
      {"今天还是很冷", "told"},
      {"早餐吃甜的还是咸的", "asked"},
      {"你喜欢海还是山", "yours"},
      {"你住西安吗，我还没去过", "city"},
      {"是不是很没出息", "sad"},
      {"那我去洗澡啦，明天再聊", "bye"},
      {"我去给猫添点粮，等我一分钟", "bye"},
      {"你是不是刚下班", "yours"},
      {"我想唱一首歌", "performs"},
      {"[微笑]", "signs"},
      {"我第一次来", "greeting"},
      {"明天能放假吗", "asked"},
      {"能放归途有风吗", "wish"},
      {"你信星座不", "yours"},
      {"我妈给我寄了一箱橙子，我一个人吃完了", "story"},
      {"他回了个“你是谁”", "told"},
      {"给你看我家猫 [图片]", "told"},
      {"想点一首《好久不见》，送给我自己", "wish"},
      {"《男孩》行吗，梁博那个", "wish"},
      {"我想听听你的声音", "begged"},
      {"今天被老板夸了", "glad"},
      {"这节目几点结束呀，我想听完再睡", "asked"},
      {"？？？", "puzzled"},
      {"你们听到了吗", "noticed"},
      {"那再点一次《小半》", "wish"},
      {"想点《小半》", "wish"},
      {"又选到你了", "told"},
      {"一个人在家，就上来坐坐", "told"},
      {"隔壁的女孩后来听到了吗", "asked"},
      {"我考过了！", "glad"},
      {"刚才去洗澡了", "told"},
      {"我不知道怎么说", "told"},
      {"我来！圣诞节你们想要什么礼物", "asked"},
      {"今天没什么事", "told"},
      {"汤圆我自己煮了", "told"},
      {"不想听了", "told"},
      {"要不放一首晴天", "wish"},
      {"我要听晴天", "wish"},
      {"这首歌不好听", "told"},
      {"这首歌真好听", "praise"},
      {"天气真好", "told"},
      {"不难过了", "told"},
      {"没生气", "told"},
      {"睡觉了", "goodNight"},
      {"生日快乐！", "congratulated"},
      {"我在加油站", "told"},
      {"你觉得他会来吗", "asked"},
      {"你平时几点下班", "yours"},
      {"你是做什么的", "who"},
      {"看看电影什么的", "told"},
      {"你说他为什么都不回消息", "asked"},
      {"有啥好吃的推荐", "asked"},
      {"有比我大的吗", "asked"},
      {"喝了三杯还是困", "told"},
      {"几年前我也这样", "told"},
      {"没人懂我", "told"},
      {"我不想理他", "told"},
      {"等我发工资", "told"},
      {"等我一下", "bye"},
      {"主播好呀", "greeting"},
      {"好啊！", "yes"},
      {"然后呢", "then"},
      {"你想聊什么", "topic"},
      {"那我给她打个电话吧", "told"},
      {"怎么没人说话", "silent"},
      {"刚在地铁上看到一个大叔遛乌龟", "story"},
      {"我回什么好", "asked"},
      {"你觉得呢", "thinks"},
      {"我爸今天第一次跟我说对不起", "story"},
      {"我去洗碗了，一会儿回来", "bye"},
      {"有没有人想上麦讲讲？", "calls"},
      {"你来讲一个", "calls"},
      {"我讲的土豆笑话是不是很冷", "asked"},
      {"猜对没", "asked"},
      {"还没", "yes"},
      {"他说到家了，问我睡了没", "told"},
      {"刚才谢谢你来我的电台", "thanks"},
      {"他刚说先走了", "told"},
      {"哈哈哈然后呢？", "then"},
      {"那船上的人现在到家了吗", "asked"},
      {"有人想听我唱歌吗，跑调那种", "performs"},
      {"说来话长是多长，我有的是时间", "asked"},
      {"你们都是哪里人", "city"},
      {"你家猫几岁了", "yours"},
      {"我上海的，你们呢", "city"},
      {"今天好累，你呢", "back"},
      {"你是新来的吧", "yours"},
      {"你来了几次了", "yours"},
      {"煮破了好几个", "told"},
      {"唱吧唱吧", "wish"},
      {"欢迎来我的小屋", "greeting"},
      {"别太紧张，慢慢讲", "comforted"},
      {"爆灯是什么意思", "asked"},
      {"终于可以放假了", "glad"},
      {"你们谁来过海边？", "asked"},
      {"可以放小声一点吗", "asked"},
      {"想听听你的故事", "reading"},
      {"我想感谢我的妈妈", "told"},
      {"昨天晚上好冷", "told"},
      {"姐姐好漂亮", "praise"},
      {"我没被录取", "sad"},
      {"不是很开心", "told"},
      {"声音特别好听", "praise"},
      {"汤圆能放多久", "asked"},
      {"谁来过海边", "asked"},
      {"能帮我点首歌吗", "wish"},
      {"请你喝奶茶", "offers"},
      {"不想活了", "despairs"},
      {"那个热线电话是多少", "hotline"},
      {"接热线电话累吗", "asked"},
      {"我想死你们了", "told"},
      {"我爸手术很成功", "told"},
      {"给她点首歌吧", "wish"},
      {"我妈去上班了", "told"},
      {"我弟弟考上大学了", "told"},
      {"你去忙吧", "told"},
      {"我上次来的时候你也在", "told"},
      {"师父我来啦", "greeting"},
      {"你老家过年热闹吗", "yours"},
      {"能问你一个问题吗", "yes"},
      {"没人理解我", "sad"},
      {"有人在加班吗", "asked"},
      {"字写得真丑", "told"},
      {"给大家讲个笑话", "performs"},
      {"你给大家讲个笑话", "calls"},
      {"我昨天听你念信了", "told"},
      {"谢谢主播念我的信", "thanks"},
      {"谢谢你上次教我怎么跟朋友开口", "thanks"},
      {"这云像是被谁轻轻推了一下", "story"},
      {"换我早就崩溃了", "told"},
      {"啊啊啊啊", "told"},
      {"哪位是小姐姐", "asked"},
      {"你们觉得他说的是真的吗", "asked"},
      {"墨色的画在哪能看到", "asked"},
      {"从我家看得见海", "told"},
      {"你讲故事真好听", "praise"},
      {"去哪里都好，记得把自己也装进行李箱", "story"},
      {"谁先动心的呀", "asked"},
      {"紧张吗大家", "asked"},
      {"开心不开心", "told"},
      {"给大家放首后来", "performs"},
      {"你给大家唱首歌", "wish"},
      {"下面这首送给失眠的人", "told"},
      {"别给前任发晚安", "told"},
      {"他应该听不到吧", "told"},
      {"他有一天说 你怎么天天买多", "told"},
      {"姐姐你说 他会来吗", "asked"},
      {"我替你念一封吧", "performs"},
      {"哼一段，我来猜歌名", "wish"},
      {"讲讲以前的圣诞节", "told"},
      {"猫不理我，只理外卖小哥", "told"},
      {"什么歌都行", "any"},
      {"想听海的声音", "told"},
      {"想听人生海海", "wish"},
      {"我在客厅跟你们聊", "told"},
      {"我生日在夏天", "told"},
      {"外面雪好美", "told"},
      {"你那件衣服真好看", "told"},
      {"失眠的时候我就数外卖", "told"},
      {"从来没有人给我写过信", "told"},
      {"怎么说呢，有点想他", "told"},
      {"没帮上什么忙", "told"},
      {"我睡了一下午", "told"},
      {"在呢", "yes"},
      {"我想讲讲以前的事", "told"},
      {"老板人挺好", "told"},
      {"骗子声音还挺好听", "told"},
      {"去教堂看了一眼 唱得真好听", "story"},
      {"刚下班 你唱得真好听", "praise"},
      {"窗外有人放烟花 你听到了吗", "noticed"},
      {"他说明天下雪 真的吗", "asked"},
      {"我房间没声音", "told"},
      {"微信号早换了", "told"},
      {"谁还没个难过的时候", "told"},
      {"我也想听但是在图书馆", "told"},
      {"帮我谢谢她", "told"},
      {"减啥减", "told"},
      {"神父讲了什么我没听清", "told"},
      {"主持人你结婚没有啊", "yours"},
      {"拜拜了孩子们", "bye"},
      {"先睡啦大家晚安", "goodNight"},
      {"你是杭州的吗", "city"},
      {"我在听", "told"},
      {"唱首歌给你们听吧", "performs"},
      {"我投给了「归途有风」", "voted"},
      {"我还有一封，可以帮我念吗", "mic"},
      {"我会做饭，会唱歌", "told"},
      {"我当管理了？谢谢大家", "thanks"},
      {"你是不是主播啊", "yours"},
      {"我能唱一首吗", "performs"},
      {"我也来一首", "performs"},
      {"我可以来一首吗", "performs"},
      {"能唱晴天吗", "wish"},
      {"你平时也唱歌吗", "asked"},
      {"哭了 太好听了", "told"},
      {"我还想听故事", "reading"},
      {"小满会选老陈还是阿远", "asked"},
      {"我想想选谁", "told"},
      {"逗你的", "told"},
      {"你们都睡了吗，好安静", "silent"},
      {"有没有人想我", "asked"},
      {"猫粮买回来没有", "asked"},
  };
  // Nothing is given for `before`, so 挺好的，你呢？ has to stay the general "back" here; what an earlier
  // sentence changes is tested in goOnFromWhatWasSaidBefore.
  for (const auto& each : cases) EXPECT_EQ(meaningOf(each.said), each.meaning) << each.said;
}

// Every phrase of the tables must lead to the name of its own row. When a new phrase also catches
// the words of another row, this test fails and prints the words that were lost, even if no
// sentence above contains them.
TEST(Meanings, areHiddenByNoOther) {
  for (const meaning_table::Meaning& row : meaning_table::Meanings) {
    // Spaces separate the phrases of a row, so a phrase can't contain one itself.
    for (const std::string& phrase : split(row.phrases, " ")) {
      // An … in a phrase stands for other words and is filled with 灯, so that a phrase 甲…乙 would
      // be tried as 甲灯乙. Rows of the form Asks get a question mark, since their phrases are meant
      // for questions.
      const std::string said = replaced(phrase, "…", "灯") + (row.form == meaning_table::Asks ? "？" : "");
      EXPECT_EQ(meaningOf(said), row.name) << said;
    }
  }
  // Remarks and Days are walked as one sequence because the same two expectations hold for both;
  // the spans only refer to the tables.
  const std::span<const meaning_table::Meaning> remarks[] = {meaning_table::Remarks, meaning_table::Days};
  for (const meaning_table::Meaning& row : remarks | std::views::join) {
    for (const std::string& phrase : split(row.phrases, " ")) {
      // Rows about Anything are tried inside a longer sentence, with seven more characters behind
      // the phrase. The sentence must still be short enough to be "told" and not a "story", as the
      // next check demands.
      const std::string said =
          replaced(phrase, "…", "灯") + (row.about == meaning_table::Anything ? "灯灯灯灯灯灯灯" : "");
      // remarkIn refines only what is "told". A remark whose phrase already had a meaning of its
      // own would never be reached by a caller that asks meaningOf first, so both steps are
      // checked.
      EXPECT_EQ(meaningOf(said), "told") << said;
      EXPECT_EQ(remarkIn(said), row.name) << said;
    }
  }
}

// The same beautiful thing is a "sight" when it is simply there and "praise" when the one spoken
// to made it: 今晚的月亮真美 against 你拍的月亮真美.
TEST(Meanings, tellWhoseWorkIsBeautiful) {
  EXPECT_EQ(remarkIn("今晚的月亮真美"), "sight");
  for (const char* said : {"你拍的月亮真美", "刚看了你的电波 写得真好", "你写东西好温柔"})
    EXPECT_EQ(remarkIn(said), "praise") << said;
  EXPECT_EQ(remarkIn("你衣服真好看"), "praise");
  // A leading 你 alone doesn't make it praise: 你看 only points at the snow.
  EXPECT_EQ(remarkIn("你看外面的雪真美"), "sight");
  // The negated word gives neither "praise" nor "sight", so it falls back to "told".
  EXPECT_EQ(remarkIn("你的头像不好看"), "told");
  // 发 is also what one does with a post, but here it belongs to 发烧, a fever, and 发工资, being paid.
  // Neither may pass for the work of the one spoken to, even with 舒服 or 开心 further on.
  for (const char* said : {"你发烧了要多喝水 会舒服点", "你发工资了肯定很开心"})
    EXPECT_EQ(remarkIn(said), "told") << said;
  EXPECT_EQ(remarkIn("跟你聊天真开心"), "praise");
  // 开心 is said of the mother, not of the photos, so the sentence mentions the work without
  // praising it.
  EXPECT_EQ(remarkIn("我把你的照片给我妈看了 我妈很开心"), "yourWork");
}

// Something plainly good or bad wins over the general "day", and a request for later or for a
// favour is "proposes". The last rows have to stay "told": 给我留个位子呀 also asks for something, and
// 你今天看起来很精神 also has 今天, yet neither gets a remark.
TEST(Meanings, tellWhatADayWasLike) {
  const struct {
    std::string_view said, remark;
  } cases[] = {
      {"昨晚梦见我外婆了 醒来哭了一会", "sad"},
      {"刚跟室友吵了一架 不想回去", "sad"},
      {"我妈给我寄了一箱橘子", "glad"},
      {"老师今天夸我了", "glad"},
      {"地铁上有个小孩一直冲我笑", "day"},
      {"你有空的时候把那件事讲给我听吧", "proposes"},
      {"那下次慢慢讲给我听", "proposes"},
      {"那帮我摸摸可乐的头", "proposes"},
      {"下次山顶的日落也拍给我看看吧", "proposes"},
      {"小时候最盼下雪 现在最怕下雪", "day"},
      {"给我留个位子呀 一会儿就到", "told"},
      {"你今天看起来很精神", "told"},
      {"他说他还没准备好", "told"},
  };
  for (const auto& each : cases) EXPECT_EQ(remarkIn(each.said), each.remark) << each.said;
  // A meaning other than "told" is handed back as it came, so a caller can pass the result of
  // meaningOf on without looking at it first.
  EXPECT_EQ(remarkIn("谢谢你今天陪我", "thanks"), "thanks");
}

// The sentence has 400 times 姐 before 猪好听. If a matcher takes off 姐 or 姐姐 and tries each way to go
// on, the number of ways grows like the Fibonacci numbers, and with 400 characters it would never
// finish. There is no time limit here; such a matcher shows itself by hanging. The ending isn't
// praise, so the long sentence ends up as "story".
TEST(Meanings, areFoundAtOnceInWordsThatCanBeCutInManyWays) {
  std::string said = "猪好听";
  for (int i = 0; i < 200; ++i) said = "姐姐" + said;
  EXPECT_EQ(meaningOf(said), "story");
}

// The earlier sentence only decides what a bare 你呢 asks for: 我25 makes it "age", 我在上海 makes it
// "city", and anything without such a topic leaves "back".
TEST(Meanings, goOnFromWhatWasSaidBefore) {
  EXPECT_EQ(meaningOf("你呢", "我25"), "age");
  EXPECT_EQ(meaningOf("你呢", "我在上海"), "city");
  EXPECT_EQ(meaningOf("你呢", "今天好累"), "back");
  // A city in the earlier sentence isn't enough, as 南京下雨了 is about the weather. In the next line
  // the 3 is an hour and must not be taken for an age.
  EXPECT_EQ(meaningOf("你那边呢", "南京下雨了"), "back");
  EXPECT_EQ(meaningOf("我3点睡的，你呢"), "back");
  // Words that have a meaning of their own keep it, whatever was said before.
  EXPECT_EQ(meaningOf("哈哈", "我在上海"), "laugh");
  EXPECT_EQ(meaningOf("怎么样", "终于唱完了"), "judged");
}

// The gravest mood has to win: 生日快乐，我不想活了 is "despairs", not a birthday. Parts of words must not
// count either. 没过 is sad in 面试没过 but not in 没过多久, and 不在了 said of a glove is no loss of a person,
// so both of those posts have an empty mood.
TEST(Meanings, ofPostsAreMoods) {
  const struct {
    std::string_view written, mood;
  } cases[] = {
      {"今天升职了，好开心", "glad"},
      {"有人知道哪家面馆好吃吗？", "asked"},
      {"我的猫走丢了，找了一晚上", "sad"},
      {"今天不开心", "sad"},
      {"生日快乐，我不想活了", "despairs"},
      {"晚安，小云穹", "night"},
      {"今晚的风很轻", ""},
      {"祝大家平安夜快乐", "wished"},
      {"今天没人记得我生日", "birthday"},
      {"今天面试又没过，感觉自己好没用", "sad"},
      {"面试没过", "sad"},
      {"奶奶走了，她种的栀子花还开着", "sad"},
      {"捡到一只手套，挂在树枝上了。刚才经过，它已经不在了", ""},
      {"麻烦阿姨多给一勺辣椒，没过多久我就后悔了，我们都笑了", ""},
  };
  for (const auto& each : cases) EXPECT_EQ(moodOf(each.written), each.mood) << each.written;
}

// The short insults are matched with regard to what surrounds them, since their characters also
// occur in harmless words.
TEST(Meanings, areKnownWhenTheyHurt) {
  for (const std::string_view said : {"滚！", "你给我滚", "闭嘴", "你怎么不去死"}) EXPECT_TRUE(hurts(said)) << said;
  // 滚 is part of 滚烫, 摇滚 and 滚开 for boiling water, and 去死 appears in 再过去死胡同 only across two words.
  // 我闭嘴 is said of himself, and 老板叫我滚出去 reports what another one said.
  for (const std::string_view said :
       {"想吃一锅滚烫的火锅", "听了一晚上摇滚", "水滚开了", "我闭嘴", "再过去死胡同", "老板叫我滚出去"})
    EXPECT_FALSE(hurts(said)) << said;
}

// A title ends where the sentence goes on: 点歌：晴天，送给妈妈 and 来一首晴天送给妈妈 both give 晴天. Words for just
// some song give nothing, as in 来首慢歌给我听, yet a title may contain such words itself: 点一首歌给妈妈 is
// empty, while 点一首歌唱祖国 gives 歌唱祖国. A title in 《》 doesn't count when he rules it out, as 别是《稻香》
// does.
TEST(Meanings, nameASong) {
  const struct {
    std::string_view said, song;
  } cases[] = {
      {"《晴天》", "晴天"},
      {"我想听《归途有风》，谢谢", "归途有风"},
      {"可以点一首晴天吗", "晴天"},
      {"能放归途有风吗", "归途有风"},
      {"能放一下归途有风吗", "归途有风"},
      {"能放这首吗", ""},
      {"点歌：晴天，送给妈妈", "晴天"},
      {"来一首晴天送给妈妈", "晴天"},
      {"想听晴天！", "晴天"},
      {"我要听晴天", "晴天"},
      {"点一首歌", ""},
      {"点歌", ""},
      {"可以点一首慢一点的歌吗", ""},
      {"放一首歌给我听", ""},
      {"点一首歌给妈妈", ""},
      {"想听歌了", ""},
      {"来首歌听听", ""},
      {"唱一句呗", ""},
      {"推荐首跑步的歌呗", ""},
      {"随便放一首", ""},
      {"来首慢歌给我听", ""},
      {"点歌点歌!周杰伦随便哪首都行,别是《稻香》", ""},
      {"点一首歌唱祖国", "歌唱祖国"},
      {"想听听 Over the Rainbow", "Over the Rainbow"},
      {"再放一遍晴天吧", "晴天"},
      {"点一首你的背包", "你的背包"},
      {"点一首给我一首歌的时间", "给我一首歌的时间"},
      {"可以点一首歌吗？想听归途有风", "归途有风"},
      {"还能点歌吗？想听小巷灯火", "小巷灯火"},
  };
  for (const auto& each : cases) EXPECT_EQ(songIn(each.said), each.song) << each.said;
}

// Titles and remarks may start alike, so the whole sentence has to be judged: 今天 and 外面的世界 are
// titles, 今天好冷 and 外面下雪了 are not.
TEST(Meanings, tellASongFromARemark) {
  for (const std::string_view song : {"七里香", "后来的我们", "小星星！", "有点甜", "外面的世界", "今天", "Hello"})
    EXPECT_TRUE(isTitle(song)) << song;
  for (const std::string_view remark :
       {"我想想", "今天好冷", "外面下雪了", "刚下班", "还没想好", "好困啊", "忘记歌名了", "等等，我找找", "猫在叫呢"})
    EXPECT_FALSE(isTitle(remark)) << remark;
}

// Addressing somebody isn't enough for a letter: 妈，在吗 has no content yet, and 哥，放首歌给我听听吧 is a wish
// to the host. Where he first asks to have it read, only what stands behind the colon is returned,
// so 帮我念一下我的信 is not read out with it.
TEST(Meanings, tellALetterFromWhatIsSaidToTheHost) {
  const struct {
    std::string_view said, letter;
  } cases[] = {
      {"妈，我很好，别担心", "妈，我很好，别担心"},
      {"亲爱的外婆，汤圆我学会了", "亲爱的外婆，汤圆我学会了"},
      {"帮我念一下我的信：阿树，灯还亮着", "阿树，灯还亮着"},
      {"致三年前的我 你做得很好", "致三年前的我 你做得很好"},
      {"妈，在吗", ""},
      {"哥，放首歌给我听听吧", ""},
      {"能念一封我写的吗", ""},
      {"今天很冷，大家早点睡", ""},
  };
  for (const auto& each : cases) EXPECT_EQ(letterIn(each.said), each.letter) << each.said;
}

}  // namespace
}  // namespace kx::service
