/*
 * Builds the two cards of the radio feed, one for a live show and one that invites the user to
 * host. A constructor lays out the views once; bindData() then refills them and keeps the station,
 * so a tap acts on whatever was bound last. Both cards share frame, margins and click record. The
 * live one also feeds a ticker, keeps three bars moving and opens its room at once, while the
 * invitation first asks the app and opens the editor after a yes.
 */
#include "nimbus/pages/radio/RadioStationItemCell.h"

#include <cmath>
#include <numbers>
#include <utility>

#include "foundation/color/darkTwins.h"
#include "foundation/logs/RecordUtils.h"
#include "foundation/page/leadOn.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/look.h"
#include "nimbus/pages/radio/RadioShow.h"
#include "platform/Host.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/services/HostSystem.h"
#include "platform/views/Animator.h"
#include "platform/views/LastTap.h"

namespace kx::nimbus {
namespace {

constexpr double Inside = 12;
constexpr Size PictureSize{84, 88.5}, ListenSize{72, 30}, StartSize{96, 36};
constexpr Color Edge = Color::pair({214, 226, 255}, white(0.1));
// The arrays go together by index: buildFoot() makes a bar for each height and play() looks up a
// bar for each time, so a time without a height would reach past the last bar.
constexpr double BarHeights[] = {6, 11, 8}, BarTimes[] = {0.35, 0.45, 0.3};

HostView& addCard(HostView& cell) {
  return cell.add<HostView>().height(StationHeight).left(0).right(0).centerY().corner(10).border(0.5, Edge);
}

// Runs at every bind, since the margins depend on where the card stands. Positions count from one:
// on Android the first of three gets 15 and 10, the last 0 and 15.
void place(const NimbusContext& nimbus, HostView& card, int position, int count) {
  const StationMargins margins = stationMargins(nimbus.host().system, position, count);
  card.left(margins.left).right(margins.right);
}

void recordTap(const NimbusContext& nimbus, const Value& station) {
  recordClick(
      nimbus.host(),
      {.requireId = "16872", .page = "orbelle.home", .action = "content.radio", .args = stationRecord(station)});
}

}  // namespace

// Flattens the nested station for the records; the id under host.userId goes out as hostId.
Value stationRecord(const Value& station) {
  return Value::map({{"roomId", station["roomId"].text()},
                     {"hostId", station["host"]["userId"].text()},
                     {"audienceDesc", station["audience"]["audienceDesc"].text()},
                     {"title", station["title"].text()}});
}

// ---- A live show

RadioStationItemCell::RadioStationItemCell(HostView& cell, NimbusContext& nimbus)
    : m_nimbus(nimbus), m_card(addCard(cell)) {
  m_card->background(Gradient{{Color::pair({233, 240, 255}, {30, 36, 56}), Box}, Gradient::TopToBottom});
  m_card->onTap([this] { open(); });
  buildHead();
  buildFoot();
}

void RadioStationItemCell::buildHead() {
  m_picture = m_card->add<HostImageView>().size(PictureSize.width, PictureSize.height).corner(6);
  m_picture->left(Inside).top(Inside);
  HostLabel& tag = addNightText(*m_card, "情感电台", 10).padding({5, 2, 5, 2}).background(black(0.6));
  tag.corner(6, Corners::TopLeft | Corners::BottomRight).left(Inside).top(Inside);
  HostLinearLayout& words = m_card->add<HostLinearLayout>().gap(8).top(Inside + 4);
  words.left(Inside + PictureSize.width + 12).right(Inside);
  m_title = addText(words, "", 17, Ink, Weight::Semibold).lines(2);
  HostLinearLayout& host = words.add<HostLinearLayout>().across().gap(6);
  m_name = addText(host, "", 14, Soft).centerY();
  HostLabel& role = addText(host, "主持人", 9, white()).padding({5, 2, 5, 2}).background(Brand);
  role.corner(7).centerY().priority(1);
}

void RadioStationItemCell::buildFoot() {
  // The line lies at 12 + 88.5 + 10 = 110.5, which leaves 58 of the card's 168.5 for the foot.
  constexpr double LineAt = Inside + PictureSize.height + 10;
  m_card->add<HostView>().height(0.5).left(Inside).right(Inside).top(LineAt).background(Line);
  HostView& foot = m_card->add<HostView>().left(Inside).right(Inside).top(LineAt).bottom(0);
  // The ticker needs a view to live in, so it is made here and not in the initializer list; 72 +
  // 18 = 90 on its right keeps it clear of the button.
  m_ticker.emplace(foot.add<HostView>().left(0).right(ListenSize.width + 18).centerY(), m_nimbus);
  HostLinearLayout& listen = foot.add<HostLinearLayout>().across().gap(5).right(0).centerY();
  listen.size(ListenSize.width, ListenSize.height).corner(ListenSize.height / 2).background(Brand);
  listen.contentGravity({Align::Center, Align::Center});
  m_bars = listen.add<HostLinearLayout>().across().gap(2).height(12);
  // Anchored at their lower edge, the bars keep their feet on one line when play() scales them.
  for (const double height : BarHeights)
    m_bars->add<HostView>()
        .size(2, height)
        .corner(1)
        .background(textPair(white()))
        .gravity({Align::Unset, Align::End})
        .anchor(0.5, 1);
  addText(listen, "收听", 14, white());
}

void RadioStationItemCell::bindData(const Value& station, int position, int count) {
  m_station = station;
  m_nimbus.host().lastTap.guard(*m_card, "radio " + station["roomId"].text());
  m_title->text(station["title"].text());
  m_name->text(station["host"]["name"].text());
  m_picture->image(pictureOf(m_nimbus, station["host"]["avatar"].text()));
  m_ticker->show(tickerOf(station));
  place(m_nimbus, *m_card, position, count);
  play(true);
}

// They jump, as such bars do: with as many frames as a smooth movement takes, a feed that nobody touches would never
// rest.
void RadioStationItemCell::play(bool plays) {
  constexpr double Frames = 8;  // a second
  // Restarting m_dance ends the callback registered before, so a second bind doesn't add another
  // one, and stopping takes nothing more than this.
  m_dance.restart();
  if (!plays) return;
  m_nimbus.host().animator.eachFrame(m_dance, [this](double now) {
    // The scale swings between 0.65 - 0.35 = 0.3 and 1. The first bar, 6 high, takes 0.35 seconds
    // to shrink to 1.8 and as long to grow back; the unequal times keep the bars out of step.
    for (std::size_t i = 0; i < std::size(BarTimes); ++i)
      m_bars->children()[i]->scale(1, 0.65 + 0.35 * std::cos(std::numbers::pi * now / BarTimes[i]));
    return 1 / Frames;
  });
}

void RadioStationItemCell::open() const {
  recordTap(m_nimbus, m_station);
  const VelaWidgets& app = m_nimbus.app();
  app.openGoto(app.gotoNativeString("goto_nimbus_radio_room", Value::map({{"roomId", m_station["roomId"].text()}})));
}

// ---- An invitation

RadioStationDirectItemCell::RadioStationDirectItemCell(HostView& cell, NimbusContext& nimbus)
    : m_nimbus(nimbus), m_card(addCard(cell)) {
  m_card->add<HostImageView>().image("nimbus_radio_start", "nimbus_radio_start_dark").fill().corner(10);
  HostLinearLayout& column = m_card->add<HostLinearLayout>().left(Inside).right(Inside).top(18);
  m_avatar = column.add<HostImageView>().size(50, 50).corner(25).centerX();
  m_title = addText(column, "", 16, Ink, Weight::Medium).align(Align::Center).centerX().marginTop(10);
  HostView& button = column.add<HostView>().size(StartSize.width, StartSize.height).corner(StartSize.height / 2);
  button.centerX().marginTop(14).background(Brand).onTap([this] { startHosting(); });
  addText(button, "开始主持", 14, white(), Weight::Semibold).center();
}

void RadioStationDirectItemCell::bindData(const Value& station, int position, int count) {
  m_station = station;
  m_title->text(station["title"].text());
  m_avatar->image(pictureOf(m_nimbus, station["host"]["avatar"].text()));
  place(m_nimbus, *m_card, position, count);
}

// Something else of the app may be heard; the app asks the user about it.
void RadioStationDirectItemCell::startHosting() {
  const auto& mayStart = m_nimbus.host().nimbus.mayStartRadio;
  // The order matters: without a function to ask, the flag must stay unset, or the button would be
  // blocked for good. While a question is open, further taps end here.
  if (!mayStart || std::exchange(m_isAsking, true)) return;
  // The station is copied, because the answer may come after the cell has been bound to another
  // one.
  mayStart(m_life, [this, station = m_station](bool may) {
    // Cleared before the answer is looked at, so that after a no, or when another page has come on
    // top, the user can tap again.
    m_isAsking = false;
    if (!may || !isOnTop(m_nimbus.page())) return;
    recordTap(m_nimbus, station);
    openEditor();
  });
}

void RadioStationDirectItemCell::openEditor() const {
  const VelaWidgets& app = m_nimbus.app();
  app.openGoto(app.gotoHalfVelaString("NimbusFMRationDialog.vela", {}, Value::map({{"gotoType", 2}})));
}

}  // namespace kx::nimbus
