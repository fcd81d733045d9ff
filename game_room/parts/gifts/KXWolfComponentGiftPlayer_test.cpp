/*
 * Posts gifts as JSON messages into a room on a simulated phone and checks what reaches the host's
 * player, the chat, the seats, the running game and the film flag. Ends of animations come only
 * when a test advances the clock, so what is expected at once and what is expected at the end are
 * checked apart. The later tests also call forEachReceiver and giftToPlay directly, to see how a
 * message is split and whose heads it shows.
 */
#include "game_room/parts/gifts/KXWolfComponentGiftPlayer.h"

#include <gmock/gmock.h>

#include "game_room/core/events/ChatEvents.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/parts/gifts/GiftFixture.h"
#include "game_room/parts/gifts/giftToPlay.h"
#include "platform/services/HostGiftPlayer.h"

namespace kx::room {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Records what the component posts. chat and flying grow through a whole test, while toSeats and
// filmPlays keep only the latest event.
class GiftShow : public GiftFixture {
 protected:
  GiftShow() {
    EventBus& events = room.events();
    events.on<ChatGiftMessage>(room.life(),
                               [this](const auto& line) { chat.push_back(line.giftName + " " + line.count); });
    events.on<AddFaceGiftEffectQueue>(room.life(), [this](const auto& gift) { flying.push_back(gift.receiver); });
    events.on<AddMicGiftEffectQueue>(room.life(), [this](const auto& gift) { toSeats = gift; });
    events.on<GiftFilmPlays>(room.life(), [this](const auto& film) { filmPlays = film.plays; });
  }
  void give(std::string_view message) {
    room.events().post(ShowGiftEffect{parseJson(message)});
    phone.turn();
  }

  KXWolfComponentGiftPlayer player{room, layer(LAYER::GIFT_EFFECT)};
  std::vector<std::string> chat, flying;
  AddMicGiftEffectQueue toSeats;
  bool filmPlays = false;
};

constexpr std::string_view Single = R"({"sender": {"kanuid": "7", "name": "S", "avatar": "a7"},
  "receiver": {"kanuid": "3", "name": "一二三四五六"}, "is_show_text": 1,
  "vgift_info": {"name": "玫瑰", "price": 13, "repeatTimes": 3, "repeatId": "r"},
  "gift_info": {"productid": "p", "level": "4", "image": "rose", "extra": {"type": 1}}})";

constexpr std::string_view Film = R"({"multi_type": 1, "sender": {"kanuid": "7"}, "receiver": {"kanuid": "3"},
  "vgift_info": {"price": 20, "repeatTimes": 2, "repeatId": "r", "img": "i", "repeatIds": [{"kanuid": "3", "num": 2}, {"kanuid": "4"}]},
  "gift_info": {"productid": "film", "level": 5}})";

TEST_F(GiftShow, tellsEverybodyOfAGift) {
  give(Single);
  const Value played = phone.lastCall("gifts.play");
  // The receiver's name of six characters is cut to four in the text.
  EXPECT_EQ(played["desc"], "送一二三四玫瑰");
  EXPECT_EQ(played["level"], 4);
  EXPECT_THAT(chat, ElementsAre("玫瑰 1"));
  EXPECT_THAT(flying, ElementsAre("3"));
  // The game hears of sender 7 and receiver 3 at once; the coins for seat 3 come only after the
  // clock has passed the end of the animation.
  EXPECT_THAT(take(), ElementsAre("gift 7 3"));
  phone.advance(1.1);
  EXPECT_THAT(take(), ElementsAre("coins 3 2")) << "13 coins, three times";

  // simpleScreen 0 switches the effects off. The count of plays stays at 1 and no coins come, but
  // the game is still told.
  store.setRoomInfo(Value::map({{"simpleScreen", 0}}));
  give(R"({"sender": {"kanuid": "7"}, "receiver": {"kanuid": "7"}, "gift_info": {"extra": {"type": 1}}})");
  phone.advance(1.1);
  EXPECT_EQ(phone.count("gifts.play"), 1) << "effects are off";
  EXPECT_THAT(take(), ElementsAre("gift 7 7"));
  EXPECT_EQ(flying.size(), 1u) << "nothing flies to oneself";
}

TEST_F(GiftShow, givesToSeveralAtOnce) {
  give(Film);
  EXPECT_EQ(phone.count("gifts.playMulti"), 1);
  EXPECT_THAT(take(), ElementsAre("gift 7 3", "gift 7 4"));
  EXPECT_EQ(toSeats.run + toSeats.icon, "ri");
  ASSERT_EQ(toSeats.receivers.size(), 2u);
  EXPECT_EQ(toSeats.receivers[0].kanuid + " x" + std::to_string(toSeats.receivers[0].count), "3 x2");
  EXPECT_TRUE(filmPlays);
  phone.advance(1.1);
  EXPECT_FALSE(filmPlays);
  // At a price of 20, two gifts give seat 3 level 2, while seat 4, whose entry has no num, gets
  // level 1.
  EXPECT_THAT(take(), ElementsAre("coins 3 2", "coins 4 1"));

  give(R"({"multi_type": 1, "vgift_info": {"repeatIds": []}})");
  EXPECT_EQ(phone.count("gifts.playMulti"), 1);
  EXPECT_THAT(take(), IsEmpty());

  give(Film);
  room.events().post(CloseEffect{});
  EXPECT_FALSE(filmPlays) << "nobody waits for a film that was taken away";
  phone.advance(2);
  EXPECT_THAT(take(), ElementsAre("gift 7 3", "gift 7 4")) << "and it has no end";
  // The close took the player away as well, so this film also shows that a new one is made when
  // needed.
  give(Film);
  EXPECT_TRUE(filmPlays);
}

TEST_F(GiftShow, showsOneAfterTheOtherWhereSeveralAreTooMany) {
  // With this system and app version the film goes out as two single tasks instead of one
  // playMulti.
  phone.host.system.os = Os::iOS;
  phone.host.system.appVersion = 2663;
  give(Film);
  EXPECT_EQ(phone.count("gifts.playMulti"), 0);
  EXPECT_EQ(phone.count("gifts.play"), 2);
  // The tasks count up to the total of the message, so the second of two carries 2.
  EXPECT_EQ(phone.lastCall("gifts.play")["repeatTimes"], 2);

  Record message =
      parseJson(R"({"sender": {"kanuid": "7"}, "receiver": {"kanuid": "3"}, "receiversInfo": {"4": {"kanuid": "4"}},
    "vgift_info": {"repeatTimes": 10, "repeatIds": [{"kanuid": "4"}, {"kanuid": "4"}, {"kanuid": "4"}]}, "gift_info": {}})");
  struct Case {
    int head;
    const char *sender, *receiver;
  };
  // A headLevel of 2 puts the receiver of the entry, 4, in both places, and 3 pairs him with
  // sender 7. With 0 and 1 the message's own pair, 7 and 3, stays.
  for (const auto& [head, sender, receiver] : {Case{0, "7", "3"}, {1, "7", "3"}, {2, "4", "4"}, {3, "7", "4"}}) {
    message.part("gift_info").set("headLevel", head);
    std::string counts;
    for (const Value& each : forEachReceiver(message)) {
      counts += each["vgift_info"]["repeatTimes"].text() + " ";
      EXPECT_EQ(each["sender"]["kanuid"], sender) << head;
      EXPECT_EQ(each["receiver"]["kanuid"], receiver) << head;
    }
    // Three entries that end at a total of 10 are numbered 8, 9 and 10.
    EXPECT_EQ(counts, "8 9 10 ");
  }
  // A total of 2 with three entries would begin at 0, but the first count is held at 1.
  message.part("vgift_info").set("repeatTimes", 2);
  EXPECT_EQ(forEachReceiver(message).front()["vgift_info"]["repeatTimes"], 1);
}

TEST_F(GiftShow, choosesHeadsAndEffectsByTheGift) {
  // Packs the result into one string: the sender's and the receiver's id, a dash for a head that
  // is left out, then the level and the effect as JSON.
  const auto play = [this](const char* gift) {
    Record message = parseJson(
        R"({"sender": {"kanuid": "7"}, "receiver": {"kanuid": "3"}, "vgift_info": {"ai_gift_effect": {"svga": "hers"}}})");
    const Value shown = giftToPlay(room, message.set("gift_info", parseJson(gift)));
    return shown["sender"]["kanuid"].text("-") + shown["receiver"]["kanuid"].text("-") + " " + shown["level"].text() +
           toJson(shown["gift_effect"]);
  };
  EXPECT_EQ(play(R"({"level": 1})"), "73 1{}");
  EXPECT_EQ(play(R"({"headLevel": 1})"), "77 0{}");
  EXPECT_EQ(play(R"({"headLevel": 2})"), "33 0{}");
  EXPECT_EQ(play(R"({"headLevel": 3})"), "73 0{}");
  EXPECT_EQ(play(R"({"headLevel": 9})"), "-- 0{}");
  // A gift of level 4 whose message brings an ai_gift_effect is raised to 6 and carries that
  // effect. With app version 10821 it stays at 4 and the effect is left out.
  EXPECT_EQ(play(R"({"level": 4})"), R"(73 6{"svga":"hers"})");
  phone.host.system.appVersion = 10821;
  EXPECT_EQ(play(R"({"level": 4})"), "73 4{}");
}

}  // namespace
}  // namespace kx::room
