/*
 * Offers pages on which one row of a list is picked and saved, one for the room's game and one for
 * its related group. The shared base turns a tap into `choose`, then redraws the list and enables
 * the button according to `hasChanged`. A saved event for the page's key goes through `take` to
 * the same redraw, so the page follows changes made elsewhere. Each derived page keeps the value
 * in force apart from the chosen one, and sends the choice in its `save`.
 */
#include <utility>
#include <vector>

#include "foundation/events/EventBus.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/SettingRows.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/defs/RoomColors.h"
#include "game_room/parts/settings/SettingsRow.h"
#include "game_room/parts/settings/changeRoomMode.h"
#include "game_room/parts/settings/panelItems.h"
#include "game_room/parts/settings/settingEvents.h"
#include "game_room/parts/settings/settingsPages.h"
#include "platform/views/HostTableView.h"

namespace kx::room {
namespace {

// A page with a list of which one row is chosen, and a button that sends the choice.
class ChoicePage : public SettingsPage {
 public:
  // `key` is the setting whose saved events this page follows; events with another key are
  // ignored.
  ChoicePage(const SettingsPlace& place, std::string_view title, std::string_view key,
             double rowHeight = SettingsRow::Height)
      : SettingsPage(place, title) {
    addLeave(Leave::Cancel);
    addAction("保存", [this] { save(); });
    // These callbacks reach virtual methods of the derived class, which is not yet built while
    // this constructor runs. The derived pages therefore reload the table themselves once they
    // have their rows.
    m_table = body().add<HostTableView>().fill().rows<SettingsRow>(
        life(), [this] { return count(); }, [this](SettingsRow& row, int at) { fillRow(row, at); }, rowHeight);
    m_table->onRowTap(life(), [this](int row) {
      choose(row);
      showChoice();
    });
    room().events().on<RoomSettingSaved>(life(), [this, key](const RoomSettingSaved& saved) {
      if (saved.key != key) return;
      take(saved.value);
      showChoice();
    });
  }

 protected:
  HostTableView& table() const { return *m_table; }
  virtual int count() const = 0;
  virtual void fillRow(SettingsRow& row, int at) const = 0;
  virtual void choose(int at) = 0;
  virtual void take(const Value& saved) = 0;  // an earlier choice has come true
  virtual bool hasChanged() const = 0;
  virtual void save() = 0;

 private:
  // Both have to follow a change of the chosen or the current value: the marks are drawn by
  // `fillRow`, and the button depends on the difference between the two.
  void showChoice() {
    enableAction(hasChanged());
    m_table->reload();
  }

  Ref<HostTableView> m_table;
};

class KXWolfRoomCpnSetSelectGMView final : public ChoicePage {
 public:
  KXWolfRoomCpnSetSelectGMView(const SettingsPlace& place, GameType running, const Value& hidden)
      : ChoicePage(place, "选择游戏", "type", 73), m_running(running), m_chosen(running) {
    for (const GameMode& game : games()) {
      // Keeps pointers into the list that `games()` returns, so its entries must outlive the page.
      if (game.isOffered() && isGameOffered(room(), game.type, running, hidden)) m_games.push_back(&game);
    }
    table().reload();
  }

 private:
  int count() const override { return int(m_games.size()); }
  void fillRow(SettingsRow& row, int at) const override {
    const GameMode& game = *m_games[std::size_t(at)];
    row.show(game.gameIcon, game.gameName(), game.gameDes);
    row.mark(game.type == m_chosen);
  }
  void choose(int at) override { m_chosen = m_games[std::size_t(at)]->type; }
  void take(const Value& saved) override {
    const GameType now = gameType(saved);
    // Has to be asked before `m_running` changes. With game 1 running and 1 chosen, a saved 2
    // moves the choice to 2 as well. With 3 chosen, a saved 2 leaves the choice at 3, still to be
    // saved; a saved 3 makes both equal and disables the button.
    if (!hasChanged()) m_chosen = now;
    m_running = now;
  }
  bool hasChanged() const override { return m_chosen != m_running; }

  void save() override {
    // The game is copied when the button is tapped, so choosing another row while the question is
    // open doesn't change what is sent. The page closes only once the server has agreed.
    confirmGameChange(room(), m_chosen, "", life(),
                      [this, game = m_chosen] { changeRoomMode(room(), game, life(), [this] { closeSelf(); }); });
  }

  GameType m_running, m_chosen;
  std::vector<const GameMode*> m_games;
};

class KXWolfRoomCpnSetRelRoomView final : public ChoicePage {
 public:
  KXWolfRoomCpnSetRelRoomView(const SettingsPlace& place, std::string group)
      : ChoicePage(place, "关联群组", "group"), m_current(std::move(group)) {
    m_hint =
        body().add<HostLabel>().text("您当前没有任何群组哦").font(14).color(SETTING_NODATA_HINT_COLOR).center().gone();
    room().api().call(op::getRelRoomList, {}, life(), [this](const ApiReply& reply) {
      m_groups = reply.data["list"];
      m_hint->gone(reply.ok);
      table().reload();
    });
  }

 private:
  int count() const override { return m_groups.size(); }
  void fillRow(SettingsRow& row, int at) const override {
    const Value group = m_groups[at];
    row.show(group["photos"].text(), group["name"].text(), group["sign"].text());
    // Before the first tap only the name of the current group is known, so the mark goes by name;
    // afterwards it goes by the id of the chosen row. Without the check for an empty name, a group
    // without a name would be marked when there is no current one.
    row.mark(m_chosen ? sameId(group["gid"], m_chosen["gid"])
                      : !m_current.empty() && group["name"].text() == m_current);
  }
  void choose(int at) override { m_chosen = m_groups[at]; }
  void take(const Value& saved) override { m_current = saved.text(); }
  // `m_chosen` holds nothing until a row is tapped, so the button stays disabled until then.
  bool hasChanged() const override { return m_chosen && m_chosen["name"].text() != m_current; }
  void save() override {
    // The server gets the id, while the saved event carries the name, because `take` and
    // `hasChanged` compare names.
    sendChange(op::setRelRoomList, Value::map({{"gid", m_chosen["gid"]}}), {"group", m_chosen["name"].text()});
  }

  std::string m_current;
  Value m_groups, m_chosen;
  Ref<HostLabel> m_hint;
};

}  // namespace

void chooseRoomGame(const SettingsPlace& place, GameType running, const Value& hiddenGames) {
  place.container.add<KXWolfRoomCpnSetSelectGMView>(place, running, hiddenGames);
}
void chooseRelatedGroup(const SettingsPlace& place, const std::string& group) {
  place.container.add<KXWolfRoomCpnSetRelRoomView>(place, group);
}

}  // namespace kx::room
