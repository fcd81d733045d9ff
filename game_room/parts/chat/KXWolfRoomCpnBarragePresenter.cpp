/*
 * Lets comments and family arrivals fly from right to left across the layer it is given. Events
 * put functions that make a view into m_waiting; once a second tick takes the oldest, builds its
 * view and hands it to fly with a free lane. m_busy keeps that lane taken until the flight ends.
 * Views are built only at take-off, so a long queue holds messages and no views.
 */
#include "game_room/parts/chat/KXWolfRoomCpnBarragePresenter.h"

#include <algorithm>
#include <cmath>

#include "foundation/events/EventBus.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/text/colorText.h"
#include "foundation/widgets/KXWolfFamilyBadgeTagView.h"
#include "foundation/widgets/NobleLevel.h"
#include "game_room/core/RoomContext.h"
#include "game_room/parts/chat/ChatLine.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/TextStore.h"
#include "platform/values/Json.h"
#include "platform/values/Text.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

// Items of 22 in lanes of 30 leave 8 between neighbours, room for pictures that reach over an
// item's edge. The flight time is in seconds.
constexpr double LaneHeight = 30, ItemHeight = 22, FlightTime = 5.5;

HostLinearLayout& addRow(HostView& item, double right) {
  return item.add<HostLinearLayout>()
      .across()
      .height(ItemHeight)
      .padding({5, 0, right, 0})
      .contentGravity({Align::Start, Align::Center});
}

Ref<HostView> makeItem(const RoomContext& room) {
  const Ref<HostView> item = makeRef<HostView>();
  item->height(ItemHeight).maxWidth(room.screen().width).corner(ItemHeight / 2).touchable(false);
  return item;
}

// A whole frame behind the words, or the dark pill.
void addGround(HostView& item, const std::string& frame, double overhang = 0) {
  if (frame.empty()) return;
  item.add<HostImageView>().image(frame).fit(PictureFit::Stretch).left(0).right(0).top(-overhang).bottom(-overhang);
}

}  // namespace

KXWolfRoomCpnBarragePresenter::KXWolfRoomCpnBarragePresenter(RoomContext& room, HostView& layer)
    : m_room(room), m_layer(layer), m_timer(room.page().loop(), 1) {
  room.events().on<BarrageNormalMessage>(m_life, [this](const auto& message) { addMsg(message); });
  // Arrivals go straight into the queue, so the switch that addMsg reads doesn't hold them back.
  // The event is copied, because its view is made long after the handler has returned.
  room.events().on<BarrageFamilyMessage>(
      m_life, [this](const auto& arrival) { m_waiting.push_back([this, arrival] { return arrivalOf(arrival); }); });
  m_timer.start([this] { tick(); });
}

void KXWolfRoomCpnBarragePresenter::addMsg(const BarrageNormalMessage& message) {
  // The preference is read for each comment and counts as on when it was never set. Turning it off
  // stops new comments, while those already queued still fly.
  if (Value(m_room.host().preferences.get("global_barrage_switch", "1")).num(1) == 0) return;
  m_waiting.push_back([this, message] { return commentOf(message); });
}

// The layer has its height once the page is laid out, and another one when the phone is folded: then those that fly
// land first.
bool KXWolfRoomCpnBarragePresenter::countLanes() {
  const double height = m_layer->size().height;
  if (height == m_height) return true;
  // Flights remember their lane by index, so m_busy may not be resized under them. Until the last
  // has landed tick starts nothing, which empties the lanes.
  if (std::ranges::find(m_busy, true) != m_busy.end()) return false;
  m_height = height;
  // For a height of 750, 650 / 2 / 30 is 10.8 and gives 10 lanes; below 160 there are none, and
  // the max keeps a small height from becoming a negative count.
  m_busy.assign(std::size_t(std::max(0., std::floor((m_height - 100) / 2 / LaneHeight))), false);
  return true;
}

// One lane always stays free.
void KXWolfRoomCpnBarragePresenter::tick() {
  if (!countLanes()) return;
  std::vector<std::size_t> free;
  for (std::size_t lane = 0; lane < m_busy.size(); ++lane) {
    if (!m_busy[lane]) free.push_back(lane);
  }
  // Nothing is taken from the queue here, so the order is kept and the next tick tries again.
  if (free.size() < 2 || m_waiting.empty()) return;
  // Copied out first, since pop_front destroys the original.
  const Item make = m_waiting.front();
  m_waiting.pop_front();
  // The distribution includes both ends, hence the size less one.
  fly(make(), free[std::uniform_int_distribution<std::size_t>(0, free.size() - 1)(m_random)]);
}

void KXWolfRoomCpnBarragePresenter::fly(const Ref<HostView>& item, std::size_t lane) {
  m_busy[lane] = true;
  const double screen = m_room.screen().width;
  // The first lane starts one lane below the middle: with a height of 750 the tops run from 405 to
  // 675.
  item->left(0).top(m_height / 2 + LaneHeight * double(lane + 1));
  m_layer->insert(item);
  m_room.page()
      .animate(*item)
      .x(screen, -std::min(item->naturalWidth(), screen))
      .seconds(FlightTime)
      .curve(Curve::Linear)
      .onEnd(m_life,
             [this, lane, item](bool) {
               // The lane is freed whatever the flag says, or it would be lost for good. The
               // captured reference keeps the view alive until it has been removed.
               m_busy[lane] = false;
               item->removeFromParent();
             })
      .start();
}

Ref<HostView> KXWolfRoomCpnBarragePresenter::commentOf(const BarrageNormalMessage& message) const {
  const ChatSender& from = message.from;
  // A masked sender gets the mask's frame and name colours, and neither the diamond nor the
  // nobility icon, so that nothing of his own look shows.
  const bool masked = from.isMasked();
  const std::string frame = masked ? "barrage_masked" : from.bubble.barrageBorder;
  const Ref<HostView> item = makeItem(m_room);
  // Without a frame the background itself is the dark pill; with one it has to be clear, or it
  // would show behind the picture.
  item->background(frame.empty() ? black(0.8) : clear());
  addGround(*item, frame);
  if (!masked) addGround(*item, from.bubble.barrageDiamond, 6);

  const NobilityIcon icon = GetNobilityLevelIcon(from.nobleLevel, NobilityIconType::Small, from.superKingRank);
  const bool isNoble = !masked && !icon.path.empty();
  HostLinearLayout& row = addRow(*item, isNoble ? 8 : 13);
  if (isNoble) {
    row.add<HostImageView>()
        .image(icon.path)
        .fit(PictureFit::Fit)
        .size(icon.size.width, icon.size.height)
        .marginRight(5);
  }
  // Only the form "#RRGGBB", seven characters long, is accepted; a short "#FFF" falls back to
  // white.
  const Color color = message.color.size() == 7 ? colorText(message.color, white()) : white();
  if (!from.name.empty()) {
    HostLabel& name = row.add<HostLabel>().text(cutText(from.name, 6, "..") + ":").font(15).color(color);
    std::vector<Color> colors = masked ? MaskedNameColors : std::vector<Color>();
    for (const Value& each : parseJson(from.nameColors).items()) {
      if (!masked) colors.push_back(colorText(each.text(), white()));
    }
    name.gradientText(colors);
  }
  row.add<HostLabel>().text(message.text).font(15).color(color);
  return item;
}

Ref<HostView> KXWolfRoomCpnBarragePresenter::arrivalOf(const BarrageFamilyMessage& arrival) const {
  const Ref<HostView> item = makeItem(m_room);
  addGround(*item, "barrage_family");
  // The badge brings a narrower margin on the right with it, and without a family it is left out.
  const bool hasBadge = !arrival.guest.family.empty();
  HostLinearLayout& row = addRow(*item, hasBadge ? 5 : 8).gap(3);
  if (hasBadge) row.add<KXWolfFamilyBadgeTagView>().update(arrival.guest.family);
  row.add<HostLabel>().text(cutText(arrival.guest.name, 6, "..") + "来了").font(15).color(white());
  return item;
}

}  // namespace kx::room
