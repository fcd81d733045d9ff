// Rises of nobility and charm, effects that the server describes, and the activities' lines and gifts.
#include <gmock/gmock.h>

#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/defs/MessageID.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/messages/RecordedRoom.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/parts/notices/KXWolfRoomActivityPresenter.h"
#include "game_room/parts/notices/KXWolfRoomCompoentCharmUpgradePresenter.h"
#include "game_room/parts/notices/KXWolfRoomCpnGuidePage.h"
#include "game_room/parts/notices/KXWolfRoomNobleLevelUpEffect.h"
#include "game_room/parts/notices/KXWolfRoomVideoEffectPresenter.h"
#include "platform/services/HostWolfBridge.h"
#include "platform/services/TextStore.h"
#include "platform/views/HostSvgaPlayer.h"
#include "platform/views/SvgaMovies.h"

namespace kx::room {
namespace {

// Runs celebrations in a recorded room; like the banners' fixture it fails a test that leaves
// errors on the phone.
class Celebrations : public RecordedRoom {
 protected:
  Celebrations() { phone.turn(); }
  ~Celebrations() override { EXPECT_THAT(phone.errors, testing::ElementsAre()); }

  // Tells whether the event made the app ask for the film. The count is taken before the clock
  // moves, so the request must come at once; the 0.1 seconds then let it be answered. The count
  // covers the whole test, so each call needs a movie name that was not used before.
  bool rises(const std::string& movie) {
    room.events().post(ShowNobleLevelUp{.svga = movie, .mp4 = "http://c/" + movie + ".mp4"});
    const int before = phone.http.count(movie + ".mp4");
    phone.advance(0.1);
    return before > 0;
  }
  void charm(const std::string& id, int level, const std::string& name) {
    room.events().post(CharmUpgrade{.kanuid = id, .user = name, .level = level});
  }
};

// A noble who comes during another's celebration is refused, and 1.5 seconds later the stage is
// free again. When the film of "d" fails to load, the stage is still taken, so "e" is refused like
// "b" was.
TEST_F(Celebrations, oneNobleAtATimeAlsoWhenHisFilmIsLost) {
  const KXWolfRoomNobleLevelUpEffect nobles(room);
  EXPECT_TRUE(rises("a"));
  EXPECT_FALSE(rises("b")) << "the first is still celebrated";
  phone.advance(1.5);
  EXPECT_TRUE(rises("c"));
  phone.advance(1.5);
  phone.http.fail("d.mp4");
  EXPECT_TRUE(rises("d"));
  EXPECT_FALSE(rises("e"));
  phone.advance(1.5);
  EXPECT_TRUE(rises("f")) << "the animation has ended";
}

// An iPhone with version 2400 gets a toast that asks for an update. The four seconds let it fade,
// so a toast after the second event could only be a new one.
TEST_F(Celebrations, olderPhonesAreToldOnceToUpdate) {
  phone.host.system.os = Os::iOS;
  phone.host.system.appVersion = 2400;
  const KXWolfRoomNobleLevelUpEffect nobles(room);
  rises("a");
  EXPECT_TRUE(phone.shows("当前版本暂不支持,请升级"));
  phone.advance(4);
  rises("b");
  EXPECT_FALSE(phone.shows("当前版本暂不支持,请升级"));
}

// The second effect starts half a second after the first and does not wait for it, so the layer
// holds two views. At 1.1 seconds the first has ended, and a second later the other one too.
TEST_F(Celebrations, describedEffectsOverlap) {
  const KXWolfRoomVideoEffectPresenter effects(room);
  const HostView& layer = room.layers().getLayerView(LAYER::HIGH_LEVEL);
  room.events().post(RoomVideoEffect{parseJson(R"({"url": "http://a.mp4"})")});
  phone.advance(0.5);
  room.events().post(RoomVideoEffect{parseJson(R"({"url": "http://b.mp4"})")});
  phone.turn();
  EXPECT_EQ(layer.children().size(), 2u);
  phone.advance(0.6);
  EXPECT_EQ(layer.children().size(), 1u);
  phone.advance(1);
  EXPECT_TRUE(layer.children().empty());
  // Where the host cannot make an effect view, the event must leave nothing in the layer.
  phone.host.makeEffectView = nullptr;
  room.events().post(RoomVideoEffect{parseJson(R"({"url": "http://b.mp4"})")});
  EXPECT_TRUE(layer.children().empty());
}

// User 7 is the one who plays here. His level 6 comes while his card for level 4 still waits, so
// that card keeps its place and name and only takes the new level; the empty name does not
// overwrite the old one. Ada's first card is already on the screen, so her level 4 gets a card of
// its own at the end. Long names are cut to six characters.
TEST_F(Celebrations, charmCardsFollowEachOtherWithTheLastLevel) {
  const KXWolfRoomCompoentCharmUpgradePresenter cards(room);
  store.setRoomInfo(parseJson(R"({"user_info": {"kanuid": "7"}})"));
  charm("1", 3, "Ada");
  charm("7", 4, "a very long name");
  charm("2", 5, "Bo");
  charm("7", 6, "");
  EXPECT_EQ(store.self.getUserInfo()["charm_level"].num(), 6) << "at once";
  charm("1", 4, "Ada");
  std::string shown;
  // Looks two seconds after the start and then every five, once per card, until a look finds no
  // text.
  for (phone.advance(2); !phone.texts().empty(); phone.advance(5)) {
    for (const std::string& text : phone.texts()) shown += text + "\n";
  }
  EXPECT_EQ(shown,
            "恭喜[Ada]\n魅力等级提升至3级\n恭喜[a "
            "very]\n魅力等级提升至6级\n恭喜[Bo]\n魅力等级提升至5级\n恭喜[Ada]\n魅力等级提升至4级\n");
}

// ---- Activities

class Activities : public Celebrations {
 protected:
  static constexpr std::string_view Query = "v2/activity/marry/handQuery", Accept = "v2/activity/marry/inviteResponse";

  // The time of 1000 is what the invitations below are measured against. The answer with flag 1
  // lets an invitation pass, and hear notes each chat line for take().
  Activities() {
    phone.host.setUnixTime(1000);
    phone.http.on(Query, parseJson(R"({"ec": 0, "data": {"flag": 1}})"));
    hear<ChatSystemCustomizeActionMessage>([](const auto& line) { return line.text; });
  }
  HostView& layer() const { return room.layers().getLayerView(LAYER::FRONT_LEVEL); }
  // Sends the gifts as a push through the messenger, so the reading of the JSON is tested too, and
  // gives the panel 0.3 seconds to move.
  void sweet(std::string_view push) {
    im.dealPushEvent(int(idOf(MessageID::KX_WOLF_ROOM_SWEET_EVENTID)), parseJson(push));
    phone.advance(0.3);
  }
};

// The order of the cases matters: "seen" repeats the invitation of "open" and must not ask again,
// although each case has a page of its own. An invitation for the time 1000 is already over, and
// one from user 7 is the user's own. Of all five only "open" sends a query and writes a line.
TEST_F(Activities, anInvitationIsShownOnceWhileItIsOpen) {
  struct Case {
    const char *name, *invitation;
    int asked;
  };
  for (const auto& [name, invitation, asked] : {
           Case{"none", "{}", 0},
           {"over", R"({"time": 1000, "kanuid": 5, "id": 1})", 0},
           {"one's own", R"({"time": 2000, "kanuid": "7", "id": 1})", 0},
           {"open", R"({"time": 2000, "kanuid": 5, "id": 1, "name": "Ada", "activity_id": 3})", 1},
           {"seen", R"({"time": 2000, "kanuid": 5, "id": 1, "name": "Ada", "activity_id": 3})", 0},
       }) {
    const int before = phone.http.count(Query);
    // The presenter finds the invitation in the page's m_ext parameter, so every case needs a new
    // page and room.
    RoomContext page(phone.host.openPage({"", Value::map({{"m_ext", parseJson(invitation)}}), ""}), settings);
    page.layers().initContainer();
    page.running.im = &im;
    const KXWolfRoomActivityPresenter activities(page, layer());
    page.events().post(DealMarryActivity{});
    phone.advance(0.5);
    EXPECT_EQ(phone.http.count(Query) - before, asked) << name;
    page.running = {};
  }
  EXPECT_EQ(take(), RoomLog{"ChatSystemCustomizeActionMessage Ada 向你发出牵手邀请"});
}

// The listener fills looks with the buttons of a line: none for the second value 1, one with the
// word for agreeing for 2.
TEST_F(Activities, anAcceptedInvitationChangesItsLine) {
  const KXWolfRoomActivityPresenter activities(room, layer());
  hear<ChatSyncMessageDataMessage>(
      [](const auto& change) { return change.line["id"].text() + change.line["msg_action_text"].text(); });
  std::vector<Value> looks;
  room.events().post(GetActivityConfig{2, 1, looks});
  EXPECT_TRUE(looks.empty());
  room.events().post(GetActivityConfig{2, 2, looks});
  ASSERT_EQ(looks.size(), 1u);
  EXPECT_EQ(looks[0]["msg_action_text"], "同意");

  const auto agree = [this] {
    room.events().post(MarryActivityAgreeBtnClick{
        parseJson(R"({"id": "line", "text_extra": {"marryData": {"activity_id": 3, "rekanuid": 5}}})")});
    phone.advance(0.5);
  };
  // A refusal by the server must leave the line as it is, so nothing is logged. Only an ec of 0
  // turns the text of the line into the one for an accepted invitation.
  phone.http.on(Accept, parseJson(R"({"ec": 9, "em": "too late"})"));
  agree();
  EXPECT_EQ(take(), RoomLog{});
  phone.http.on(Accept, parseJson(R"({"ec": 0, "data": {}})"));
  agree();
  EXPECT_EQ(phone.http.last(Accept).params["rekanuid"].text(), "5");
  EXPECT_EQ(take(), RoomLog{"ChatSyncMessageDataMessage line已同意"});
}

// Takes one panel through its life; the rising timestamps matter, since a push that repeats the
// last one is ignored.
TEST_F(Activities, giftPanelComesAndGoes) {
  const KXWolfRoomActivityPresenter activities(room, layer());
  const auto isShown = [this] { return phone.findPicture("rose") != nullptr; };
  sweet(
      R"({"timestamp": 1, "type": 1, "index": 1, "remoteid": 5, "gifts": [{"bid": 8, "price": 52, "icon": "rose"}]})");
  EXPECT_TRUE(isShown());
  phone.advance(60);
  EXPECT_TRUE(isShown()) << "without a time it stays";
  // Goes from a wide screen to a narrow one; both times the panel must find its place again, 15
  // from the layer's right edge.
  for (const Size screen : {Size{800, 1000}, {375, 812}}) {
    phone.unfold(screen);
    phone.turn();
    EXPECT_EQ(phone.findPicture("heart")->parent()->frameInWindow().right(), layer().frameInWindow().right() - 15);
  }
  sweet(R"({"timestamp": 1, "type": 0})");
  EXPECT_TRUE(isShown()) << "it is no news";
  phone.tapPicture("close");
  phone.advance(0.5);
  EXPECT_FALSE(isShown());
  // After the user has closed the panel, a push with index 2 does not bring it back, while the
  // next one with index 1 does.
  sweet(R"({"timestamp": 2, "type": 1, "index": 2, "gifts": [{"bid": 8, "icon": "rose"}]})");
  EXPECT_FALSE(isShown()) << "it was closed";
  // The longest expire decides for the whole panel: the rose with 10 is still there after 29.3
  // seconds, and everything is gone at 30.8, past the 30 of the other gift.
  sweet(
      R"({"timestamp": 3, "type": 1, "index": 1, "gifts": [{"bid": 8, "icon": "rose", "expire": 10}, {"bid": 9, "expire": 30}]})");
  EXPECT_TRUE(isShown());
  phone.advance(29);
  EXPECT_TRUE(isShown());
  phone.advance(1.5);
  EXPECT_FALSE(isShown());
  sweet(R"({"timestamp": 4, "type": 1, "gifts": [{"bid": 8, "icon": "rose"}]})");
  // An empty list of gifts takes the panel away just as a push to hide it does.
  sweet(R"({"timestamp": 5, "type": 1, "gifts": []})");
  EXPECT_FALSE(isShown());
  sweet(R"({"timestamp": 6, "type": 1, "gifts": [{"bid": 8, "icon": "rose"}]})");
  // Posted directly, without the pause that sweet makes, so that the next push arrives while the
  // panel is still on its way out. The end of that movement must not remove the new gifts.
  room.events().post(SweetGiftPush{.timestamp = 7});
  sweet(R"({"timestamp": 8, "type": 1, "gifts": [{"bid": 8, "icon": "rose"}]})");
  phone.advance(0.5);
  EXPECT_TRUE(isShown()) << "the next gifts came while it left";
}

// With the setting at "2" a gift to user 7, who is the user himself, ends in a toast before
// anything is asked of the server. For user 5 the way is complete: base id 8 is exchanged for the
// product id 801, the question names the price of 52, and the gift is sent after the yes.
TEST_F(Activities, giftsGoToWhomTheyAreFor) {
  const KXWolfRoomActivityPresenter activities(room, layer());
  constexpr std::string_view Ask = "v2/wolf/gift/queryGiftId", Send = "v1/vgift/service/sendGift";
  phone.http.on(Ask, parseJson(R"({"ec": 0, "data": {"product_id": "801"}})"));
  room.bridge().setBusinessDataToNative("kxwolf_can_send_self", "2");
  sweet(R"({"timestamp": 1, "type": 1, "remoteid": 7, "gifts": [{"bid": 8, "price": 52, "icon": "rose"}]})");
  phone.tapPicture("rose");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("本模式下不支持自己给自己送礼"));
  EXPECT_EQ(phone.http.count(Ask), 0);
  sweet(R"({"timestamp": 2, "type": 1, "remoteid": 5, "gifts": [{"bid": 8, "price": 52, "icon": "rose"}]})");
  phone.advance(1);  // until he can have read that they are for somebody else
  phone.tapPicture("rose");
  phone.advance(0.5);
  EXPECT_EQ(phone.http.last(Ask).params["base_id"].text(), "8");
  EXPECT_TRUE(phone.shows("本次消费你需要支付52缇缇币,确认支付吗?"));
  phone.tap("确认，今日不再提示");
  phone.advance(0.5);
  EXPECT_EQ(phone.http.last(Send).params["gift_id"].text(), "801");
  EXPECT_EQ(phone.http.last(Send).params["remote_id"].text(), "5");
}

// The answer to the query takes two seconds, and meanwhile a card opens over the page. The
// question about the price must not appear on top of it, even four seconds later, but has to
// follow once the card is gone.
TEST_F(Activities, giftsAskNobodyWhoWrites) {
  const KXWolfRoomActivityPresenter activities(room, layer());
  constexpr std::string_view Ask = "v2/wolf/gift/queryGiftId";
  phone.http.on(Ask, parseJson(R"({"ec": 0, "data": {"product_id": "801"}})"));
  sweet(R"({"timestamp": 1, "type": 1, "remoteid": 5, "gifts": [{"bid": 8, "price": 52, "icon": "rose"}]})");
  phone.advance(0.5);
  phone.http.delay = 2;
  phone.tapPicture("rose");
  HostView& card = room.page().window().add<HostView>().size(10, 10).onLeave([] {});
  phone.advance(4);
  EXPECT_FALSE(phone.shows("本次消费你需要支付52缇缇币"));
  card.removeFromParent();
  phone.advance(1.5);
  EXPECT_TRUE(phone.shows("本次消费你需要支付52缇缇币"));
}

// The stored preference switches the question off. With nothing to ask, the gift is sent although
// a card is open: the query is answered after two seconds, and the send is counted at three.
TEST_F(Activities, giftsThatAskNothingWaitForNobody) {
  const KXWolfRoomActivityPresenter activities(room, layer());
  constexpr std::string_view Send = "v1/vgift/service/sendGift";
  phone.http.on("v2/wolf/gift/queryGiftId", parseJson(R"({"ec": 0, "data": {"product_id": "801"}})"));
  phone.host.preferences.set("KX_whereIsMyHusbandLastAlertTime001", "9999-99-99");
  sweet(R"({"timestamp": 1, "type": 1, "remoteid": 5, "gifts": [{"bid": 8, "price": 52, "icon": "rose"}]})");
  phone.advance(0.5);
  phone.http.delay = 2;
  phone.tapPicture("rose");
  room.page().window().add<HostView>().size(10, 10).onLeave([] {});
  phone.advance(3);
  EXPECT_EQ(phone.http.count(Send), 1);
}

// The first gift is confirmed with the button that also stops further questions for the day, so
// later taps pay without asking. Each round then taps twice and may add one payment.
TEST_F(Activities, aHastySecondTapOnAQuickGiftPaysOnce) {
  const KXWolfRoomActivityPresenter activities(room, layer());
  constexpr std::string_view Send = "v1/vgift/service/sendGift";
  phone.http.on("v2/wolf/gift/queryGiftId", parseJson(R"({"ec": 0, "data": {"product_id": "801"}})"));
  sweet(R"({"timestamp": 1, "type": 1, "remoteid": 5, "gifts": [{"bid": 8, "price": 52, "icon": "rose"}]})");
  phone.advance(0.5);
  phone.tapPicture("rose");
  phone.advance(0.5);
  phone.tap("确认，今日不再提示");
  phone.advance(1);
  ASSERT_EQ(phone.http.count(Send), 1);
  int paid = 1;
  // Covers a second tap right after the first, with a quick and with a slow server, and one that
  // falls a second into a query of two seconds. The five seconds after it are enough for query and
  // send, two seconds each.
  for (const auto& [delay, pause] : {std::pair{0.0, 0.09}, {2.0, 0.09}, {2.0, 1.0}}) {
    phone.http.delay = delay;
    phone.tapPicture("rose");
    phone.advance(pause);
    phone.tapPicture("rose");
    phone.advance(5);
    EXPECT_EQ(phone.http.count(Send), ++paid) << delay << ", " << pause;
  }
}

// The question comes after a request, and names the price of the gift that was tapped.
TEST_F(Activities, aGiftThatWasReplacedIsNotPaidFor) {
  const KXWolfRoomActivityPresenter activities(room, layer());
  constexpr std::string_view Send = "v1/vgift/service/sendGift";
  constexpr std::string_view Question = "本次消费你需要支付52缇缇币";
  phone.http.on("v2/wolf/gift/queryGiftId", parseJson(R"({"ec": 0, "data": {"product_id": "801"}})"));
  phone.http.delay = 2;
  double timestamp = 0;
  // Every offer needs a higher timestamp to count as news; apart from it only the receiver
  // changes.
  const auto offer = [&](std::string_view receiver) {
    room.events().post(SweetGiftPush{.timestamp = ++timestamp,
                                     .isShown = true,
                                     .gifts = parseJson(R"([{"bid": 8, "price": 52, "icon": "rose"}])"),
                                     .receiver = std::string(receiver)});
    phone.advance(1);
  };
  // The gift is replaced at two moments. After three seconds the query, which takes two, has been
  // answered and the question is open, so it must close; after one second the query is still under
  // way, and its answer must not raise a question any more. A new tap asks again, and as that is
  // cancelled, nothing is ever sent.
  for (const bool isAsked : {true, false}) {
    offer("5");
    phone.tapPicture("rose");
    phone.advance(isAsked ? 3 : 1);
    EXPECT_EQ(phone.shows(Question), isAsked);
    offer("6");
    phone.advance(3);
    EXPECT_FALSE(phone.shows(Question)) << isAsked;
    phone.tapPicture("rose");
    phone.advance(3);
    EXPECT_TRUE(phone.shows(Question)) << "a new wish";
    phone.tap("取消");
    phone.advance(1);
  }
  EXPECT_EQ(phone.http.count(Send), 0);
}

// Without pictures no view is made. A single picture has no button for the next one, and the back
// key closes it. With two, the first button leads on and the last one closes the guide and calls
// closed once.
TEST_F(Celebrations, guideLeadsFromPictureToPicture) {
  KXWolfRoomCpnGuidePage guide(room.page());
  int closed = 0;
  guide.showGuidePage({});
  EXPECT_FALSE(guide.getView());
  guide.showGuidePage({.pictures = {"only"}});
  phone.advance(0.1);
  EXPECT_FALSE(phone.shows("下一步"));
  phone.back();
  EXPECT_FALSE(guide.getView());
  guide.showGuidePage({.pictures = {"one", "two"}, .closed = [&] { ++closed; }});
  phone.advance(0.1);
  EXPECT_TRUE(phone.findPicture("one"));
  phone.tap("下一步");
  phone.advance(1);
  EXPECT_TRUE(phone.findPicture("two"));
  phone.tap("我知道了");
  EXPECT_EQ(closed, 1);
  EXPECT_FALSE(guide.getView());
}

}  // namespace
}  // namespace kx::room
