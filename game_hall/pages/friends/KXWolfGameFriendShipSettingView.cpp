/*
 * Shows one switch for the effect with which the user enters a room, and keeps it in step with the
 * server. The constructor asks for the present state; a tap goes through tapped to modifySetting,
 * which sends the change and shows the new state once it is accepted.
 */
#include "game_hall/pages/friends/KXWolfGameFriendShipSettingView.h"

#include "foundation/api/ServiceClient.h"
#include "foundation/widgets/NavigationBar.h"
#include "game_hall/core/api/FriendRows.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "game_hall/core/widgets/pagePictures.h"
#include "game_hall/core/widgets/showSettingHint.h"
#include "game_hall/pages/friends/friendships.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {
namespace {

constexpr std::string_view Effect = "friend_effect";
constexpr int On = 0, Off = 1;  // as the server counts them

}  // namespace

KXWolfGameFriendShipSettingView::KXWolfGameFriendShipSettingView(PageHost& page, const HallSettings& settings)
    : m_hall(page, settings) {
  addFootPicture(page.window());
  page.window().add<NavigationBar>(page, "密友关系设置");
  m_row = page.window().add<SwitchRow>(page, "你进房展示密友特效", [this](bool isOn) { tapped(isOn); });
  m_row->top(NavigationBar::heightOn(page));
  m_hall.api().call(op::requestSeting, {}, m_life, [this](const ApiReply& reply) {
    // An answer without the setting counts as off; after a failed one the row stays as it was.
    if (reply.ok) m_row->show(reply.data[Effect].num(Off) == On);
  });
}

void KXWolfGameFriendShipSettingView::tapped(bool isOn) {
  // Turning on is sent at once, turning off not until the user has agreed to the hint.
  if (!isOn) return modifySetting(true);
  constexpr std::string_view Hint = "关闭后，自己进房将不显示与自己密友的动效；你的密友进房依然会触发与你的动效";
  showSettingHint(m_hall.page(), Hint, [this] {
    m_hall.appLogClick("haoyou007");
    modifySetting(false);
  });
}

void KXWolfGameFriendShipSettingView::modifySetting(bool on) {
  sendChange(m_hall, op::setSeting, Value::map({{"type", Effect}, {"status", on ? On : Off}}), m_life,
             [this, on](const ApiReply& reply) {
               if (reply.ok) return m_row->show(on);
               // On failure the row isn't told the new state, and the user hears why.
               m_hall.toast(faultOf(reply));
             });
}

}  // namespace kx::hall
