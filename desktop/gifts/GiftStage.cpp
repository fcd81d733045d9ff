/*
 * Plays gifts over a page, one at a time, and tells when each starts and ends. Messages of two
 * shapes become a Gift and join m_waiting; next() takes the first and begin() shows it until a
 * timer or its film calls end(), which turns to the next. Repeats of one run keep the line and
 * change its count. What belongs to the gift being played hangs on m_turn, so that destroying the
 * player cuts it off, while the fading of the line hangs on m_life.
 */
#include "desktop/gifts/GiftStage.h"

#include <algorithm>
#include <numbers>
#include <utility>

#include "platform/Host.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HostVideoEffectPlayer.h"
#include "platform/values/Json.h"
#include "platform/views/HostAnimation.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx {
namespace {

constexpr double ShowTime = 2.4, HurriedTime = 0.5, LineWidth = 228, LineHeight = 44, Side = 120, DearSide = 190;
constexpr double DearPrice = 50, HeadSide = 84, HeadsBelowMiddle = 104;
constexpr int Sparks = 10;

}  // namespace

GiftStage::GiftStage(Host& host, HostView& in, double filmLineTop)
    : m_host(host), m_view(in.add<HostView>().fill().touchable(false)), m_filmLineTop(filmLineTop) {
  play = [this](const Value& gift) { add(toOne(gift)); };
  playMulti = [this](const Value& message) { add(toSeveral(message)); };
  clear = [this] { skipWaiting(); };
  destroy = [this] {
    m_waiting.clear();
    // Calls off the timers and the messages not yet told, so that no end() follows for the gift
    // that was playing.
    m_turn.restart();
    goDark();
  };
}

GiftStage::~GiftStage() = default;

std::string GiftStage::pictureOf(const Value& person) const {
  const std::string avatar = person["avatar"].text();
  return m_host.system.pictureUrl ? m_host.system.pictureUrl(avatar, "") : avatar;
}

GiftStage::Gift GiftStage::toOne(const Value& gift) const {
  std::vector<std::string> heads;
  for (const std::string_view who : {"sender", "receiver"}) {
    // Heads are shown for messages with a headLevel. Somebody who gives to himself appears once,
    // as the sender.
    const bool isShown = gift["headLevel"] && gift[who] && !(who == "receiver" && gift[who] == gift["sender"]);
    if (isShown) heads.push_back(pictureOf(gift[who]));
  }
  return {.message = toJson(gift["extraInfo"]),
          .run = gift["repeatId"].text() + "/" + gift["to"].text(),
          .avatar = gift["send_avatar"].text(),
          .sender = gift["gift_text1"].text(),
          .text = gift["desc"].text(),
          .icon = gift["pic"].text(),
          .times = int(gift["repeatTimes"].whole(1)),
          .rises = gift["extraInfo"]["gift_info"]["extra"]["type"].num() != 1,
          .isDear = gift["extraInfo"]["vgift_info"]["price"].num() >= DearPrice,
          .film = gift["gift_effect"]["video"].text(),
          .heads = std::move(heads)};
}

// One message stands for all receivers, so the line gives their number. The whole message is
// handed on at start and end, where toOne hands on the extraInfo alone.
GiftStage::Gift GiftStage::toSeveral(const Value& message) const {
  const Value sent = message["vgift_info"], sender = message["sender"];
  return {.message = toJson(message),
          .run = sent["repeatId"].text(),
          .avatar = pictureOf(sender),
          .sender = sender["name"].text(),
          .text = "送" + std::to_string(sent["repeatIds"].size()) + "人" + sent["name"].text(),
          .icon = message["gift_info"]["image"].text(),
          .times = int(sent["repeatTimes"].whole(1)),
          .rises = false,
          .film = sent["gift_effect"]["video"].text(sent["ai_gift_effect"]["video"].text())};
}

// ---- One after the other

void GiftStage::add(Gift gift) {
  m_waiting.push_back(std::move(gift));
  // While a gift plays, its end fetches the next one, so nothing has to be started here.
  if (!m_plays) next();
}

void GiftStage::next() {
  // Read before m_plays and m_now change, as the comparison below needs the run that was on the
  // screen.
  const std::string lastRun = m_plays ? m_now.run : "";
  m_plays = !m_waiting.empty();
  if (!m_plays) return goDark();
  m_now = std::move(m_waiting.front());
  m_waiting.pop_front();
  // The line stays for a gift of the same run. After goDark there is none, so even the same run
  // gets a new one.
  if (!m_line || m_now.run != lastRun) showLine(m_now);
  begin(m_now);
}

// Those whose turn has not come are over before anybody sees them.
void GiftStage::skipWaiting() {
  // The queue is emptied at once, and the gift now playing goes on to its own end.
  for (const Gift& gift : std::exchange(m_waiting, {})) {
    m_host.loop.post(m_turn, [this, message = gift.message] { onStart.fire(message); });
    m_host.loop.post(m_turn, [this, message = gift.message] { onEnd.fire(message); });
  }
}

void GiftStage::begin(const Gift& gift) {
  // Uses the label that showLine has made, which is why next() calls that first.
  m_times->text(gift.times > 1 ? "×" + std::to_string(gift.times) : "");
  HostAnimation(m_host.animator, *m_times).scale(1.8, 1).seconds(0.25).curve(Curve::Overshoot).start();
  m_raised.reset();
  m_film.reset();
  m_heads.reset();
  // Posted and not fired: end() comes here through next() before it tells the end of the gift
  // before, and listeners should hear that end first.
  m_host.loop.post(m_turn, [this, message = gift.message] { onStart.fire(message); });
  const bool hasFilm = !gift.film.empty() && m_host.makeVideoEffect;
  // A film sets no timer, so gifts that wait can't shorten it. On a host without a player the gift
  // is shown like the others.
  if (hasFilm) return playFilm(gift);
  if (gift.rises) raise(gift);
  showHeads(gift.heads);
  // After 0.5 seconds it makes way if others wait, else it stays for 1.9 more. One that arrives
  // after this check waits for the full 2.4.
  m_host.loop.after(HurriedTime, m_turn, [this] {
    if (!m_waiting.empty()) return end();
    m_host.loop.after(ShowTime - HurriedTime, m_turn, [this] { end(); });
  });
}

// Whoever hears of the end may end the player.
void GiftStage::end() {
  // Taken out first, because next() overwrites m_now. The end is told last, so that nothing of the
  // player is touched afterwards.
  const std::string message = std::exchange(m_now.message, "");
  next();
  onEnd.fire(message);
}

// ---- What is seen

void GiftStage::showLine(const Gift& gift) {
  m_line = m_view->add<HostView>().size(LineWidth + 90, LineHeight).left(10);
  // Settled when the line is made: later gifts of the run keep the height of the first.
  m_line->top(gift.film.empty() ? m_host.system.screen.height / 2 : m_filmLineTop);
  HostView& plate = m_line->add<HostView>().size(LineWidth, LineHeight).left(0).corner(LineHeight / 2);
  plate.background(Gradient{{{243, 28, 121, 0.95}, {122, 76, 255, 0.9}}});
  plate.add<HostImageView>().image(gift.avatar).size(36, 36).left(4).centerY().corner(18);
  plate.add<HostLabel>().text(gift.sender).font(13, Weight::Semibold).color(white()).left(47).top(5).maxWidth(120);
  plate.add<HostLabel>().text(gift.text).font(11).color({255, 236, 170}).left(47).top(23).maxWidth(130);
  plate.add<HostImageView>().image(gift.icon).fit(PictureFit::Fit).size(40, 40).right(10).centerY();
  m_times = m_line->add<HostLabel>().font(26, Weight::Bold).gradientText({{255, 240, 120}, {255, 150, 40}});
  m_times->left(LineWidth + 8).centerY();
  HostAnimation(m_host.animator, *m_line).x(-LineWidth - 10, 0).seconds(0.3).curve(Curve::Decel).start();
}

// Up from the foot of the page, a moment above its middle, and away.
void GiftStage::raise(const Gift& gift) {
  const double side = gift.isDear ? DearSide : Side;
  m_raised = m_view->add<HostView>().size(side, side).centerX().centerY(-110);
  if (gift.isDear) scatter(*m_raised);
  m_raised->add<HostImageView>().image(gift.icon).fit(PictureFit::Fit).fill();
  const auto move = [&] { return HostAnimation(m_host.animator, *m_raised); };
  // The rise takes 0.45 seconds, so even a gift that is hurried off after 0.5 has arrived.
  move().y(260, 0).scale(0.2, 1).seconds(0.45).curve(Curve::Overshoot).start();
  move().alpha(0, 1).seconds(0.2).start();
  // Starts at 1.9 and is over at 2.3, just before the gift ends at 2.4.
  move().y(0, -60).alpha(1, 0).seconds(0.4).after(ShowTime - 0.5).curve(Curve::Accel).start();
}

void GiftStage::scatter(HostView& around) {
  for (int i = 0; i < Sparks; ++i) {
    // Ten sparks lie 36 degrees apart and fly 150 and 120 far in turn. The second, at 36 degrees
    // and 120, ends about 97 across and 71 down.
    const double angle = 2 * std::numbers::pi * i / Sparks, way = i % 2 ? 120 : 150;
    HostImageView& spark = around.add<HostImageView>().image(i % 3 ? "star" : "heart").size(20, 20).center().alpha(0);
    HostAnimation(m_host.animator, spark)
        .x(0, way * std::cos(angle))
        .y(0, way * std::sin(angle))
        .scale(0.4, 1.1)
        .alpha(1, 0)
        .seconds(1.1)
        .after(0.35)
        .curve(Curve::Decel)
        .start();
  }
}

// Below everything else of the gift.
void GiftStage::playFilm(const Gift& gift) {
  const Ref<HostVideoEffectPlayer> player = m_host.makeVideoEffect();
  // A film is laid out at 9 to 16 over the full width, so a screen 360 wide gives it a height of
  // 640.
  player->left(0).right(0).bottom(0).height(m_host.system.screen.width * 16 / 9);
  m_view->insert(Ref<HostView>(player), 0);
  m_film = Ref<HostView>(player);
  // The heads wait until the film has really started, so none appear over a film that fails.
  player->onStart(m_turn, [this, heads = gift.heads] { showHeads(heads); });
  player->onFinish(m_turn, [this] { end(); });
  // A film that can't be played ends its gift too, else the queue would stand still.
  player->onError(m_turn, [this](int, const std::string&) { end(); });
  player->play(gift.film);
}

void GiftStage::showHeads(const std::vector<std::string>& heads) {
  if (heads.empty()) return;
  // Each head has 84 of width and is 76 wide with 4 on either side: two make 168 and begin at 4
  // and 88.
  m_heads = m_view->add<HostView>().size(HeadSide * double(heads.size()), HeadSide).centerX();
  m_heads->centerY(HeadsBelowMiddle);
  double left = 0;
  for (const std::string& head : heads) {
    m_heads->add<HostImageView>()
        .image(head)
        .size(HeadSide - 8, HeadSide - 8)
        .left(left + 4)
        .centerY()
        .corner(HeadSide / 2)
        .border(2, {224, 184, 77});
    left += HeadSide;
  }
  HostAnimation(m_host.animator, *m_heads).alpha(0, 1).scale(0.6, 1).seconds(0.4).curve(Curve::Overshoot).start();
}

void GiftStage::goDark() {
  m_plays = false;
  m_raised.reset();
  m_film.reset();
  m_heads.reset();
  if (!m_line) return;
  // Moved out of m_line, so that a new gift can bring its own line while this one still fades.
  const auto line = std::make_shared<Owned<HostView>>(std::exchange(m_line, {}));
  HostAnimation(m_host.animator, **line)
      .alpha(1, 0)
      .seconds(0.25)
      .onEnd(m_life, [line](bool) { line->reset(); })
      .start();
}

}  // namespace kx
