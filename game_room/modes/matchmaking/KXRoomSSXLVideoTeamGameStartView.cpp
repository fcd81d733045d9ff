/*
 * Builds the sheet on which the next game is set up, and sends the choices to the server. Mode,
 * grouping and props are rows of options kept as Section; the mode decides whether grouping is
 * shown, and the grouping whether the members are. Teams are marked on the sheet's own copy of the
 * guests. The start button checks a chosen allotment, sends everything in one request and closes
 * the sheet when the reply is good.
 */
#include "game_room/modes/matchmaking/KXRoomSSXLVideoTeamGameStartView.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <initializer_list>
#include <string_view>

#include "foundation/color/palette.h"
#include "foundation/logs/RecordUtils.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "foundation/widgets/safeClick.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/ShowRows.h"
#include "platform/values/Json.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostScrollView.h"

namespace kx::room {
namespace {

using Guest = KXWolfRoomModeSSXLGuestMode;
using Pool = KXWolfRoomModeSSXLDataPool;

constexpr Color TeamDivider{243, 243, 243};
// Indexed by Guest::Team: NoTeam, Red, Blue.
constexpr Color NameColors[] = {Ink, {255, 24, 133}, Blue};
constexpr int TeamPlayers = 4;
enum Grouping : int { Random, Chosen };

class TeamGameStartView : public Chained<TeamGameStartView, HostLinearLayout> {
 public:
  TeamGameStartView(RoomContext& room, PopoverContainerView& sheet, const std::vector<Guest>& guests, bool hasProps)
      : m_room(room), m_sheet(sheet), m_guests(guests) {
    const ScreenMetrics& screen = room.screen();
    // Four fifths of the screen, but no more than 703: a height of 667 gives 533.6, one of 1000
    // gives 703.
    size(Dim::match(), std::min(0.8 * screen.height, 703.));
    addHead();
    HostScrollView& scroll = add<HostScrollView>().width(Dim::match()).weight(1).bounce(false).indicator(false);
    HostLinearLayout& column =
        scroll.marginBottom(10).add<HostLinearLayout>().width(Dim::match()).padding({15, 0, 15, 0});
    m_modes = addSection(column, "模式选择", {"个人模式", "2V2模式", "1V3模式"}, [this](int row) { chooseMode(row); });
    m_groups = addSection(column, "分组模式", {"随机分组", "指定分组"}, [this](int row) { chooseGrouping(row); });
    m_teams.section = column.add<HostLinearLayout>().width(Dim::match()).gap(14).marginTop(26);
    m_teams.section->add<HostLabel>().text("成员分配").font(15, Weight::Bold).color(Ink);
    m_members = m_teams.section->add<HostLinearLayout>().across().gap(15).height(87);
    // The callback uses m_props, which is assigned when addSection returns; that is early enough,
    // since it runs on a tap and not while the row is built.
    m_props = addSection(
        column, "是否禁用道具", {"禁用", "不禁用"}, [this](int row) { m_props.choose(row); }, 15);
    addPropRules();
    m_props.section->gone(!hasProps);
    addStart(screen);
    // Needs all sections in place, since it hides the members. Grouping is hidden as well, because
    // the sheet opens on the first mode, which has no teams.
    chooseGrouping(Random);
    m_groups.section->gone();
  }

 private:
  // A titled row of options of which one is chosen. m_teams uses just the section view and leaves
  // heading and options empty.
  struct Section {
    Ref<HostLinearLayout> section, heading;
    std::vector<Ref<HostLabel>> options;
    int chosen = 0;
    void choose(int row) {
      chosen = row;
      for (int i = 0; i < int(options.size()); ++i) {
        options[std::size_t(i)]
            ->color(i == row ? Blue : Quiet)
            .border(1.5, i == row ? Blue : TeamDivider)
            .background(i == row ? Blue.withAlpha(0.04) : white());
      }
    }
  };

  void addHead() {
    HostView& head = add<HostView>().size(Dim::match(), 62);
    HostView& close = head.add<HostView>().size(36, 36).left(8).top(8).onTap([this] { m_sheet.dismiss(); });
    close.add<HostImageView>().image("close_gray").size(14, 14).center();
    HostLinearLayout& title = head.add<HostLinearLayout>().across().gap(6).centerX().top(18);
    title.add<HostImageView>().image("set_dark").size(28, 28).centerY();
    title.add<HostLabel>().text("游戏设置").font(21, Weight::Bold).color(Ink).centerY();
  }

  Section addSection(HostView& column, std::string_view title, std::initializer_list<std::string_view> options,
                     const std::function<void(int)>& choose, double gap = 8) {
    Section made;
    made.section = column.add<HostLinearLayout>().width(Dim::match()).gap(14).marginTop(26);
    made.heading = made.section->add<HostLinearLayout>().across().gap(6);
    made.heading->add<HostLabel>().text(title).font(15, Weight::Bold).color(Ink).centerY();
    HostLinearLayout& row = made.section->add<HostLinearLayout>().across().gap(gap);
    // 46 is the column's padding of 15 on both sides and two gaps of 8. A column of 375 gives 329
    // / 3, rounded down to 109, so three cells fit in one row.
    const double width = std::floor((m_room.screen().column - 46) / 3);
    for (const std::string_view option : options) {
      HostLabel& cell =
          row.add<HostLabel>().text(option).font(14, Weight::Semibold).align(Align::Center).size(width, 45).corner(10);
      // The option's number is the count of cells before this one is pushed, thus 0, 1, 2. choose
      // is copied into the handler, because the parameter is gone by the time of a tap.
      cell.onTap([this, &cell, choose, at = int(made.options.size())] {
        safeClick(m_room.page(), cell);
        choose(at);
      });
      made.options.push_back(cell);
    }
    made.choose(0);
    return made;
  }

  void addPropRules() {
    HostView& help = m_props.heading->add<HostView>().size(20, 20).centerY();
    help.add<HostImageView>().image("help_gray").size(16, 16).center();
    help.onTap([this, &help] {
      safeClick(m_room.page(), help);
      m_room.page().toast("禁用幸运珠、超级幸运珠、平底锅、超级平底锅、血瓶等道具", 2);
    });
  }

  void addStart(const ScreenMetrics& screen) {
    HostLabel& start =
        add<HostLabel>().text("开始游戏").font(14, Weight::Bold).color(white()).align(Align::Center).background(Blue);
    start.size(screen.column - 30, 55 * screen.scale).corner(27.5 * screen.scale).centerX();
    start.marginBottom(15 + m_room.bridge().windowBottomMargin());
    start.onTap([this, &start] {
      safeClick(m_room.page(), start);
      begin();
    });
  }

  // ---- Choices

  void chooseMode(int row) {
    // With fewer than four guests no row can be chosen: the sheet stays on the first mode, where
    // grouping is hidden and random.
    if (int(m_guests.size()) < TeamPlayers) return m_room.page().toast("游戏人数不足4人，无法选择", 1.5);
    m_modes.choose(row);
    m_groups.section->gone(row == 0);
    // A new mode drops the earlier allotment, since a split made for 2V2 would not fit 1V3.
    chooseGrouping(Random);
  }

  // Choosing the teams by hand starts from a valid split in the order of the guests: for 2V2 the
  // first two are red, for 1V3 the first one, and the others are blue. Marks set before are
  // overwritten.
  void chooseGrouping(int row) {
    m_groups.choose(row);
    m_teams.section->gone(row == Random);
    if (row == Random) return;
    const int reds = mode() == Pool::Team2V2 ? 2 : 1;
    int place = 0;
    for (Guest& guest : m_guests) guest.team = place++ < reds ? Guest::Red : Guest::Blue;
    showTeams();
  }

  // Draws all members anew, red ones left of the divider and blue ones right of it, so a guest who
  // changes his team also changes sides.
  void showTeams() {
    m_members->removeAll();
    for (const int team : {Guest::Red, Guest::Blue}) {
      if (team == Guest::Blue)
        m_members->add<HostView>()
            .size(10, 50)
            .centerY()
            .add<HostView>()
            .size(1.5, 50)
            .background(TeamDivider)
            .centerX();
      for (Guest& guest : m_guests) {
        if (guest.team == team) addMember(guest);
      }
    }
  }

  void addMember(Guest& guest) {
    HostView& cell = m_members->add<HostView>().size(60, 87);
    cell.add<HostImageView>().image(m_room.bridge().pictureUrl(guest.avatar)).size(60, 60).corner(30);
    cell.add<HostLabel>().text(guest.name).font(13).color(NameColors[guest.team]).maxWidth(60).centerX().bottom(2);
    HostLabel& badge =
        cell.add<HostLabel>().text(guest.team == Guest::Red ? "红" : "蓝").font(11, Weight::Bold).color(white());
    badge.align(Align::Center)
        .size(22, 22)
        .corner(11)
        .border(1.5, white())
        .background(NameColors[guest.team])
        .right(-2)
        .top(0);
    // The handler keeps a reference into m_guests, so that list must not grow or be replaced while
    // the cells exist. Any split can be made here, even four against none; isAllotted judges it at
    // the start. showTeams comes last, as it removes the tapped badge itself.
    badge.onTap([this, &guest] {
      guest.team = guest.team == Guest::Red ? Guest::Blue : Guest::Red;
      showTeams();
    });
  }

  // ---- Start

  int mode() const { return m_modes.chosen + Pool::Single; }

  // Gives the ids as JSON text. All guests are asked for with -1 because 0 is NoTeam and would
  // pick those without a team.
  std::string idsOf(int team) const {  // of all with -1
    Record ids = Value::list();
    for (const Guest& guest : m_guests) {
      if (team < 0 || guest.team == team) ids.add(guest.kanuid);
    }
    return toJson(ids);
  }

  // For 1V3 either colour may be the single one: 1 red and 3 blue pass, as do 3 and 1, while 2 and
  // 2 fail.
  bool isAllotted() const {
    const auto reds = std::ranges::count(m_guests, int(Guest::Red), &Guest::team),
               blues = std::ranges::count(m_guests, int(Guest::Blue), &Guest::team);
    if (mode() == Pool::Team2V2) return reds == 2 && blues == 2;
    return reds + blues == TeamPlayers && (reds == 1 || blues == 1);
  }

  void begin() {
    // Random grouping is not checked, since its members are hidden and nobody could correct them.
    if (m_groups.chosen == Chosen && !isAllotted()) return m_room.page().toast("成员分配不正确，无法开始游戏", 1.5);
    const Value users = idsOf(-1);
    m_room.page().showLoading();
    m_room.api().call(op::startTeamGame,
                      {{"mode", mode()},
                       {"groupType", m_groups.chosen},
                       {"allowProp", m_props.chosen},
                       {"userList", users},
                       {"redTeamList", idsOf(Guest::Red)},
                       {"blueTeamList", idsOf(Guest::Blue)}},
                      m_room.life(),
                      [&room = m_room, sheet = Ref<PopoverContainerView>(m_sheet)](const ApiReply& reply) {
                        room.page().hideLoading();
                        // After a failure the sheet stays open with its choices, so the start can
                        // be pressed again.
                        if (reply.ok) sheet->dismiss();
                      });
    // Recorded as soon as the request is sent, whatever the reply will be.
    recordClick(m_room.host(), {.requireId = "19100",
                                .page = "wolf.room",
                                .action = "content.zerarozed_start_game",
                                .args = Value::map({{"game_mode", mode()},
                                                    {"group_type", m_groups.chosen},
                                                    {"tool_is_banned", m_props.chosen},
                                                    {"user_info", users}})});
  }

  RoomContext& m_room;
  PopoverContainerView& m_sheet;
  // A copy, so the team marks made on this sheet do not touch the guests of the caller.
  std::vector<Guest> m_guests;
  Section m_modes, m_groups, m_teams, m_props;
  Ref<HostLinearLayout> m_members;
};

}  // namespace

PopoverContainerView& showStartSetSubModePage(RoomContext& room, HostView& layer, const std::vector<Guest>& guests,
                                              bool hasProps) {
  PopoverContainerView& sheet = openSheet(room.page(), &layer).ground(black(0.7));
  sheet.panel().corner(10, Corners::Top).clip();
  sheet.panel().add<TeamGameStartView>(room, sheet, guests, hasProps);
  return sheet;
}

}  // namespace kx::room
