/*
 * Small helpers that share no state: each takes the room or the view it works on as an argument.
 * Some build sheets, faces and buttons, some leave the current view through events or the
 * navigator, and one filters rows. HostedPicture is the exception that keeps state, in the
 * visibility of its two layers.
 */
#include "game_room/core/widgets/boardParts.h"

#include <set>

#include "foundation/events/EventBus.h"
#include "foundation/page/Gotos.h"
#include "foundation/page/PageParams.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RoomSettings.h"
#include "game_room/core/events/CardEvents.h"
#include "game_room/core/serviceAddress.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"

namespace kx::room {

// Its content takes taps when it has come to rest.
PopoverContainerView& openBoardSheet(RoomContext& room, double height, AnimationDirection from) {
  constexpr double SlideTime = 0.25;
  PopoverContainerView& sheet = openSheet(room.page(), &room.layers().getLayerView(LAYER::MIDDLE_LEVEL), from);
  sheet.panel().corner(12, Corners::Top).clip();
  HostCell& body = sheet.panel().add<HostCell>("").size(Dim::match(), height).touchable(false);
  // The wait equals the slide, so a tap during the movement can't hit content that is still
  // passing. It is tied to `body`, which may be gone before the time is up.
  room.page().after(SlideTime, body, [&body] { body.touchable(true); });
  return sheet;
}

// ---- Pictures

HostedPicture::HostedPicture() {
  m_packed = add<HostImageView>().fill().fit(PictureFit::Fit);
  // Exactly one layer shows after loading: the hosted picture if it loaded, the packed one if it
  // failed.
  m_hosted = add<HostImageView>().fill().onLoaded([this](bool ok) {
    m_hosted->hidden(!ok);
    m_packed->hidden(ok);
  });
}

HostedPicture& HostedPicture::show(std::string_view address, std::string_view otherwise) {
  // The comparison must come before the new address is set. A new address hides the old picture
  // until the new one has loaded; the same address keeps it visible, so that refilling a row
  // doesn't flicker.
  if (m_hosted->address() != address) m_hosted->hidden();
  // Follows the state just decided: the packed picture stands in only while the hosted one is
  // hidden.
  m_packed->image(otherwise).hidden(!m_hosted->isHidden());
  m_hosted->image(address);
  return *this;
}

std::string onlineMovie(const RoomContext& room) {
  return room.resource("custom/kxwolfhall/friendship/kxwolfgame_friendship_online.svga");
}

HostImageView& addFace(HostView& to, double side) {
  return to.add<HostImageView>().size(side, side).corner(side / 2).image("avatar_placeholder");
}

// Without a picture the placeholder is set again, so a reused view doesn't keep the face of the
// user before.
void showFace(const RoomContext& room, HostImageView& face, const Value& user, std::string_view key) {
  const std::string picture = user[key].text();
  face.image(picture.empty() ? "avatar_placeholder" : room.bridge().pictureUrl(picture));
}

HostView& addIconButton(HostView& to, std::string_view icon, std::function<void()> tapped) {
  // The tap area is larger than the icon: (48 - 22) / 2 = 13 points on each side respond as well.
  HostView& button = to.add<HostView>().size(48, 48).onTap(std::move(tapped));
  button.add<HostImageView>().image(icon).size(22, 22).center();
  return button;
}

// ---- Ways out

void followInto(const RoomContext& room, const std::string& gotoText, const RoomId& roomId) {
  // This goes out on the host's channel, whereas openCardOf() uses the room's own events; a
  // listener on one doesn't hear the other.
  room.host().events.post("close_wolfgame_room", eventMessage(Value::map({{"roomId", roomId}, {"msg", gotoText}})));
}

void openCardOf(const RoomContext& room, const UserId& kanuid, int source) {
  room.events().post(ShowProfilePanel{.kanuid = kanuid, .source = source, .showsRole = false});
}

void gotoRulePage(const RoomContext& room, std::string_view topic, double height) {
  const RoomSettings::Service& scripts = room.settings().scripts;
  // A page that only reloads its scripts reads the rules that everybody reads.
  const std::string& address = room.params().showsDebugView() ? scripts.testAddress : scripts.address;
  // A topic "seer" gives the id "wolf_rule_page_seer".
  const Value params = Value::map({{"rule_page_id", "wolf_rule_page_" + std::string(topic)}, {"height", height}});
  room.host().navigator.open(
      gotos::entry(address + "KXWolfMain.vela?_bid=1001852&showLoading=0&gotoType=1", "layerSettingPage", params),
      PageAnimation::None);
}

// Keeps the first row of each key, in the given order. Keys a, b, a and an empty one, with
// `without` = b, leave just the first a.
Value distinctRows(const Value& rows, std::string_view key, const std::string& without) {
  // Seeding the set with the empty key and `without` makes such rows look like repeats, so one
  // test below drops all three kinds.
  std::set<std::string> seen{"", without};
  Record distinct = Value::list();
  for (const Value& row : rows.items()) {
    if (seen.insert(row[key].text()).second) distinct.add(row);
  }
  return distinct;
}

}  // namespace kx::room
