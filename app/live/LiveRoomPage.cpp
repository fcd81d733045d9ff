/*
 * Shows one live stream and keeps it up to date by asking the service again and again. ask() posts
 * the streamer's id, take() stores the answer in m_stream and lets show() repaint when the stream
 * has begun or ended, and talk() writes the lines that came along, one after the other, before it
 * asks anew. Each step starts at most one next step, so m_stream isn't replaced while its lines
 * are still being said. Timers, requests and window events are all bound to m_life.
 */
#include "app/live/LiveRoomPage.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HostVideoPlayer.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

constexpr Color Pink(243, 28, 121), LightPink(255, 158, 196);
constexpr double BarHeight = 44, Side = 15, FilmTop = 70;
constexpr double Patience = 5;       // before it asks again when no answer has come, or whether he streams again
constexpr double ShortestPause = 1;  // between two lines, whatever an answer says of it
constexpr int MostLines = 5;

}  // namespace

// build() has to come before ask(), because take() and show() write into the views without
// checking that they exist. The base address, too, must be set before the first request.
LiveRoomPage::LiveRoomPage(PageHost& page, std::string service)
    : m_page(page), m_http(page.host()), m_streamer(page.window().params()["urlParams"]["kanuid"]) {
  m_http.setBaseUrl(std::move(service));
  build();
  page.window().onSize(m_life, [this](Size screen) { placeFilm(screen); });
  ask();
  // A host without a video player leaves m_film null, hence the check here and wherever else the
  // film is touched.
  page.window().onDisappear(m_life, [this] {
    if (m_film) m_film->player().pause();
  });
  // Resumes only while the last answer says that the stream is live; otherwise coming back to the
  // page would start a film that show() has stopped.
  page.window().onAppear(m_life, [this] {
    if (const auto& quitVoice = m_page.host().nimbus.quitPlay) quitVoice();  // of a post
    if (m_film && m_stream["isLive"]) m_film->player().resume();
  });
}

void LiveRoomPage::build() {
  PageWindow& window = m_page.window();
  const double top = m_page.host().system.statusBarHeight;
  window.background(Color(18, 15, 48)).statusBarLight(true);
  m_ground = window.add<HostImageView>().fill().blur(40).alpha(0.5);

  HostLinearLayout& column = window.add<HostLinearLayout>().left(0).right(0).top(top + FilmTop);
  // Cover, film and the notice of the end are added to the stage in this order, so that the film
  // hides the cover and the notice lies over both.
  m_stage = column.add<HostView>().centerX();
  m_cover = m_stage->add<HostImageView>().fill();
  if (const auto& make = m_page.host().makeVideoPlayer) {
    m_film = make();
    m_film->fill().touchable(false);
    m_film->player().mute(true);
    m_film->player().loops(MediaPlayer::Forever);
    m_stage->insert(m_film);
  }
  m_end = m_stage->add<HostLabel>().text("直播已结束").font(17, Weight::Medium).color(white()).align(Align::Center);
  m_end->fill().background(black(0.6)).gone();

  HostLinearLayout& bar = window.add<HostLinearLayout>().across().gap(8).left(Side).top(top + 10).height(BarHeight);
  bar.padding({5, 0, 8, 0}).corner(BarHeight / 2).background(black(0.3));
  bar.onTap([this] { m_page.host().navigator.open("[主播主页|url|https://pages.starnight.example/streamer]"); });
  m_face = bar.add<HostImageView>().size(34, 34).corner(17).centerY();
  HostLinearLayout& words = bar.add<HostLinearLayout>().gap(2).centerY();
  m_name = words.add<HostLabel>().font(14, Weight::Medium).color(white()).maxWidth(120);
  m_audience = words.add<HostLabel>().font(11).color(white(0.7));
  m_follow = bar.add<HostLabel>().text("关注").font(13, Weight::Medium).color(white()).align(Align::Center).centerY();
  m_follow->size(52, 28).corner(14).background(Pink).marginLeft(6).gone().onTap([this] { follow(); });
  HostView& cross = window.add<HostView>().size(BarHeight, BarHeight).right(Side - 8).top(top + 10);
  cross.onTap([this] { m_page.close(); }).add<HostImageView>().image("close").size(20, 20).center();

  m_title = column.add<HostLabel>().font(18, Weight::Semibold).color(white()).lines(2).lineSpacing(4);
  m_title->marginLeft(Side).marginRight(Side).marginTop(16);
  m_city = column.add<HostLabel>().font(13).color(white(0.6)).marginLeft(Side).marginTop(8);
  m_lines = window.add<HostLinearLayout>().gap(6).left(Side).right(80).bottom(window.homeBarHeight() + 20);
}

// As large as the screen lets it be, with room for words below.
void LiveRoomPage::placeFilm(Size screen) {
  constexpr double Words = 270;
  // The side is the screen's width unless the height is scarcer. With a status bar of 44, a screen
  // of 375 x 812 leaves 812 - 44 - 70 - 270 = 428, so the side is 375; at a height of 700 it would
  // be 316.
  const double side = std::min(screen.width, screen.height - m_page.host().system.statusBarHeight - FilmTop - Words);
  m_stage->size(side, side);
}

// What is written in the next minutes comes along. When all of that has been said, it asks for more.
void LiveRoomPage::ask() {
  m_http.post("qp/home/living/room", Value::map({{"kanuid", m_streamer}}), m_life, [this](const HttpReply& reply) {
    if (reply.ok) return take(reply.data["data"]);
    // Only while nothing has been shown yet. A later failure stays silent, as the page still has
    // its last answer to show.
    if (!m_stream) m_page.toast(reply.error["errmsg"].text("网络好像有点问题"));
    // Only a negative errcode leads to another try here; a refusal by the service itself isn't
    // repeated.
    if (reply.error["errcode"].whole() < 0) m_page.after(Patience, m_life, [this] { ask(); });  // no answer came
  });
}

void LiveRoomPage::take(const Value& stream) {
  // Must be worked out before m_stream is overwritten. The first answer is always new; after that
  // only a change of isLive is, so a second answer about a running stream doesn't start its film
  // again.
  const bool isNew = !m_stream || m_stream["isLive"].flag() != stream["isLive"].flag();
  m_stream = stream;
  if (isNew) show(stream);
  // Set with each answer and not in show(), because this text changes while isLive stays the same:
  // the audience during a stream, and afterwards the words about when it was.
  m_audience->text(stream[stream["isLive"].flag() ? "audience" : "last"].text());
  if (stream["isLive"]) return talk(0);
  m_page.after(Patience, m_life, [this] { ask(); });
}

void LiveRoomPage::show(const Value& stream) {
  const std::string cover = stream["cover"].text();
  const bool isLive = stream["isLive"].flag();
  m_ground->image(cover);
  m_cover->image(cover);
  m_face->image(stream["face"].text());
  m_name->text(stream["name"].text());
  m_title->text(stream["title"].text());
  m_city->text(stream["city"].text());
  m_follow->gone(stream["follow"].flag());
  m_end->gone(isLive);
  if (!m_film) return;
  // Without its film the stage shows the cover, which lies beneath.
  m_film->gone(!isLive);
  if (isLive) return m_film->play(stream["film"].text());
  m_film->stop();
}

void LiveRoomPage::talk(int line) {
  const Value all = m_stream["talk"];
  if (all.empty()) return;
  if (line >= all.size()) return ask();
  write(all[line]);
  // A pause of -1 or a missing one becomes 1 second, so an answer with a single line can't make
  // the page ask without rest.
  m_page.after(std::max(all[line]["pause"].num(), ShortestPause), m_life, [this, line] { talk(line + 1); });
}

// The oldest make room.
void LiveRoomPage::write(const Value& line) {
  // Removed before the new row is added, so there are never more than MostLines rows: the sixth
  // line pushes out the first.
  if (m_lines->children().size() >= MostLines) m_lines->children()[0]->removeFromParent();
  HostLinearLayout& row = m_lines->add<HostLinearLayout>().across().gap(6).padding({10, 6, 10, 6}).corner(13);
  row.background(black(0.25));
  const Color name = line["isStreamer"] ? LightPink : white(0.6);
  row.add<HostLabel>().text(line["from"].text()).font(13).color(name).priority(1);
  row.add<HostLabel>().text(line["text"].text()).font(13).color(white()).lines(2);
  m_page.animate(row).alpha(0, 1).seconds(0.3).start();
  m_audience->text(line["audience"].text());
}

void LiveRoomPage::follow() {
  // The flag is set by the first tap and cleared by the reply, whether good or bad, so taps in
  // between send nothing and a failed try can be repeated.
  if (std::exchange(m_asksToFollow, true)) return;
  m_http.post("qp/home/living/follow", Value::map({{"remoteid", m_streamer}, {"src", "room"}}), m_life,
              [this](const HttpReply& reply) {
                m_asksToFollow = false;
                const Value answer = reply.data["data"];
                const bool follows = reply.ok && answer["status"].flag();
                m_follow->gone(follows);
                // A refusal shows the service's own msg; the fixed words stand in when there is
                // none, as when no answer came.
                m_page.toast(follows ? "关注成功" : answer["msg"].text("网络好像有点问题"));
              });
}

// The address is captured by value, since the pages are made long after this call has returned.
void addLiveRoom(Host& host, const std::string& service) {
  host.navigator.add("goto_live_room",
                     [service](PageHost& page) { return std::make_unique<LiveRoomPage>(page, service); });
}

}  // namespace kx
