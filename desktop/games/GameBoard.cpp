/*
 * Keeps a copy of the server's table and shows it as a card of players, buttons and results.
 * Answers to the timer's questions and to the player's moves both go through take(), which
 * replaces the copy, draws the card anew and then tells the listener what differs from the copy
 * before. Taps on most buttons only reach the listener, which decides whether to call move(); what
 * is shown changes when the server's answer does. Closing a result is the exception, as that is
 * remembered here alone.
 */
#include "desktop/games/GameBoard.h"

#include <algorithm>
#include <utility>

#include "platform/Host.h"
#include "platform/services/HostHttpClient.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx {
namespace {

// Out is negative so that it differs from the three states that index StatusWords.
enum Status : int { Out = -1, NotReady, Ready, Plays };
constexpr Color Ground{24, 30, 72}, Blue{78, 127, 255}, Gold{224, 184, 77}, Quiet{70, 78, 130};
constexpr double Side = 46;
constexpr int InRow = 4;
constexpr std::string_view StatusWords[] = {"未准备", "已准备", "游戏中"};

std::string winnerOf(const Value& result) { return result["winner"]["name"].text() + "赢了这一局"; }

}  // namespace

GameBoard::GameBoard(Host& host, HostView& place, const Insets& margins, const std::string& service, std::string self,
                     News news)
    : m_host(host), m_self(std::move(self)), m_news(std::move(news)), m_http(host.makeHttp()), m_watch(host.loop, 1) {
  m_http->setBaseUrl(service);
  m_board = place.add<HostView>().left(margins.left).right(margins.right).top(margins.top).bottom(margins.bottom);
  HostLinearLayout& card = m_board->add<HostLinearLayout>().left(16).right(16).top(8);
  m_column =
      card.background(Ground.withAlpha(0.92)).corner(16).border(1, white(0.12)).padding({16, 18, 16, 18}).gap(14);
  m_column->contentGravity({Align::Center, Align::Start}).swallow();
  m_watch.start([this] { ask("table", Value::map()); });
  // The first question does not wait for the timer.
  ask("table", Value::map());
}

GameBoard::~GameBoard() = default;

// ---- The maker's server

void GameBoard::move(std::string_view what, bool on) { ask("move", Value::map({{"what", what}, {"on", int(on)}})); }

void GameBoard::ask(std::string_view path, const Value& fields) {
  m_http->post("vas/game/makers/" + std::string(path), fields, m_life, [this](const HttpReply& reply) {
    // A failed reply leaves the table as it was; the timer asks again anyway.
    if (reply.ok) take(reply.data["data"]);
  });
}

void GameBoard::take(const Value& table) {
  // Most answers to a regular question bring nothing new. Without this the card would be rebuilt
  // on each of them.
  if (Value::sameContent(table, m_table)) return;
  // The new table has to be in place before the next two calls, since both read m_table.
  const Value before = std::exchange(m_table, table);
  draw();
  tellChanges(before);
}

Value GameBoard::own(const Value& table) const {
  // The own id may be of either kind, so both are compared. The same search works on a "result",
  // which has "players" of its own.
  for (const Value& player : table["players"].items()) {
    if (sameId(player["uid"], m_self) || sameId(player["kanuid"], m_self)) return player;
  }
  return {};
}

int GameBoard::ownStatus(const Value& table) const {
  const Value player = own(table);
  return player ? int(player["status"].whole()) : Out;
}

// Compares the two tables field by field. A listener may end this board while it is told
// something, so the values are taken out before the first call and the life sign is asked before
// each one. The order matters to listeners: the game comes first, and a player who goes from Ready
// to Plays is told as "ready" off, then "playing" on.
void GameBoard::tellChanges(const Value& before) {
  const LifeSign alive = m_life;
  const int was = ownStatus(before), is = ownStatus(m_table);
  const auto tell = [&](std::string_view state, const Value& now) {
    if (alive.on()) m_news.changed(state, now);
  };
  const Value game = m_table["game"], captain = m_table["captain"], result = m_table["result"];
  const bool runs = m_table["running"].flag();
  if (!Value::sameContent(before["game"], game)) tell("game", game);
  // The table starts as an empty map, so the first answer tells no round as begun or ended.
  if (!before.empty() && before["running"].flag() != runs) tell("running", runs);
  if ((was == Out) != (is == Out)) tell("in", is != Out);
  if ((was == Ready) != (is == Ready)) tell("ready", is == Ready);
  if ((was == Plays) != (is == Plays)) tell("playing", is == Plays);
  if (!(before["captain"] == captain)) tell("captain", Value::map({{"uid", captain}}));
  // The result may stay in the table for many answers. It is told once, when it appears, and only
  // to someone who was playing in the table before.
  if (was == Plays && result && !before["result"]) tell("result", result);
}

std::vector<std::string> GameBoard::players() const {
  std::vector<std::string> ids;
  for (const Value& player : m_table["players"].items()) ids.push_back(player["uid"].text());
  return ids;
}

// ---- The table

void GameBoard::draw() {
  // Everything is built from nothing, including the button that may have led here.
  m_column->removeAll();
  const std::string name = m_table["game"]["gameName"].text("小游戏");
  m_column->add<HostLabel>().text(name).font(18, Weight::Semibold).color(white());
  m_column->add<HostLabel>().text("游戏画面属于合作方，这里用一张牌桌代替").font(11).color(white(0.5)).marginTop(-8);
  const Value result = m_table["result"];
  // The own result covers the players until it is closed. Round 1 is shown while m_seenResult is
  // 0; closing it sets 1, and the same result stays hidden until a result with another round
  // comes.
  const bool showsResult =
      !isToldByRoom() && own(result) && ownStatus(m_table) != Out && result["round"].whole() != m_seenResult;
  if (showsResult) {
    drawResult();
  } else {
    drawPlayers();
  }
  // Someone who was not in that round gets one line beneath the players in place of the result,
  // and only until the next round runs.
  const bool hasWatched = !isToldByRoom() && result && !own(result) && !m_table["running"].flag();
  if (hasWatched) m_column->add<HostLabel>().text(winnerOf(result)).font(13).color(Gold);
  if (!showsResult) drawButtons();
  if (isToldByRoom()) drawLinks();
}

// Where the room tells of the game, its seats show whoever leads as ready.
bool GameBoard::isReadyByItself(const Value& player) const {
  return isToldByRoom() && sameId(player["uid"], m_table["captain"]);
}

void GameBoard::drawPlayers() {
  HostLinearLayout* row = nullptr;
  int count = 0;
  for (const Value& player : m_table["players"].items()) {
    // Starts a new row at the players 0, 4, 8 and so on.
    if (count++ % InRow == 0) row = &m_column->add<HostLinearLayout>().across().gap(14);
    HostLinearLayout& place = row->add<HostLinearLayout>().width(62).contentGravity({Align::Center, Align::Start});
    const bool leads = sameId(player["uid"], m_table["captain"]);
    place.add<HostImageView>()
        .image(player["avatar"].text())
        .size(Side, Side)
        .corner(Side / 2)
        .border(leads ? 2 : 1, leads ? Gold : white(0.2))
        .onTap([this, player] { m_news.tapped(player); });
    place.add<HostLabel>().text(player["name"].text()).font(11).color(white(0.9)).maxWidth(60).marginTop(4);
    // Keeps the index within StatusWords whatever number the server sends: -1 is shown as 0, and 5
    // as 2.
    const int shown = std::clamp(int(player["status"].whole()), 0, 2);
    const std::size_t status = shown == NotReady && isReadyByItself(player) ? Ready : shown;
    place.add<HostLabel>().text(StatusWords[status]).font(10).color(status ? Gold : white(0.5)).marginTop(1);
  }
  if (count == 0) m_column->add<HostLabel>().text("还没有人加入").font(13).color(white(0.6));
}

void GameBoard::drawResult() {
  const Value result = m_table["result"];
  const bool won = sameId(result["winner"]["uid"], own(m_table)["uid"]);
  m_column->add<HostImageView>().image("trophy").size(54, 54);
  m_column->add<HostLabel>().text(won ? "你赢了这一局" : winnerOf(result)).font(15, Weight::Medium).color(Gold);
  HostLinearLayout& row = m_column->add<HostLinearLayout>().across().gap(12);
  // The round is kept from the time of drawing, so that a tap closes the result that was on show.
  // It has to be marked as seen before draw(), or the result would be drawn again.
  const auto close = [this, round = int(result["round"].whole())](std::string_view button) {
    return [this, round, button] {
      m_seenResult = round;
      draw();
      press(button);
    };
  };
  addButton(row, "关闭", Quiet, close("close"));
  addButton(row, "再来一局", Blue, close("again"));
}

// Out offers only joining. Everyone else can leave; beyond that, who plays can end the round, and
// while others play there is nothing more. Before a round one gets ready or takes it back, and the
// captain can start once he counts as ready.
void GameBoard::drawButtons() {
  HostLinearLayout& row = m_column->add<HostLinearLayout>().across().gap(12);
  const auto pressing = [this](std::string_view button) { return [this, button] { press(button); }; };
  const int status = ownStatus(m_table);
  if (status == Out) return addButton(row, "加入游戏", Blue, pressing("join"));
  addButton(row, "离开", Quiet, pressing("leave"));
  // This one goes straight to the server, without asking the listener.
  if (status == Plays) return addButton(row, "结束这局", Blue, [this] { move("playing", false); });
  if (m_table["running"].flag()) return;
  // A captain who is ready by himself has nothing to confirm or take back, so he sees only "开始"
  // beside "离开".
  const bool isAsked = !isReadyByItself(own(m_table));
  if (status == NotReady && isAsked) return addButton(row, "准备", Blue, pressing("ready"));
  if (isAsked) addButton(row, "取消准备", Quiet, pressing("cancelReady"));
  if (sameId(m_table["captain"], own(m_table)["uid"])) addButton(row, "开始", Blue, pressing("start"));
}

void GameBoard::drawLinks() {
  HostLinearLayout& row = m_column->add<HostLinearLayout>().across().gap(28);
  for (const auto& [text, button] : {std::pair{"排行榜", "ranks"}, {"游戏战绩", "records"}})
    row.add<HostLabel>().text(text).font(12).color(white(0.7)).onTap([this, button] { press(button); });
}

void GameBoard::addButton(HostLinearLayout& row, std::string_view text, Color ground, std::function<void()> tapped) {
  HostLabel& button = row.add<HostLabel>().text(text).font(14, Weight::Medium).color(white()).align(Align::Center);
  // What it does may draw the table anew, and end this button.
  button.size(92, 38).corner(19).background(ground).onTap(
      [this, tapped = std::move(tapped)] { m_host.loop.post(m_life, tapped); });
}

}  // namespace kx
