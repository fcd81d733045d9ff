/*
 * Sends gift messages through a recorded room and looks at which views lie on the high layer as
 * time goes on. The cases cover films, animations, both together, a failed fetch, hosts that lack
 * a player, and the switch that turns effects off.
 */
#include "game_room/parts/gifts/KXWolfGiftPlayer.h"

#include "game_room/core/messages/RecordedRoom.h"
#include "game_room/core/state/RoomSwitches.h"
#include "platform/services/HostVideoEffectPlayer.h"
#include "platform/views/HostSvgaPlayer.h"
#include "platform/views/SvgaMovies.h"

namespace kx::room {
namespace {

class GiftPlayer : public RecordedRoom {
 protected:
  GiftPlayer() {
    // The animation lasts two seconds, so it is still there after 1.5 and gone after 2.5.
    phone.host.movies.lengths["http://a.svga"] = 2;
    phone.turn();
  }
  std::string views() const {
    std::string found;
    for (const auto& view : room.layers().getLayerView(LAYER::HIGH_LEVEL).children()) {
      // Whatever is not an animation counts as video. The names come in the order of the layer's
      // children.
      found += dynamic_cast<HostSvgaPlayer*>(view.get()) ? "svga " : "video ";
    }
    return found;
  }
  void receive(std::string_view gift) {
    Record push = parseJson(gift);
    im.receiveMessage(KX_IMClient_MessageType(4), 503, push.set("messageID", "room_price_gift"));
  }

  KXWolfGiftPlayer player{room};
};

TEST_F(GiftPlayer, showsEachGiftUntilAllOfItHasPlayed) {
  EXPECT_EQ(phone.http.count("s1/u/dghhcccbf/priceGiftVideo.mp4"), 1) << "fetched before it is needed";
  phone.http.fail("lost.mp4");
  struct Case {
    const char *name, *gift, *views, *afterVideo;
  };
  const char* both = R"({"video": "http://c/a.mp4", "svgaInfo": {"url": "&http://a.svga&750&1334"}, "gsjrFlag": 1})";
  for (const auto& [name, gift, begins, afterVideo] :
       {Case{"nothing", "{}", "", ""},
        {"an empty film", R"({"video": ""})", "", ""},
        {"a film", R"({"video": "http://c/a.mp4"})", "video ", ""},
        {"an animation", R"({"svgaInfo": {"url": "http://a.svga"}})", "svga ", "svga "},
        {"a film that is lost", R"({"video": "http://c/lost.mp4"})", "video ", ""},
        {"for another player", both, "", ""}}) {
    receive(gift);
    EXPECT_EQ(views(), begins) << name;
    phone.advance(1.5);
    EXPECT_EQ(views(), afterVideo) << name;
    phone.advance(1);
    EXPECT_EQ(views(), "") << name;
  }

  // Without an effect view in the host, the flag no longer keeps the gift from playing here.
  phone.host.makeEffectView = nullptr;
  receive(both);
  phone.advance(1.5);
  // The film alone was gone by now, but its view stays until the animation has ended too.
  EXPECT_EQ(views(), "video svga ") << "they go together";
  phone.advance(1);
  EXPECT_EQ(views(), "");

  // A host that plays no films still shows the animation, which then starts without waiting.
  phone.host.makeVideoEffect = nullptr;
  receive(both);
  EXPECT_EQ(views(), "svga ");
  phone.advance(2.1);
  EXPECT_EQ(views(), "");
}

TEST_F(GiftPlayer, isStillWhenTheUserWantsNoEffects) {
  constexpr std::string_view Film = R"({"video": "http://c/a.mp4"})";
  // One lets effects play and zero forbids them.
  store.switches.setSimpleScreen(1);
  receive(Film);
  ASSERT_EQ(views(), "video ");
  store.switches.setSimpleScreen(0);
  EXPECT_EQ(views(), "") << "though it had begun";
  receive(Film);
  phone.advance(1);
  EXPECT_EQ(views(), "");
}

}  // namespace
}  // namespace kx::room
