/*
 * Puts an offer to follow fellow players between the wish to leave and the leaving. In Billiard
 * and SudGame the list of players is fetched first; in other games, or when the list is empty or
 * fails, goOn runs at once. Otherwise a dialog opens whose quit button calls leave. While the
 * answer or a quiet moment is awaited, m_asked holds the time of the request, and pressedAgain can
 * cut the waiting short. Each way out clears m_asked, which marks that nothing is pending.
 */
#include "game_room/page/leaving/KXWolfRoomQuitRoomPresenter.h"

#include <string>
#include <utility>
#include <vector>

#include "foundation/color/palette.h"
#include "foundation/logs/RecordUtils.h"
#include "foundation/page/leadOn.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/ModeRows.h"
#include "game_room/core/api/roomCalls.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "platform/Host.h"
#include "platform/views/HostDialog.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostTableView.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

// Counted in seconds from the request: asked at 10, a press at 12.9 is ignored and one at 13 goes
// on.
constexpr double Patience = 3;  // before, a second press means the first
constexpr Color Pink{255, 99, 148}, Gray{198, 198, 198}, ListGround{247, 247, 249};
// The fields that all records of this dialog share; each use copies it and adds its own id and
// arguments.
const StatisticRecord Popup{.page = "wolf.subgame_room", .action = "content.finish_game_follow_popup"};

// The constructor lays out the views once, and show fills them for a player. It sets both outcomes
// of each choice, colours included, so a row filled again keeps nothing from before.
class PlayerRow {
 public:
  explicit PlayerRow(HostView& cell) {
    cell.height(55);
    HostView& head = cell.add<HostView>().size(35, 35).left(10).centerY();
    m_avatar = head.add<HostImageView>().fill().corner(17.5).background(Gray);
    m_sex = head.add<HostImageView>().size(16, 16).corner(8).right(0).bottom(0);
    m_name = cell.add<HostLabel>().font(14).color(Ink).width(150).left(52).centerY();
    m_follow = cell.add<HostLabel>()
                   .font(12)
                   .color(white())
                   .align(Align::Center)
                   .size(47, 25)
                   .corner(12.5)
                   .right(10)
                   .centerY();
  }
  void show(const RoomContext& room, const Value& player, std::function<void()> follow) {
    // A state of 1 means followed. FollowDialog writes the same number after a successful call and
    // then has the row drawn again.
    const bool isFollowed = player["state"].num() == 1;
    m_avatar->image(room.bridge().pictureUrl(player["avatar"].text()));
    const bool isMan = player["sex"].text() == "male";
    m_sex->image(isMan ? "sex_m" : "sex_f").background(isMan ? Blue : Pink);
    m_name->text(player["name"].text());
    m_follow->text(isFollowed ? "已关注" : "关注").background(isFollowed ? Gray : Blue).onTap(std::move(follow));
  }

 private:
  Ref<HostImageView> m_avatar, m_sex;
  Ref<HostLabel> m_name, m_follow;
};

}  // namespace

// Works on its own clone of the players, so marking one as followed does not touch the data of the
// reply. The list never grows or shrinks, which keeps a row's index valid until a late answer
// arrives. m_life is declared last and so ends first, before the views that pending answers would
// change.
class KXWolfRoomQuitRoomPresenter::FollowDialog {
 public:
  FollowDialog(RoomContext& room, const Value& players, std::function<void()> leave)
      : m_room(room), m_players(players.clone()), m_leave(std::move(leave)), m_dialog(room.page()) {
    HostView& card = m_dialog.content().size(315, 381.5).background(white()).corner(15);
    card.add<HostLabel>().text("关注TA们，下次一起").font(17).color(Ink).top(40).centerX();
    card.add<HostView>()
        .size(48, 48)
        .right(0)
        .top(0)
        .onTap([this] { m_dialog.dismiss(); })
        .add<HostImageView>()
        .image("close_gray")
        .size(24, 24)
        .center();
    // At 55 a row, the 200 show three players in full and 35 of a fourth, a hint that the list
    // goes on.
    addList(card.add<HostView>().size(265, 200).top(81).centerX().background(ListGround).corner(8));
    addButton(card, "退出房间", Blue, white()).border(1, Blue).left(25).onTap([this] { quit(); });
    m_all = addButton(card, "一键关注", white(), Blue).right(25).onTap([this] { followAll(); });
    m_dialog.show();

    StatisticRecord shown = Popup;
    shown.requireId = "18630";
    shown.args = Value::map({{"room_id", room.store().getRoomId()}, {"game_id", room.store().gameId}});
    recordExposure(room.host(), shown);
  }

 private:
  void addList(HostView& area) {
    m_table = area.add<HostTableView>().fill().rows<PlayerRow>(
        m_life, [this] { return m_players.size(); },
        [this](PlayerRow& row, int at) { row.show(m_room, m_players[at], [this, at] { follow(at); }); });
  }
  static HostLabel& addButton(HostView& card, std::string_view text, Color color, Color ground) {
    return card.add<HostLabel>()
        .text(text)
        .font(16)
        .color(color)
        .align(Align::Center)
        .background(ground)
        .size(120, 50)
        .corner(25)
        .bottom(25);
  }

  void quit() {
    StatisticRecord click = Popup;
    click.requireId = "18631";
    click.args = Value::map(
        {{"room_id", m_room.store().getRoomId()}, {"gameid", m_room.store().gameId}, {"button_text", "退出房间"}});
    recordClick(m_room.host(), click);
    // The card is closed before the leaving starts, and nothing of this object is used after the
    // callback.
    m_dialog.dismiss();
    m_leave();
  }

  void follow(int at) {
    // The record shares its data with the entry in m_players. Setting the state in the answer
    // therefore changes the list, and the reloaded row reads it from there. If the call fails, the
    // row stays as it was and can be tapped again.
    Record player = m_players.part(at);
    quitByFollowUser(m_room, player["kanuid"].text(), FollowTap::One, m_life,
                     [this, player, at](const ApiReply& reply) mutable {
                       if (!reply.ok) return;
                       player.set("state", 1);
                       m_table->reloadRow(at);
                     });
  }

  void followAll() {
    // Joins the ids with commas and leaves out empty ones: "3", "" and "7" become "3,7".
    std::string ids;
    for (const Value& player : m_players.items()) {
      const std::string id = player["kanuid"].text();
      if (!id.empty()) ids += (ids.empty() ? "" : ",") + id;
    }
    quitByFollowUser(m_room, ids, FollowTap::All, m_life, [this](const ApiReply& reply) {
      if (!reply.ok) return;
      for (Record& player : m_players.parts()) player.set("state", 1);
      // The button is switched off only after success, so a failed call can be repeated.
      m_all->text("关注成功").alpha(0.5).enabled(false);
      m_table->reload();
    });
  }

  RoomContext& m_room;
  Record m_players;
  const std::function<void()> m_leave;
  HostDialog m_dialog;
  Ref<HostTableView> m_table;
  Ref<HostLabel> m_all;
  Lifetime m_life;
};

KXWolfRoomQuitRoomPresenter::KXWolfRoomQuitRoomPresenter(RoomContext& room) : m_room(room) {}
// Stands below FollowDialog because unique_ptr needs the whole class to delete it.
KXWolfRoomQuitRoomPresenter::~KXWolfRoomQuitRoomPresenter() = default;

// Both callbacks are stored before anything is asked, since the answer may need either: goOn when
// there is nobody to offer, leave from the dialog.
void KXWolfRoomQuitRoomPresenter::setQuitRoomCallback(std::function<void()> goOn, std::function<void()> leave) {
  m_goOn = std::move(goOn);
  m_leave = std::move(leave);
  const GameType game = m_room.store().getGameMode();
  if (game == GameType::Billiard || game == GameType::SudGame) return requestFollowList();
  m_goOn();
}

// Whatever goes wrong with the offer keeps nobody from leaving.
void KXWolfRoomQuitRoomPresenter::requestFollowList() {
  m_asked = m_room.page().now();
  m_room.api().call(op::quitByFollowList, {}, m_life, [this](const ApiReply& reply) {
    // An answer counts only if the call succeeded and its "ec" is "0". Anything else becomes an
    // empty value, which offer treats like an empty list.
    offer(reply.ok && reply.reply["ec"].text() == "0" ? reply.data["followList"] : Value());
  });
}

// A card that has opened by itself, such as how a round has ended, is read first. Whoever writes, or has gone to
// another page, has thought better of it.
void KXWolfRoomQuitRoomPresenter::offer(const Value& players) {
  constexpr double LookAgain = 0.5;
  PageHost& page = m_room.page();
  const bool stays = !isOnTop(page) || page.window().typing();
  // Looks again every half second with its own copy of the players. If a card is closed after 1.2
  // seconds, the offer opens at the look after 1.5. m_asked stays set meanwhile, so a second press
  // can still end the waiting.
  if (!stays && !isUndisturbed(page)) return page.after(LookAgain, m_life, [this, players] { offer(players); });
  m_asked.reset();
  // Neither callback runs here: the user stays in the room, and leaving has to begin anew.
  if (stays) return;
  if (players.empty()) return m_goOn();
  m_dialog = std::make_unique<FollowDialog>(m_room, players, m_leave);
}

// May be called only while a request is pending, as m_asked is read without a check.
void KXWolfRoomQuitRoomPresenter::pressedAgain() {
  if (m_room.page().now() < *m_asked + Patience) return;
  // Drops the answer or the next look that is still on its way. Otherwise offer would run later
  // and open the dialog, or call goOn a second time.
  m_life.restart();
  m_asked.reset();
  m_goOn();
}

}  // namespace kx::room
