/*
 * Fits the shared gifts for new players into the room. It hands the base the room's page,
 * requests, layer and statistics, and the base does the selling and claiming. Added here are the
 * news to the mall about claimed points and a guide that points at the button in the bottom bar
 * once the base reports an owned gift.
 */
#include "game_room/parts/activities/new_player/KXWolfRoomNewPlayerRewardPresenter.h"

#include <utility>

#include "foundation/events/EventBus.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/RoomRows.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/parts/activities/activityLook.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/TextStore.h"
#include "platform/views/HostImageView.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

constexpr std::string_view GuideSeen = "WolfGameNewPlayerGuidePopup";

}  // namespace

// The owned callback captures this while the base is being built, before m_room and m_guide exist.
// It may therefore run only after construction.
KXWolfRoomNewPlayerRewardPresenter::KXWolfRoomNewPlayerRewardPresenter(RoomContext& room)
    : NewPlayerGifts({.page = room.page(),
                      .api = room.api(),
                      .files = room.files(),
                      .rows = {op::getNewPlayerReward, op::getNewPlayerGiftInfo, op::buyNewPlayerGift,
                               op::getNewPlayerGiftInfoV2, op::buyNewPlayerGiftV2},
                      .bagAsked = "xinshou5",
                      .layer = [&room]() -> HostView& { return room.layers().getLayerView(LAYER::HIGH_LEVEL); },
                      .pressed = [&room](std::string_view button) { room.api().DDStatistic(button); },
                      .resource = [&room](std::string_view path) { return room.resource(path); },
                      .owned = [this](const Value& gift) { showPopupGiftGuide(gift); }}),
      m_room(room) {}

// Points show in the mall's entrance.
void KXWolfRoomNewPlayerRewardPresenter::openRewardUI(const Value& task, int seconds, Taken claimed) {
  // Wraps the caller's callback so that the mall hears of points only once they are claimed. Each
  // gift of type points posts one event, and the callback may be empty.
  NewPlayerGifts::openRewardUI(task, seconds, [&room = m_room, task, claimed = std::move(claimed)](const Value& next) {
    for (const Value& gift : task["info"]["gift"].items()) {
      if (gift["type"] == Value("points"))
        room.host().events.post("wolf_game_room_IntegralMall_show_bubbles", eventMessage());
    }
    if (claimed) claimed(next);
  });
}

// ---- The guide

void KXWolfRoomNewPlayerRewardPresenter::showPopupGiftGuide(const Value& gift) {
  TextStore& kept = m_room.host().preferences;
  if (m_guide || kept.get(GuideSeen, "") == "1") return;
  // Kept before anything is drawn, so the guide counts as seen however soon it closes.
  kept.set(GuideSeen, "1");
  const std::string id = gift["id"].text(), icon = gift["icon"].text(gift["image"].text());
  const bool isPurple = id == "2768095" || id == "5186051";
  const Color disc = isPurple ? Color{145, 60, 236} : Color{116, 203, 255},
              badge = isPurple ? Color{163, 76, 255} : Color{83, 194, 244};

  // Both the answer and the point in it may be missing, and then a fixed place is used.
  const auto button = m_room.events().ask(GetBottomPoint{GetBottomPoint::Rose});
  const Point rose = button && *button ? **button : Point{202, 730};

  const auto close = [this] { m_guide.reset(); };
  m_guide = m_room.page().window().add<HostView>().fill().background(black(0.6)).onLeave(close);
  // All places below are worked out once from the button's point and would be wrong in another
  // window size.
  m_room.page().window().onSizeChanged(*m_guide, [close](Size) { close(); });  // the button has moved
  HostView& ring =
      m_guide->add<HostView>().size(46, 46).corner(23).background(white()).left(rose.x - 5).top(rose.y - 11);
  ring.add<HostView>().size(40, 40).corner(20).background(disc).center();
  ring.add<HostImageView>().image(icon).fit(PictureFit::Fit).size(28, 28).center();
  HostLabel& count =
      ring.add<HostLabel>().text(Value(gift["num"].num()).text()).font(9, Weight::Semibold).color(white());
  count.padding({4, 1, 4, 1}).corner(6).background(badge).right(-2).top(-2);

  HostLinearLayout& bubble = m_guide->add<HostLinearLayout>().across().height(64).left(12).right(12).top(rose.y - 96);
  bubble.corner(14).background(Ready).padding({14, 0, 12, 0}).gap(10).contentGravity({Align::Start, Align::Center});
  bubble.add<HostLabel>()
      .text("亲,你购买的新手礼包" + gift["name"].text() + "在这里哦～\n点它可以送给主持人哟～")
      .font(13)
      .color(white())
      .lines(0)
      .weight(1);
  HostLabel& seen = bubble.add<HostLabel>().text("知道了").font(13, Weight::Semibold).color(Ready).background(white());
  seen.size(62, 30).corner(15).align(Align::Center).onTap(close);
  // A turned square forms the bubble's tip. With the button at (202, 730) the bubble ends at 634 +
  // 64 = 698, which is also the middle of the square (691 + 7), so its lower half sticks out. Its
  // centre at x = 220 matches that of the ring, 197 + 23.
  m_guide->add<HostView>().size(14, 14).background(Ready).rotate(45).left(rose.x + 11).top(rose.y - 39);
}

}  // namespace kx::room
