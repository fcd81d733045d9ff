/*
 * Steps are drawn by chance or read from a sentence, and play() carries them out one by one on an
 * Evening. The Evening remembers the first place that was opened; its compare() mends the line,
 * brings that page up to date and sets a fresh phone beside it. The result is a text that says
 * what differs, and an empty one means that all is well. Deeds is the table of possible steps, and
 * its order matters, because play() recognises pages by their position at its end.
 */
#include <gtest/gtest.h>

#include "app/TwoPhones.h"
#include "platform/simulated/Stories.h"
#include "platform/values/Json.h"

// Random evenings on the pages of feed and hall, on a line on which answers come late or never. At the end a second
// phone of the same person opens the same page, and both must show the same.
namespace kx {
namespace {

// Each entry pairs a piece of text with the reason why it may differ between the two phones. Those
// with " at " name a position, so they have to follow when the layout moves.
constexpr Exception Exceptions[] = {
    {"刚刚", "how long ago something was"},
    {"\"\"", "how long ago something was, in seconds"},
    {"分钟前", "how long ago something was"},
    {"人正在听", "listeners come and go"},
    {",259.75", "the latest guest of the radio"},
    {",261.75", "the latest guest of the radio"},
    {",264.05", "the latest guest of the radio"},
    {" at 35,760.5", "what to write below a post, each time another hint"},
    {"\" at 313,762.3", "who doesn't know whether his comment has come finds its words in the field"},
    {",291.2", "each look at a profile is counted there"},
};

struct Place {
  const char *script, *params = "{}";
};

// These need a fixed address: Evening remembers its first place by pointer, and open<> takes a
// place as a template argument, which only an object of static storage can be.
constexpr Place Feed{"NimbusFeedMsgPage.vela"}, Post{"FeedDetailView.vela", R"({"feedid": "1001"})"},
    Worry{"NimbusHelpDetailPage.vela", R"({"feedid": "1004"})"},
    Profile{"NimbusProfilePage.vela", R"({"userId": "20001"})"},
    OwnProfile{"NimbusProfilePage.vela", R"({"userId": "10001", "showInteract": 1})"}, Hall{"DavoRureHall.vela"},
    Newcomer{"DavoRureHall.vela", R"({"source": "newplayer"})"},
    Person{"DavoRureHall.vela", R"({"entry": "person_center"})"},
    Friends{"DavoRureHall.vela", R"({"entry": "friendship_page"})"},
    Applications{"DavoRureHall.vela", R"({"entry": "friendship_apply_list"})"},
    Mall{"DavoRureHall.vela", R"({"entry": "scoreMallPage"})"}, Wave{"NimbusPublishWave.vela"};

constexpr Exception Safe[] = {
    {"v4/nimbus/comment/like", "no request says whether he likes a comment: he is told, and taps again"},
};

class Evening {
 public:
  Evening() { his.keepSafe(Safe); }
  // The first place stays for the whole evening, since compare() opens it on the second phone. It
  // is recognised by its address and not opened once more above itself.
  void open(const Place& place) {
    if (&place == m_first) return;  // he has it below
    if (!m_first) m_first = &place;
    show(his, place);
  }
  bool hasBegun() const { return m_first; }
  // A post can be open on two pages, and the list of its comments is each page's own. In the feed the server chooses
  // anew which of them whoever comes sees.
  bool mayComment() const { return m_first != &Feed && his.isOpen() && his.host.host.navigator.pages().size() == 1; }
  // Does nothing when no field has the input, for instance because the tap before it found nothing
  // to comment on.
  void write(std::string_view words) {
    if (his.isOpen() && his.host.window().typing()) his.host.type(words), his.host.advance(0.6);
  }
  // Goes back only while something covers the window or another page lies above the first, so that
  // the page to be compared isn't left.
  void goBack() {
    if (his.isOpen() && (his.host.window().isCovered() || his.host.host.navigator.pages().size() > 1)) his.host.back();
  }

  // Gives the difference between the phones, or an empty text if no page was ever opened or his is
  // closed by now. The line is healed before the 25 seconds, so that whatever is still under way
  // can arrive. Then he closes what lies above the first page and loads it again, because the
  // second phone sees only what the service knows.
  std::string compare() {
    his.line.heal();
    his.host.advance(25);
    if (!m_first || !his.isOpen()) return "";
    his.closePagesAbove();
    his.closeCards();
    his.loadAgain();
    TwoPhones phones(his);
    show(phones.next, *m_first);
    phones.wait(4);
    phones.closeCards();
    if (!his.isOpen() || !phones.next.isOpen()) return "one of them is elsewhere";
    constexpr double NextWave = 20;  // drifts in while somebody looks at the feed
    // He may have gone to the newest before, so he returns to the popular. The wait belongs to the
    // if as well: both phones stay until the next wave has drifted in, or only one of them might
    // show it.
    if (m_first == &Feed) his.walk({"热门"}), phones.wait(NextWave);
    phones.lookAround();
    // Asked again, because waiting and looking around take time in which a page can close.
    if (!his.isOpen() || !phones.next.isOpen()) return "one of them is elsewhere";
    return phones.difference(Exceptions);
  }
  Phone his;

 private:
  static void show(Phone& phone, const Place& place) {
    phone.host.open(place.script, parseJson(place.params).copy());
    phone.host.advance(2);
  }
  // Null until a place is opened, and never changed after that.
  const Place* m_first = nullptr;
};

// A step that can be drawn or named in a sentence. run is a plain function pointer, so its lambdas
// can't capture; all they need comes from the evening and the draw. draws stays 0 for deeds that
// ignore the draw.
struct Deed {
  std::string_view name;
  void (*run)(Evening& evening, int draw);
  int draws = 0;
};

// Makes a separate function for each place, as the pointer in Deed has no room to carry one along.
template <const Place& place>
void open(Evening& evening, int) {
  evening.open(place);
}

constexpr Deed Deeds[] = {
    {"he likes a post", [](Evening& evening, int) { evening.his.tap("@nimbus_like"); }},
    {"he gives a meteor", [](Evening& evening, int) { evening.his.tap("@nimbus_meteor"); }},
    {"he follows somebody", [](Evening& evening, int) { evening.his.tap("关注"); }},
    {"he pulls the page down", [](Evening& evening, int) { evening.his.pull(); }},
    {"he goes back", [](Evening& evening, int) { evening.goBack(); }},
    {"he comments",
     [](Evening& evening, int) {
       if (!evening.mayComment()) return;
       evening.his.walk({"@nimbus_comment"});
       evening.write("晚霞真好看");
       evening.his.walk({"发送"});
     }},
    {"he thanks somebody", [](Evening& evening, int) { evening.his.tap("感谢"); }},
    {"he deletes something",
     [](Evening& evening, int) {
       evening.his.walk({"@more_gray", "删除", "确定"});
     }},
    {"he looks at the newest", [](Evening& evening, int) { evening.his.tap("最新"); }},
    {"he looks at the popular", [](Evening& evening, int) { evening.his.tap("热门"); }},
    {"he takes a reward", [](Evening& evening, int) { evening.his.walk({"领取"}); }},
    {"he turns the machine of presents",
     [](Evening& evening, int) {
       evening.his.walk({"@hall_capsules", "免费扭一扭"});
       evening.his.host.advance(10);
       evening.his.walk({"收入囊中", "确定"});
     }},
    {"he makes a room",
     [](Evening& evening, int) {
       evening.his.walk({"创建房间", "创建"});
     }},
    {"he accepts a friend", [](Evening& evening, int) { evening.his.tap("@check"); }},
    {"he changes a switch", [](Evening& evening, int) { evening.his.tap("@switch_"); }},
    {"he writes a wave",
     [](Evening& evening, int) {
       // This deed isn't among the pages at the end of the table, so play() skips it until another
       // page is open. Wave therefore never becomes the page that is compared.
       evening.open(Wave);
       evening.write("今晚的月亮很圆");
       evening.his.walk({"发送"});
     }},
    // ---- The line
    {"an answer will be lost", [](Evening& evening, int draw) { evening.his.line.lostAnswer = 1 + draw; }, 20},
    {"answers take some seconds from now on", [](Evening& evening, int draw) { evening.his.host.http.delay = draw; },
     5},
    // ---- The pages. The first that he opens is compared
    {"he opens the feed", open<Feed>},
    {"he opens a post", open<Post>},
    {"he opens a worry", open<Worry>},
    {"he opens a profile", open<Profile>},
    {"he opens his own profile", open<OwnProfile>},
    {"he opens the hall", open<Hall>},
    {"he opens the hall as a newcomer", open<Newcomer>},
    {"he opens his page in the hall", open<Person>},
    {"he opens his friends", open<Friends>},
    {"he opens the applications of friends", open<Applications>},
    {"he opens the mall", open<Mall>},
};
// Pages counts the entries from the feed to the mall, which must stay together at the end. If a
// twelfth were added without raising it, the feed would no longer pass for a page and couldn't
// begin an evening.
constexpr std::size_t Pages = 11, Frequent = 7;
constexpr Stories<Deed> Evenings{Deeds, Frequent, Fates};

Stories<Deed>::Ending play(const Stories<Deed>::Steps& steps) {
  Evening evening;
  for (const auto& step : steps) {
    const bool isPage = step.deed >= std::end(Deeds) - Pages;
    // Before the first page only pages and "an answer will be lost" are carried out, so that even
    // the answers to the first page can be lost. "answers take some seconds from now on" begins
    // differently and is skipped here.
    if (!evening.hasBegun() && !isPage && !step.deed->name.starts_with("an answer")) continue;
    take(evening.his, step, [&] { step.deed->run(evening, step.draw); });
  }
  return {withLost(evening.compare(), evening.his), steps.size()};
}

// What was different once.
TEST(PageEvenings, thatOnceDidntDoNow) {
  // The sentences use the names in Deeds, so whoever renames a deed has to change them here too.
  for (const char* way : {
           "he opens a post; he likes a post, the answers are lost",
           "he opens the feed; he likes a post, the answers are lost",
           "he opens a post; he comments, the answers are lost",
           "he opens a profile; he gives a meteor, the answers are lost",
           "he opens his friends, in a tunnel; he writes a wave",
       }) {
    EXPECT_EQ(play(Evenings.read(way)).wrong, "") << way;
  }
}

TEST(PageEvenings, lookTheSameToWhoeverComesNow) {
  const auto begin = [](std::mt19937& chance) {
    auto steps = Evenings.draw(chance, [](const Deed&) { return true; });
    // The page becomes the second step, which leaves one before it for the answer that will be
    // lost. The remainder runs from 0 to 10: 0 picks the mall, the last entry, and 10 the feed,
    // the first of the eleven pages. At least one step must have been drawn, or begin() + 1 would
    // lie beyond the end.
    steps.insert(steps.begin() + 1, {std::end(Deeds) - 1 - chance() % Pages});
    return steps;
  };
  Evenings.search(1, begin, play);
}

}  // namespace
}  // namespace kx
