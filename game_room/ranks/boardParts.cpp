/*
 * Builds the sheet and the small picture views that the room's boards and cards share, and carries
 * their taps out of the board. openBoardSheet prepares a panel with one empty body, which the
 * header's openBoard then fills with the content object. The marks make their views once and are
 * filled again through show, so one row can serve different users. The ways out keep no state:
 * they post an event or open a page.
 */
#include "game_room/ranks/boardParts.h"

#include <set>

#include "foundation/events/EventBus.h"
#include "foundation/page/Gotos.h"
#include "foundation/page/PageParams.h"
#include "game_room/RoomContext.h"
#include "game_room/bridge/KXWolfBridge.h"
#include "game_room/events/CardEvents.h"
#include "game_room/layers/LayerManager.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"

namespace kx::room {

// Its content takes taps when it has come to rest.
PopoverContainerView& openBoardSheet(RoomContext& room, double height, AnimationDirection from) {
  constexpr double SlideTime = 0.25;
  PopoverContainerView& sheet = openSheet(room.page(), &room.layers().getLayerView(LAYER::MIDDLE_LEVEL), from);
  sheet.panel().corner(12, Corners::Top).clip();
  // Has to be the panel's first child, because boardBody takes children().front() and casts it to
  // HostCell without a check.
  HostCell& body = sheet.panel().add<HostCell>("").size(Dim::match(), height).touchable(false);
  // The wait is bound to the room's life, not to the sheet's, so it can end after the sheet has
  // closed; hence a Ref and not a plain reference.
  room.page().after(SlideTime, room.life(), [kept = Ref<HostCell>(body)] { kept->touchable(true); });
  return sheet;
}

// ---- Pictures

HostedPicture::HostedPicture() {
  m_packed = add<HostImageView>().fill().fit(PictureFit::Fit);
  m_hosted = add<HostImageView>().fill().onLoaded([this](bool ok) {
    m_hosted->hidden(!ok);
    m_packed->hidden(ok);
  });
}

HostedPicture& HostedPicture::show(std::string_view address, std::string_view otherwise) {
  // With an unchanged address the loaded picture stays in view and the packed one stays hidden, so
  // filling a row again doesn't flicker. A new address hides the old picture first, because the
  // next line reads that flag to decide whether the packed one shows.
  if (m_hosted->address() != address) m_hosted->hidden();
  m_packed->image(otherwise).hidden(!m_hosted->isHidden());
  m_hosted->image(address);
  return *this;
}

PlaceMark::PlaceMark(HostView& row, Color number) {
  m_medal = row.add<HostImageView>().size(26, 30).fit(PictureFit::Fit).left((Width - 26) / 2).centerY();
  m_number = row.add<HostLabel>().font(17, Weight::Semibold).color(number).align(Align::Center);
  m_number->width(Width).left(0).centerY();
}

void PlaceMark::show(const std::string& place, bool medals) {
  const bool medal = medals && (place == "1" || place == "2" || place == "3");
  m_medal->gone(!medal).image(medal ? "rank_" + place : "");
  // size() counts bytes: "1000" keeps 17, while "10000" gets 11, as do two Chinese characters,
  // which are six bytes in UTF-8.
  m_number->gone(medal).text(place).font(place.size() > 4 ? 11 : 17, Weight::Semibold);  // words are smaller
}

OnlineMark::OnlineMark(RoomContext& room)
    : m_source(room.resource("custom/kxwolfhall/friendship/kxwolfgame_friendship_online.svga")) {
  size(30, 12).centerX().bottom(-1).gone();
  m_dot = add<HostView>().size(10, 10).corner(5).border(1.5, white()).background({49, 228, 180}).center();
  m_movie = add<HostSvgaPlayer>(room.page()).fill().onLoaded(m_life, [this] { m_dot->gone(); });
}

void OnlineMark::show(bool online) {
  gone(!online);
  play();
}

void OnlineMark::play() {
  // Called from both show and attached, since either can come last; the movie runs once the mark
  // is shown and has a window. The check for playing below keeps a repeated show(true) from
  // starting it over.
  if (isGone() || !window()) return m_movie->stop();
  if (!m_movie->playing()) m_movie->play(m_source);
}

void OnlineMark::detached() { m_movie->stop(); }

HostImageView& addFace(HostView& to, double side) {
  return to.add<HostImageView>().size(side, side).corner(side / 2).image("avatar_placeholder");
}

void showFace(const RoomContext& room, HostImageView& face, const Value& user, std::string_view key) {
  const std::string picture = user[key].text();
  face.image(picture.empty() ? "avatar_placeholder" : room.bridge().pictureUrl(picture));
}

HostView& addIconButton(HostView& to, std::string_view icon, std::function<void()> tapped) {
  HostView& button = to.add<HostView>().size(48, 48).onTap(std::move(tapped));
  button.add<HostImageView>().image(icon).size(22, 22).center();
  return button;
}

// ---- Ways out

void followInto(const RoomContext& room, const std::string& gotoText, const std::string& roomId) {
  room.host().events.post("close_wolfgame_room", eventMessage(Value::map({{"roomId", roomId}, {"msg", gotoText}})));
}

void openCardOf(const RoomContext& room, const std::string& kanuid, int source) {
  room.events().post(ShowProfilePanel{.kanuid = kanuid, .source = source});
}

void gotoRulePage(const RoomContext& room, std::string_view topic, double height) {
  const RoomSettings::Service& scripts = room.settings().scripts;
  const std::string& address = room.params().isTestEnvironment() ? scripts.testAddress : scripts.address;
  const Value params = Value::map({{"rule_page_id", "wolf_rule_page_" + std::string(topic)}, {"height", height}});
  room.host().navigator.open(
      gotos::entry(address + "KXWolfMain.vela?_bid=1001852&showLoading=0&gotoType=1", "layerSettingPage", params),
      PageAnimation::None);
}

Value distinctRows(const Value& rows, std::string_view key, const std::string& without) {
  // Both seeds make insert fail, so rows without an id and those of the left-out user drop out
  // like duplicates. Ids 7, "", 9, 7 without "9" leave the first 7.
  std::set<std::string> seen{"", without};
  Value distinct = Value::list();
  for (const Value& row : rows.items()) {
    if (seen.insert(row[key].text()).second) distinct.add(row);
  }
  return distinct;
}

}  // namespace kx::room
