/*
 * Builds the sheet with the day's best pair of one game mode, and beside it a page with the best
 * of the modes the server lists. The constructor lays out both pages with placeholder texts and
 * asks for the running mode's best; show() takes the answer and hands its parts to methods of
 * their own. The second page waits hidden to the right of the screen, and turn() slides it in and
 * asks for its rows. Positions on the board are given in the units of Board and multiplied by
 * m_scale, which has to be set before the board is laid out.
 */
#include <array>
#include <memory>
#include <optional>

#include "foundation/page/ScreenMetrics.h"
#include "foundation/widgets/HelpDialog.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/actions/RoomJumps.h"
#include "game_room/core/actions/userCards.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/RoomRows.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/defs/ModeRank.h"
#include "game_room/core/widgets/boardParts.h"
#include "game_room/parts/ranks/ModeRankPages.h"
#include "platform/values/Text.h"
#include "platform/views/HostScrollView.h"

namespace kx::room {
namespace {

// Everything is drawn on a board of this size, which fills the width but for its sides.
constexpr Size Board{345, 393};
constexpr double BoardMargin = 15, BelowTitle = 50, WinnerHeight = 98, RowGap = 10, SheetHeight = 500, SlideTime = 0.25;

std::string nameOf(const Value& user, std::string_view otherwise) {
  const std::string name = user["name"].text();
  return name.empty() ? std::string(otherwise) : cutText(name, 6, "..");
}

// Somebody's picture, with the title of his rank across its lower edge where the content host has one.
class TitledHead {
 public:
  TitledHead(HostView& to, RoomContext& room, double side, Color ground, std::string_view title = "")
      : m_room(room), m_side(side) {
    m_face =
        to.add<HostImageView>().size(side, side).corner(side / 2).border(1.5, white()).background(ground).image("user");
    if (!title.empty()) wear(title);
  }
  HostView& view() const { return *m_face; }
  // Adds a new picture at each call and takes none away, so a head should be given one title. For
  // a side of 82 the picture is 73.8 by 24.6 and reaches 8.2 below the lower edge.
  void wear(std::string_view title) const {
    m_face->add<HostedPicture>()
        .size(m_side * 0.9, m_side * 0.3)
        .centerX()
        .bottom(-m_side * 0.1)
        .show(m_room.resource(title));
  }
  void show(const Value& user) const {
    const UserId kanuid = user["kanuid"].text(), picture = user["avatar"].text();
    if (picture.empty()) {
      m_face->image("user");
    } else {
      showFace(m_room, *m_face, user);
    }
    // The handler holds the room and a copy of the id, not this object, because addBestOfMode()
    // lets its TitledHead go out of scope while the view stays in the row. Without an id an empty
    // function is passed, so no user card opens.
    std::function<void()> tapped;
    if (!kanuid.empty()) tapped = [&room = m_room, kanuid] { openUserCard(room, kanuid, TYPE_ROOM_RANK); };
    m_face->onTap(std::move(tapped));
  }

 private:
  RoomContext& m_room;
  const double m_side;
  Ref<HostImageView> m_face;
};

// A colour that runs into its own shade, under the picture of the content host.
void paintGround(HostView& view, const RoomContext& room, Color color, std::string_view picture) {
  // Red and green keep two fifths and blue three, so the shade is darker and leans to blue: {200,
  // 100, 50} becomes {80, 40, 30}.
  const Color shade{color.red() * 2 / 5, color.green() * 2 / 5, color.blue() * 3 / 5};
  view.corner(12).clip().background(Gradient{{color, shade}, Gradient::TopLeftToBottomRight});
  view.add<HostedPicture>().fill().show(room.resource(picture));
}

// The best of one mode, among those of all.
void addBestOfMode(HostView& column, RoomContext& room, const Value& entry, double scale) {
  const int type = int(entry["type"].num());
  // The type comes from the server; a number outside the known modes adds no row, and modeRank()
  // is not asked for it.
  if (type < 1 || type > int(KXModeRankType::SWEET_HEART)) return;
  const ModeRank& rank = modeRank(KXModeRankType(type));
  HostView& row = column.add<HostView>().width(Dim::match()).height(WinnerHeight * scale);
  paintGround(row, room, rank.placeHoldBgColor, rank.rowBgImage);
  const auto addHead = [&](std::string_view who, std::string_view title, double left) {
    const TitledHead head(row, room, 56 * scale, rank.placeHoldBgColor, title);
    head.show(entry[who]);
    head.view().left(left * scale).centerY();
  };
  // The right head is added first so that the left one lies over it: at scale 1 the left spans 12
  // to 68 and the right 54 to 110, an overlap of 14. The texts start at 122, past both.
  addHead("right", rank.rightIcon, 54);
  addHead("left", rank.leftIcon, 12);

  const double left = 122 * scale;
  const std::string value = entry["value"].text(), shown = value == "0" ? "暂无数据" : value + std::string(rank.numStr);
  row.add<HostLabel>()
      .text(nameOf(entry["left"], "暂无用户"))
      .font(15, Weight::Medium)
      .color(white())
      .left(left)
      .centerY(-11);
  row.add<HostedPicture>().size(12, 12).left(left).centerY(12).show(room.resource(rank.rowSmallIcon), "heart_white");
  row.add<HostLabel>().text(nameOf(entry["right"], "暂无用户")).font(12).color(white(0.8)).left(left + 16).centerY(12);
  row.add<HostLabel>().text(shown).font(14, Weight::Semibold).color(white()).right(14).centerY(8);
  HostedPicture& corner = row.add<HostedPicture>().size(84 * scale, 28 * scale).right(0).top(0);
  corner.show(room.resource(rank.rowRightIcon));
  corner.standIn().add<HostLabel>().text(rank.title).font(11).color(white(0.7)).right(14).top(12);
}

// The sheet: the board of the running mode, and beside it those of all modes.
class KXWolfRoomTheDayFirstView {
 public:
  KXWolfRoomTheDayFirstView(HostView& body, PopoverContainerView& sheet, RoomContext& room, KXModeRankType type)
      : m_room(room),
        m_sheet(sheet),
        m_isAuction(type == KXModeRankType::AUCTION),
        m_rank(modeRank(type)),
        m_help(room.page(), {.imageWidth = 235}) {
    // A column 375 wide gives (375 - 30) / 345 = 1. Sizes are computed once, while building, so
    // this has to come before addBoard().
    m_scale = (room.screen().column - 2 * BoardMargin) / Board.width;
    m_first = body.add<HostView>().fill();
    m_all = body.add<HostView>().fill().shift({room.screen().width, 0}).hidden();
    addTitle(*m_first, m_rank.title, [this] { m_sheet.dismiss(); });
    addIconButton(*m_first, "help_gray", [this] { m_help.show({"day_best_help"}); }).right(0).top(0);
    addBoard();

    addTitle(*m_all, "所有榜单显示", [this] { turn(false); });
    m_list = m_all->add<HostScrollView>()
                 .left(BoardMargin)
                 .right(BoardMargin)
                 .top(BelowTitle)
                 .bottom(0)
                 .indicator(false)
                 .add<HostLinearLayout>()
                 .width(Dim::match())
                 .gap(RowGap * m_scale);
    // No mode is sent along; the answer is taken as that of the running one. A failed or empty
    // answer changes nothing, and the placeholders remain.
    room.api().call(op::getTopRankByMode, {}, m_life, [this](const ApiReply& reply) {
      if (reply.ok && !reply.data.empty()) show(reply.data);
    });
  }

 private:
  static void addTitle(HostView& page, std::string_view title, std::function<void()> back) {
    page.add<HostLabel>().text(title).font(17, Weight::Semibold).color(Ink).centerX().top(14);
    addIconButton(page, "back_dark", std::move(back)).left(0).top(0);
  }

  // ---- The board
  HostView& at(HostView& view, Rect place) const {
    return view.placeAt({place.x * m_scale, place.y * m_scale, place.width * m_scale, place.height * m_scale});
  }
  void addBoard() {
    HostView& board =
        m_first->add<HostView>().size(Board.width * m_scale, Board.height * m_scale).centerX().top(BelowTitle);
    paintGround(board, m_room, m_rank.placeHoldBgColor, m_rank.bgImage);
    at(board.add<HostedPicture>().show(m_room.resource(m_rank.bridgeIcon), "heart"), {147, 46, 51, 36});
    for (std::size_t side = 0; side < 2; ++side) {
      // The sides mirror each other about the middle of the board, 172.5: heads of 82 at 48 and
      // 215 have their centres at 89 and 256. A name is 150 wide and begins 34 before its head,
      // which gives it the same centre: 14 + 75 = 89.
      const double x = side == 0 ? 48 : 215;
      // Built in place inside the optional, since a TitledHead has a reference and a const member
      // and cannot be assigned.
      const TitledHead& head = m_heads[side].emplace(board, m_room, 82 * m_scale, m_rank.placeHoldBgColor,
                                                     side == 0 ? m_rank.leftIcon : m_rank.rightIcon);
      at(head.view(), {x, 26, 82, 82});
      m_names[side] =
          board.add<HostLabel>().text("虚位以待").font(14, Weight::Medium).color(white()).align(Align::Center);
      at(*m_names[side], {x - 34, 118, 150, 20});
    }
    addValueCard(addCard(board, 16, m_rank.leftStrikeIcon));
    addRoomCard(addCard(board, 177.5, m_rank.rightStrikeIcon));
    addYesterday(at(board.add<HostView>().background(white(0.18)), {0, 260, Board.width, 54}));

    HostLinearLayout& all =
        board.add<HostLinearLayout>().across().gap(3).centerX().bottom(22 * m_scale).padding({14, 7, 10, 7});
    all.corner(16).background(white(0.2)).onTap([this] { turn(true); });
    all.add<HostLabel>().text("查看全部榜单").font(13, Weight::Medium).color(white()).centerY();
    all.add<HostImageView>().image("arrow_right").size(12, 12).centerY();
  }
  HostView& addCard(HostView& board, double x, std::string_view caption) const {
    HostView& card = board.add<HostView>().corner(10).background(black(0.18)).border(1, m_rank.insideColor);
    card.add<HostedPicture>().size(62 * m_scale, 18 * m_scale).left(0).top(0).show(m_room.resource(caption));
    return at(card, {x, 154, 151.5, 84});
  }
  void addValueCard(HostView& card) {
    m_noValue = card.add<HostLabel>().text(m_rank.noDataStr).font(13).color(white(0.7)).center();
    // In an auction the value moves up by 10 to leave room for the line of the deal, 20 below the
    // middle.
    m_value = card.add<HostLabel>().color(white()).centerX().centerY(m_isAuction ? -10 : 0);
    m_deal = card.add<HostLinearLayout>().across().gap(5).centerX().centerY(20).gone();
  }
  void addRoomCard(HostView& card) {
    m_noRoom = card.add<HostLabel>().text("暂无房间").font(13).color(white(0.7)).center();
    m_cover = card.add<HostImageView>().size(42, 42).corner(21).left(12).centerY().gone();
    m_roomName = card.add<HostLabel>().font(13, Weight::Medium).color(white()).left(62).marginRight(8).centerY();
    m_playing = card.add<HostLabel>().text("正在游戏").font(11).color(white(0.8)).left(62).centerY(10).gone();
  }
  void addYesterday(HostView& strip) {
    strip.add<HostLabel>().text("昨日最佳").font(13, Weight::Medium).color(white()).left(16).centerY();
    // Heads and value are both set against the right edge. Until there is a value the heads have
    // that place to themselves; showYesterday() moves them to the left when it fills in the text.
    m_before = strip.add<HostLinearLayout>().across().gap(8).right(16).centerY();
    for (auto& head : m_yesterday) head.emplace(*m_before, m_room, 35.5 * m_scale, m_rank.placeHoldBgColor);
    m_valueBefore = strip.add<HostLabel>().font(14, Weight::Bold).color(white()).right(16).centerY();
  }

  // ---- What the server says. What it leaves out stays as it was.
  void show(const Value& best) {
    for (std::size_t side = 0; side < 2; ++side) {
      const Value user = best[side == 0 ? "left" : "right"];
      if (user.empty()) continue;
      m_heads[side]->show(user);
      m_names[side]->text(nameOf(user, "暂无数据"));
    }
    if (const std::string value = best["value"].text(); value != "0") showValue(value);
    if (const Value deal = best["auction_info"]; !deal.empty()) showDeal(deal);
    if (const Value where = best["room_info"]; !where.empty()) showRoom(where);
    if (const Value before = best["prev"]; !before["yesterday_left"]["kanuid"].text().empty()) showYesterday(before);
  }
  // The server shortens numbers; the unit stands smaller beside them.
  void showValue(std::string value) {
    std::string unit;
    for (const std::string_view each : {"万", "亿"}) {
      // The comma ties both steps to the condition: the unit is remembered, then cut off by its
      // length in bytes. "12.5万" leaves "12.5" and "万"; "980" has no unit and stays whole.
      if (value.ends_with(each)) unit = each, value.resize(value.size() - each.size());
    }
    m_noValue->gone();
    m_value->text(StyledText()
                      .add(value, white(), 24, Weight::Bold)
                      .add(unit, white(), 14, Weight::Bold)
                      .add(m_rank.numStr, white(0.8), 11));
  }
  // The no-data text goes outside auctions too, but the line with type and time is built only for
  // them. It is emptied first, so that another call would not add to the former one.
  void showDeal(const Value& deal) {
    m_noValue->gone();
    if (!m_isAuction) return;
    m_deal->gone(false).removeAll();
    if (const std::string type = deal["type"].text(); !type.empty()) {
      m_deal->add<HostLabel>()
          .text(type)
          .font(10, Weight::Medium)
          .color(white())
          .padding({6, 2, 6, 2})
          .corner(8)
          .background(Rose);
    }
    m_deal->add<HostLabel>().text(deal["time"].text()).font(11).color(white(0.8)).centerY();
  }
  void showRoom(const Value& where) {
    const bool plays = where["status"].num() == 1;
    m_noRoom->gone();
    m_roomName->text(where["name"].text()).centerY(plays ? -10 : 0);
    m_playing->gone(!plays);
    // Stays empty unless the room is playing, so that otherwise a tap on the cover enters no room.
    // The jump is kept by value, as the handler runs after this method has returned.
    std::function<void()> enter;
    if (plays) {
      enter = [this, jump = Jump{where["gotoUrl"].text(), where["roomid"].text()}] {
        m_sheet.dismiss();
        jumptoOtherRoom(m_room, jump);
      };
    }
    m_cover->gone(false).image(where["cover"].text()).onTap(std::move(enter));
  }
  void showYesterday(const Value& before) {
    m_yesterday[0]->show(before["yesterday_left"]);
    m_yesterday[1]->show(before["yesterday_right"]);
    if (m_isAuction) m_yesterday[0]->wear(m_rank.leftIcon);
    if (!m_isAuction || !before["value"]) return;
    m_before->left(84);
    m_valueBefore->text(before["value"].text() + std::string(m_rank.numStr));
  }

  // ---- All modes
  void turn(bool toAll) {
    const double width = m_room.screen().width;
    HostView &next = toAll ? *m_all : *m_first, &last = toAll ? *m_first : *m_all;
    m_room.page().animate(next.hidden(false)).x({}, 0).seconds(SlideTime).start();
    // Hidden, since on a phone that is unfolded it would look out at the side.
    const auto gone = [&last](bool finished) {
      if (finished) last.hidden();
    };
    m_room.page().animate(last).x({}, toAll ? -width : width).seconds(SlideTime).onEnd(m_life, gone).start();
    if (!toAll) return;
    // Asked anew at each turn to the list. The old rows go only when a good answer is there, so a
    // failed request leaves them in place.
    m_room.api().call(op::getTopRankAll, {}, m_life, [this](const ApiReply& reply) {
      if (!reply.ok) return;
      m_list->removeAll();
      for (const Value& entry : reply.reply["data"].items()) addBestOfMode(*m_list, m_room, entry, m_scale);
    });
  }

  RoomContext& m_room;
  PopoverContainerView& m_sheet;
  const bool m_isAuction;
  const ModeRank& m_rank;
  HelpDialog m_help;
  double m_scale = 1;
  Ref<HostView> m_first, m_all;
  std::array<std::optional<TitledHead>, 2> m_heads, m_yesterday;
  std::array<Ref<HostLabel>, 2> m_names;
  Ref<HostLabel> m_noValue, m_value, m_noRoom, m_roomName, m_playing, m_valueBefore;
  Ref<HostLinearLayout> m_deal, m_before, m_list;
  Ref<HostImageView> m_cover;
  // Declared last and so destroyed first, ahead of the views that the callbacks given this
  // lifetime write to.
  Lifetime m_life;
};

}  // namespace

PopoverContainerView& showModeRankPage(RoomContext& room, KXModeRankType type) {
  // At scale 1 the sheet is 500 high: 50 for the title and 393 for the board leave 57 below.
  return openBoard<KXWolfRoomTheDayFirstView>(room, SheetHeight * room.screen().scale, type);
}

}  // namespace kx::room
