#include "game_room/parts/card/KXWolfComponentMiniCardPresenter.h"

#include <memory>
#include <string>
#include <utility>

#include "foundation/page/ScreenMetrics.h"
#include "game_room/parts/card/KXWolfComponentMiniCard.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostUserProfile.h"
#include "platform/services/HostWolfBridge.h"
#include "platform/values/Json.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

// The server knows two kinds of cards, and whether the viewer is in a room. The app remembers the latter: nothing
// before the first room, 0 after leaving one.
Value profileFields(const Host& host, const MiniCardRequest& request) {
  const int type = request.type == TYPE_ROOM || request.type == TYPE_ROOM_LMXW ? 1 : 2;
  const Value seen = host.wolf.get ? Value(host.wolf.get("kxwolf_can_send_self").value_or("")) : Value("");
  const int position = seen.text().empty() ? type : seen.num(1) == 0 ? 2 : 1;
  return Value::map({{"remoteid", request.kanuid},
                     {"roomid", request.roomid.empty() ? Value() : Value(request.roomid)},
                     {"type", type},
                     {"nowposition", position}});
}

}  // namespace

void KXWolfComponentMiniCardPresenter::initUI(HostView& parent, const MiniCardRequest& request) {
  if (request.kanuid.empty()) return m_in.page.toast("参数不足", 1);
  PopoverContainerView& sheet = openSheet(m_in.page, &parent);
  HostView& panel = sheet.panel().background(clear());
  m_in.page.window().onSize(panel, [&panel, &page = m_in.page](Size) { panel.width(ScreenMetrics::of(page).column); });
  m_sheets.emplace_back(sheet);
  sheet.didDisappear(m_life, [this, &sheet] {
    std::erase_if(m_sheets, [&sheet](const auto& open) { return open.get() == &sheet; });
    if (m_dismissed) m_dismissed();
  });
  loadData(sheet, request);
}

// Who closes the sheet before its answer has come wants to know nothing more.
void KXWolfComponentMiniCardPresenter::loadData(PopoverContainerView& sheet, const MiniCardRequest& request) {
  const PageHost& page = m_in.page;
  sheet.wait();
  m_in.provider.call(
      loadUserProfileAPI, profileFields(page.host(), request), sheet,
      [this, &page, &sheet, request, shown = std::make_shared<std::string>()](const ApiReply& reply) {
        const bool isAwaited = sheet.endWait();
        // A refusal may carry data too, but it is nobody's profile.
        const Value known = reply.reply["data"], profile = !isDone(reply) ? Value() : known ? known : Value::map();
        const std::string now = toJson(profile);
        if (std::exchange(*shown, now) == now && reply.isLate) return;
        const MiniCardFacts facts{.isSelf = page.host().user.id == request.kanuid,
                                  .isHost = m_in.isHost(request.kanuid),
                                  .inRoom = m_in.isInRoom(),
                                  .inHall = m_in.isHall()};
        const MiniCardData card = readMiniCard(request, profile, facts);
        if (!reply.isLate) m_in.opened(card);
        if (isAwaited) show(sheet, card, reply.isLate);
      });
}

// A late profile fills the card that stands there.
void KXWolfComponentMiniCardPresenter::show(PopoverContainerView& sheet, const MiniCardData& card, bool isLate) const {
  constexpr double Speed = 2000;  // points in a second, however high the card is
  sheet.panel().removeAll();
  sheet.panel().add<KXWolfComponentMiniCard>(m_in, sheet, card);
  if (isLate) return;
  sheet.layoutNow();
  sheet.slideTime(sheet.panel().size().height / Speed).slideIn();
}

}  // namespace kx::room
