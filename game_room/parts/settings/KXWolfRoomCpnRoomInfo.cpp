/*
 * Builds the sheet of the room's settings, with a row for each item and a switch for the barrage.
 * The texts come from m_msgInfo, which starts as a clone of the given settings. Later changes
 * reach it as RoomSettingSaved events or through the watched room name and game; lookUp asks the
 * server and posts what it gets as the same events. A tapped row opens its page while the sheet
 * slides away, and the sheet returns when the page calls back.
 */
#include "game_room/parts/settings/KXWolfRoomCpnRoomInfo.h"

#include <array>
#include <memory>
#include <string>
#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "foundation/widgets/SwitchButton.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomActions.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/EntryRows.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/SettingRows.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/defs/RoomColors.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/parts/settings/settingEvents.h"
#include "game_room/parts/settings/settingsPages.h"
#include "platform/values/Text.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr double InfoHeight = SettingsPage::RoomSetHeight + 25, RowHeight = 50, TapWidth = 70, LabelWidth = 90;
constexpr std::string_view ClosedNotice =
    "游戏房间是缇缇用户公共空间，作为互联网游戏用户，您需遵守《缇缇平台行为规范》《互联网信"
    "息服务管理办法》等相关规定，游戏过程中不得发布或传播违法信息。";

// The values index both labels and m_values, so the order must match labels and ItemCount must
// stay last. A new item also needs its case in open(), where the default is the blacklist.
enum ItemType : std::uint8_t { Room, Psw, RoomCover, Notice, SelectGames, Groups, Managers, BlackHouse, ItemCount };
constexpr std::string_view labels[ItemCount] = {"房间",     "密码",     "房间封面", "公告",
                                                "选择游戏", "关联群组", "管理员",   "小黑屋"};

std::string shortNotice(const std::string& notice) { return cutText(notice, 5, "..."); }

class KXWolfRoomCpnRoomInfo : public Chained<KXWolfRoomCpnRoomInfo, HostView> {
 public:
  KXWolfRoomCpnRoomInfo(RoomContext& room, PopoverContainerView& sheet, const Value& settings)
      : m_room(room),
        m_sheet(sheet),
        m_msgInfo(settings.clone()),
        m_managers(std::make_shared<ListedPeople>(settings["managers"])),
        m_blacks(std::make_shared<ListedPeople>(settings["blacks"])),
        m_moves(room.page()) {
    size(Dim::match(), InfoHeight).onTap([this] { m_sheet.dismiss(); });
    add<HostLabel>().text("房间设置").font(17, Weight::Semibold).color(TITLE_COL).centerX().height(RowHeight).top(0);
    HostLinearLayout& rows = add<HostLinearLayout>().left(0).right(0).top(RowHeight);
    for (int item = 0; item < ItemCount; ++item) addRow(rows, ItemType(item));
    addBarrageRow(rows);
    // Needs the rows and the switch to be built, as it writes into the views that addRow and
    // addBarrageRow have stored.
    updateUI();
    // The watchers look at once, so the counts from the settings give way to those of the lists.
    followList(Managers, *m_managers);
    followList(BlackHouse, *m_blacks);
    m_room.events().on<RoomSettingSaved>(m_life, [this](const RoomSettingSaved& saved) {
      take(saved);
      if (m_isAsking) lookUp();  // the answer that is still on its way is older
    });
    // A lost answer leaves open whether the server has saved the setting, so the server is asked.
    m_room.events().on<RoomSettingLost>(m_life, [this](const RoomSettingLost&) { lookUp(); });
    m_binder.watch([&room] { return room.store().getRoomName(); },  // it is looked at first
                   [this](const std::string& name) {
                     m_msgInfo.set("name", name);
                     showName();
                   });
    m_binder.watch([&room] { return room.store().getGameMode(); },
                   [this](GameType game) {
                     m_msgInfo.set("type", idOf(game));
                     showGame();
                   });
  }

 private:
  // ---- Building
  HostView& addLine(HostLinearLayout& rows, std::string_view label) {
    HostView& row = rows.add<HostView>().width(Dim::match()).height(RowHeight);
    row.add<HostView>().height(0.5).left(SettingsPage::Margin).right(SettingsPage::Margin).top(0).background(LINE_COL);
    row.add<HostLabel>().text(label).font(15).color(SETTING_ITEM_TITLE).left(SettingsPage::Margin).centerY();
    return row;
  }

  void addRow(HostLinearLayout& rows, ItemType item) {
    HostView& row = addLine(rows, labels[item]);
    m_values[item] = row.add<HostLabel>().font(14).color(SETTING_ITEM_INFO_TITLE).right(35).centerY();
    // On a screen 375 wide, the value gets at most 375 - 35 - 90 = 250.
    m_values[item]->maxWidth(m_room.screen().width - 35 - LabelWidth);  // its label stays in sight
    row.add<HostImageView>().image("arrow_right_gray").size(14, 14).right(SettingsPage::Margin).centerY();
    if (item == Room) {
      HostLinearLayout& number = row.add<HostLinearLayout>().across().gap(4).left(52).centerY();
      m_roomId = number.add<HostLabel>().font(12).color(SETTING_ITEM_INFO_TITLE).centerY();
      m_goodNumber = number.add<HostImageView>().image("nobility").size(12, 12).centerY().gone();
    } else if (item == SelectGames) {
      m_game = row.add<HostImageView>().size(16, 16).centerY();
    }
    // Only the right end of the row opens the page, over its full height. It is added last, to lie
    // above the value and the arrow.
    row.add<HostView>().width(TapWidth).right(0).top(0).bottom(0).onTap([this, item] { onTouchOpen(item); });
  }

  void addBarrageRow(HostLinearLayout& rows) {
    HostView& row = addLine(rows, "弹幕开关");
    m_switch = row.add<SwitchButton>(m_room.page(), nullptr).look({44, 26}, AFFIRM_COL, {214, 216, 224});
    m_switch->right(SettingsPage::Margin).centerY().onTap([this] { switchBarrage(); });
  }

  // ---- What it shows
  void updateUI() {
    const Value& info = m_msgInfo;
    // The page under the sheet gets the number too, if one is running.
    if (m_room.running.page) m_room.running.page->showRoomInfo(info["showCid"], info["good"]);
    m_roomId->text("(ID：" + info["showCid"].text() + ")");
    m_goodNumber->gone(info["good"].num() != 1);
    showName();
    showPassword();
    showGame();
    showGroup();
    showCount(Managers, info["manager"].whole());
    showCount(BlackHouse, info["black"].whole());
    // Settings without a barrage entry count as switched on.
    showBarrage(info["barrage"].num(1) == 1);
    // Whether notices are closed is not in the settings. If this call fails, the notice row stays
    // empty until a saved notice comes in.
    m_room.api().call(op::getNoticeSetting, {}, m_life, [this](const ApiReply& reply) {
      if (!reply.ok) return;
      m_noticeClosed = reply.data["noticeSwitch"].num() == 1;
      showNotice();
    });
  }
  // Whatever the key, the record is changed first, because the show methods read from it. A key
  // that none of the rows uses does no harm, as the rows are just written again.
  void take(const RoomSettingSaved& saved) {
    m_msgInfo.set(saved.key, saved.value);
    if (saved.key == "notice") return showNotice();  // until the server's word about notices its row stays empty
    showPassword();
    showGame();
    showGroup();
  }

  void lookUp() {
    // While this is set, a saved setting or a switched barrage starts the question anew, and
    // restarting m_question drops the answer to the old one.
    m_isAsking = true;
    m_question.restart();
    m_room.api().call(op::lookUpRoomSettings, {}, m_question, [this](const ApiReply& reply) {
      // Must be cleared before the posts below: the handler of RoomSettingSaved calls lookUp while
      // it is set, so each answer would lead to another question.
      m_isAsking = false;
      if (!reply.ok) return;
      showBarrage(reply.data["barrage"].num(1) == 1);
      // Posted, not just shown, so that other listeners learn of them as well. The handler above
      // brings them into m_msgInfo.
      for (const std::string_view key : {"password", "notice", "group"})
        m_room.events().post(RoomSettingSaved{key, reply.data[key]});
    });
  }

  void showName() { m_values[Room]->text(cutText(m_msgInfo["name"].text(), 7, "..")); }
  void showPassword() {
    const std::string password = m_msgInfo["password"].text();
    m_values[Psw]->text(password.empty() ? "未设置" : password);
  }
  void showNotice() {
    m_values[Notice]->text(shortNotice(m_noticeClosed ? std::string(ClosedNotice) : m_msgInfo["notice"].text()));
  }
  void showGroup() {
    const std::string group = m_msgInfo["group"].text();
    m_values[Groups]->text(group.empty() ? "无" : group);
  }
  void showGame() {
    const GameType type = gameType(m_msgInfo["type"]);
    // The text has to be set before the icon is placed, since the icon stands to the left of it: a
    // name 60 wide puts it 35 + 60 + 5 = 100 from the right edge.
    m_values[SelectGames]->text(getRoomGameName(type));
    m_game->image(gameMode(type).gameIcon).right(35 + m_values[SelectGames]->naturalWidth() + 5);
  }
  // Only the managers' limit comes from the settings, with 12 if it is missing. Three managers
  // then show as "3/12".
  std::string limitOf(ItemType item) const { return item == Managers ? m_msgInfo["managerLimit"].text("12") : "50"; }
  void showCount(ItemType item, std::int64_t count) {
    m_values[item]->text(std::to_string(count) + "/" + limitOf(item));
  }
  // The list is caught by reference. That holds because m_binder is declared after the lists and
  // is destroyed before them.
  void followList(ItemType item, const ListedPeople& people) {
    m_binder.watch([&people] { return people.left().size(); }, [this, item](int left) { showCount(item, left); });
  }
  void showBarrage(bool on) {
    m_barrage = on;
    m_switch->setOn(on);
  }

  // ---- What it does
  void switchBarrage() {
    // Asks for the opposite of what is shown. m_barrage itself changes only with a good answer, so
    // a second tap before that sends the same status again.
    const int status = m_barrage ? 0 : 1;
    // Bound to the room's life and not to the sheet's: the store learns the new status even if the
    // sheet has been closed meanwhile. So it must not catch this.
    const auto keep = [&switches = m_room.store().switches, status](const ApiReply& reply) {
      if (reply.ok) switches.setRoomBarrage(status);
    };
    m_room.api().call(op::setbarrage, {{"status", status}}, m_room.life(), keep, m_life,
                      [this, status](const ApiReply& reply) {
                        if (reply.ok) showBarrage(status == 1);
                        // After a lost answer the server may or may not have switched. A question
                        // still under way may have been answered before the switch, so it is asked
                        // again too.
                        if (reply.isLost() || m_isAsking) lookUp();
                      });
  }

  // The sheet makes room for its page and comes back when that closes.
  void onTouchOpen(ItemType item) {
    // While notices are closed the row shows the fixed text, so there is nothing of the room's own
    // to edit; the sheet stays where it is.
    if (item == Notice && m_noticeClosed) return m_room.toast("暂不能编辑公告，请稍后再试", 2);
    using Slide = PanelMoves::Slide;
    // The guard ties the way back to this view: a page that closes after the sheet has gone moves
    // nothing. The panel is shown before it slides in, as it was hidden at the end of its way out.
    const SettingsPlace place{m_room, m_sheet, m_life.guard([this] {
                                m_sheet.panel().hidden(false);
                                m_moves.playSlideOutAnimation_RightToLeft(m_sheet.panel(), Slide::InFromLeft);
                              })};
    open(item, place);
    // Hidden only when the slide has ended, or the movement would not be seen.
    m_moves.playSlideOutAnimation_RightToLeft(m_sheet.panel(), Slide::OutToLeft, [this] { m_sheet.panel().hidden(); });
  }

  void open(ItemType item, const SettingsPlace& place) {
    const Value& info = m_msgInfo;
    switch (item) {
      case Room: return editRoomName(place, info["name"].text());
      case Psw: return editRoomPassword(place, info["password"].text());
      case RoomCover: return editRoomCover(place, info["cover"].text());
      case Notice: return editRoomNotice(place, info["notice"].text());
      case SelectGames: return chooseRoomGame(place, gameType(info["type"]), info["hide"]);
      case Groups: return chooseRelatedGroup(place, info["group"].text());
      // The title takes over the count as shown in the row, such as "3/12". The list is shared
      // with the page, so a change in what is left of it also shows in the row here.
      case Managers: return showRoomManagers(place, "房间管理员" + m_values[item]->shownText(), m_managers);
      default: return showRoomBlacklist(place, "房间黑名单" + m_values[item]->shownText(), m_blacks);
    }
  }

  RoomContext& m_room;
  PopoverContainerView& m_sheet;
  // Changed by take() and by the watchers of name and game, then read when a page is opened, so
  // that the page starts with the present value.
  Record m_msgInfo;  // the settings as they are now
  const std::shared_ptr<ListedPeople> m_managers, m_blacks;
  bool m_barrage = true, m_noticeClosed = false;
  std::array<Ref<HostLabel>, ItemCount> m_values;
  Ref<HostLabel> m_roomId;
  Ref<HostImageView> m_goodNumber, m_game;
  Ref<SwitchButton> m_switch;
  PanelMoves m_moves;
  Binder m_binder;
  bool m_isAsking = false;
  // m_question covers only the latest lookUp and is restarted by each; m_life covers all other
  // callbacks of the view and, declared last, ends first.
  Lifetime m_question, m_life;
};

}  // namespace

// Opens at once, since the caller already holds the settings. The panel's upper corners are
// rounded here, as the view draws none itself.
void showRoomSettings(RoomContext& room, const Value& settings) {
  PopoverContainerView& sheet = openSheet(room.page(), &room.layers().getLayerView(LAYER::MIDDLE_LEVEL));
  sheet.panel().corner(16, Corners::Top).add<KXWolfRoomCpnRoomInfo>(room, sheet, settings);
}

}  // namespace kx::room
