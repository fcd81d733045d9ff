/*
 * Moves strips with a picture behind them across the top of the room, one after another. Strips
 * from the event wait in m_queue, and play builds the view, measures the words and leaves the
 * movement to cross. Every way out of play has to lead to m_queue.over(), or the strips behind it
 * would keep waiting.
 */
#include "game_room/parts/notices/RVNewTopMarqueeBroadcastPresenter.h"

#include <cmath>
#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/logs/reportCheckError.h"
#include "foundation/notices/crossing.h"
#include "foundation/notices/linkedPicture.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/text/colorText.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "platform/values/Json.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr double Top = 85, MarqueeHeight = 38;

StyledText wordsOf(const RoomContext& room, const Value& pieces) {
  StyledText words;
  for (const Value& piece : pieces.items()) {
    const std::string color = piece["c"].text();
    // The check is given the page and the trace to report to; the piece is added whatever it
    // finds.
    checkColorFormat(room.page(), room.trace(), "textArr", color);
    words.add(piece["t"].text(), colorText(color));
  }
  return words;
}

}  // namespace

RVNewTopMarqueeBroadcastPresenter::RVNewTopMarqueeBroadcastPresenter(RoomContext& room, HostView& layer, Tapped tapped)
    : m_room(room), m_layer(layer), m_tapped(std::move(tapped)) {
  room.events().on<NewTopMarquee>(m_life, [this](const NewTopMarquee& marquee) { m_queue.add(marquee.strip); });
}

void RVNewTopMarqueeBroadcastPresenter::play(const Value& strip) {
  const std::string ground = strip["background"].text();
  // A strip without a background is not shown, and its turn is given back at once.
  if (ground.empty()) return m_queue.over();
  const ScreenMetrics& screen = m_room.screen();
  HostView& view = m_layer->add<HostView>().size(screen.column, MarqueeHeight).centerX().top(Top).clip();
  m_strip = view;
  addLinkedPicture(m_room.page(), view, ground, PictureFit::Fill).fill();

  HostLinearLayout& row = view.add<HostLinearLayout>().across().fill().contentGravity({Align::Start, Align::Center});
  row.padding({10, 0, 25, 0});
  // The icon is added even when the strip has none, and then taken out of the row.
  addIcon(row, strip, "leftIcon", 24)->gone(!strip["leftIcon"]);
  // Takes the width that the icons leave and clips the words that run past it.
  HostView& window = row.add<HostView>().weight(1).height(Dim::match()).clip();
  HostLabel& words =
      window.add<HostLabel>().text(wordsOf(m_room, strip["textArr"])).font(15).color(white()).left(0).centerY();
  addIcon(row, strip, "rightIcon", 12);
  const double length = words.naturalWidth();
  // The label gets its full natural width, so that long words run out of the window instead of
  // being squeezed into it.
  words.width(length);
  // The window's width is read below and is known only after a layout.
  view.layoutNow();

  if (const std::string target = strip["gotoUrl"].text(); !target.empty())
    row.onTap([this, target] { tapped(target); });
  const auto seconds = [times = strip["playAction"]](std::string_view key, double usual) {
    // Times come in milliseconds and are rounded up to whole ones: 2500.4 becomes 2501, which is
    // 2.501 seconds.
    return std::ceil(times[key].num(usual)) / 1000;
  };
  const double stay = seconds("animateStay", 3000);
  // Words 400 wide in a window of 250 overflow by 150; shorter words give a negative number. The
  // time to stay is also the time to pass.
  cross(m_room.page(), view, words,
        {.overflow = length - window.size().width,
         .enter = seconds("animateEnter", 1000),
         .stay = stay,
         .leave = seconds("animateLeave", 1000),
         .pass = stay,
         .stayAfter = seconds("animateDelay", 0)},
        m_life, [this] {
          // The strip goes before the turn ends. If over() started the next one at once, a later
          // reset would remove that one instead.
          m_strip.reset();
          m_queue.over();
        });
}

Ref<HostView> RVNewTopMarqueeBroadcastPresenter::addIcon(HostView& row, const Value& strip, const std::string& name,
                                                         double side) const {
  // The settings stand beside the picture under a longer name, as leftIconConfig beside leftIcon.
  // A missing width of the left icon falls back to 24, which a screen scale of 1.5 turns into 36.
  const Value config = strip[name + "Config"];
  const auto points = [&](std::string_view key, double usual) {
    return config[key].num(usual) * m_room.screen().scale;
  };
  return addLinkedPicture(m_room.page(), row, strip[name].text(), PictureFit::Fill)
      .size(points("width", side), points("height", side))
      .marginLeft(points("marginLeft", 6))
      .marginRight(points("marginRight", 6));
}

void RVNewTopMarqueeBroadcastPresenter::tapped(const std::string& gotoText) const {
  // The link is JSON, and its prm is JSON again but kept as text, so it takes a second parse to
  // reach the room's id.
  const std::string target = parseJson(parseJson(gotoText)["m"]["prm"].text())["roomid"].text();
  // A link to the room the user is already in only gets a message; any other goes to the owner
  // with both the link and the room's id.
  if (target == m_room.store().getRoomId()) return m_room.toast("您已在当前房间", 2);
  m_tapped(gotoText, target);
}

}  // namespace kx::room
