/*
 * Builds a banner from the pushed record, slides it in from the right, lets it stand and slides it
 * out again. Both slides are ordered at once, the second with a delay. When the second ends, the
 * banner is removed and the caller's `ended` is called.
 */
#include "game_room/parts/gifts/KXWolfRoomModeRankChangeAnimView.h"

#include <string>
#include <utility>

#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/defs/ModeRank.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr double Height = 55, AvatarSide = 40, SideRoom = 7.5, SlideTime = 0.3, ShowTime = 3;

// Types that this build doesn't know look like the auction's.
KXModeRankType rankOf(const Value& record) {
  const double type = record["type"].num();
  return type >= 1 && type <= int(KXModeRankType::SWEET_HEART) ? KXModeRankType(int(type)) : KXModeRankType::AUCTION;
}

}  // namespace

HostView& KXWolfRoomModeRankChangeAnimView::addBanner(HostView& parent, const Value& record) {
  const bool isPair = record["type"].num() != int(KXModeRankType::AUCTION);
  const double width = isPair ? 185.5 : 160.5;
  const ModeRank& rank = modeRank(rankOf(record));
  const KXWolfBridge& app = m_room.bridge();
  const Value left = record["leftInfo"], right = record["rightInfo"];
  const auto shortName = [&app](const Value& person) { return app.substringToIndex(2, person["name"].text()); };

  const ScreenMetrics& screen = m_room.screen();  // its layer may end before the page does
  // Puts the banner just outside the right edge, farther out by the room beside the column, so
  // that nothing of it shows before the slide.
  HostView& banner = parent.add<HostView>().size(width, Height).right(-width - screen.besideColumn());
  banner.top(34 + screen.statusBarHeight);
  banner.add<HostImageView>().image(record.empty() ? "" : m_room.resource(rank.rankChangeAnimBgUrl)).fill();
  // A person without an avatar gets no picture address, yet still the round frame.
  const auto addAvatar = [&](const Value& person, double at) {
    const std::string avatar = person["avatar"].text();
    banner.add<HostImageView>()
        .image(avatar.empty() ? "" : app.pictureUrl(avatar))
        .size(AvatarSide, AvatarSide)
        .corner(AvatarSide / 2)
        .border(1.5, white())
        .left(at)
        .centerY();
  };
  addAvatar(left, SideRoom);
  // The first avatar reaches from 7.5 to 47.5, so the second, at 31, covers 16.5 of it because it
  // is added later.
  if (isPair) addAvatar(right, 31);

  // The texts begin right of the avatars: those end at 71 for a pair and at 47.5 for one person.
  HostLinearLayout& texts = banner.add<HostLinearLayout>().width(110).left(isPair ? 75.5 : 53).centerY();
  // Both names are cut to a length of 2. A pair without "rightInfo" shows the left name alone,
  // without the "&".
  const std::string names = isPair ? shortName(left) + (right ? "&" + shortName(right) : "") : "恭喜" + shortName(left);
  texts.add<HostLabel>().text(names).font(13, Weight::Medium).color(white());
  texts.add<HostLabel>().text(record.empty() ? "" : rank.rankChangeAnimDes).font(11).color(white(0.6));
  return banner;
}

void KXWolfRoomModeRankChangeAnimView::showWithAnimation(HostView& parent, const Value& record,
                                                         std::function<void()> ended) {
  // Otherwise the end of an older slide would remove the new banner. The older `ended` isn't
  // called then, so a caller who counts on it must let one banner end before showing the next.
  m_life.restart();  // the way out of the one before
  m_banner = addBanner(parent, record);
  // A pair's banner moves by 185.5 + 7.5 = 193, which leaves it 7.5 inside the edge it came from.
  const double way = m_banner->size().width + SideRoom;
  PageHost& page = m_room.page();
  page.animate(*m_banner).x(0, -way).seconds(SlideTime).start();
  const auto gone = [this, ended = std::move(ended)](bool) {
    // The banner goes before `ended` is called, since that may show the next one, which a later
    // reset would take away.
    m_banner.reset();
    if (ended) ended();
  };
  // The delay counts from the start of the way in, so the banner stands still for 2.7 seconds and
  // is gone after 3.3.
  page.animate(*m_banner).x(-way, 0).after(ShowTime).seconds(SlideTime).curve(Curve::Accel).onEnd(m_life, gone).start();
}

}  // namespace kx::room
