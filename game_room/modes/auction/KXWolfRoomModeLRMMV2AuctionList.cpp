/*
 * Builds the sheet that ranks the bidders: a table, a view for when it is empty, and a bar at the
 * bottom with the own place and the button to join. The constructor lays this out and sends one
 * auctionRankList request, whose reply is kept in m_reply. fillData turns the reply into rows and
 * the own bar, and runs again on the kept reply when the gift's skin changes, so a new icon needs
 * no new request.
 */
#include "game_room/modes/auction/KXWolfRoomModeLRMMV2AuctionList.h"

#include <string>
#include <utility>

#include "foundation/color/palette.h"
#include "foundation/text/ShortNumber.h"
#include "foundation/widgets/KXWolfNoDataView.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/ModeRows.h"
#include "game_room/core/widgets/UserRow.h"
#include "game_room/core/widgets/shortNumbers.h"
#include "game_room/modes/auction/KXRoomLRMMV2GamePresenter.h"
#include "game_room/modes/auction/auctionLook.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

constexpr double ListHeight = 567.5, BidderHeight = 73, DividerHeight = 34;
constexpr int LastPlace = 20;  // whoever stands behind it isn't on the board

// What somebody has bid: heat, or the auction's gifts with their number. Whoever is ranked has bid, even if nobody says
// how much.
class BidValue {
 public:
  // The caller says whether the person is ranked for certain: the rows pass true, the own bar
  // false, as its user may not have bid at all.
  BidValue(HostView& parent, double gift, bool isRanked)
      : m_isRanked(isRanked), m_row(parent.add<HostLinearLayout>().across().gap(4)) {
    m_gift = m_row->add<HostImageView>().size(gift, gift).fit(PictureFit::Fit).centerY();
    m_text = m_row->add<HostLabel>().font(12).color(BidPink).centerY();
  }
  HostLinearLayout& view() const { return *m_row; }
  // heatText is a plain function pointer, so a lambda given here can't capture anything. The rows
  // and the own bar shorten heat in different ways.
  void show(const Value& bid, const std::string& gift, std::string (*heatText)(const Value& heat)) {
    const bool isHeat = bid.has("like_value"), isCount = !isHeat && bid.has("gift_num");
    // Heat wins over a gift count if both are told, and shows no picture. A count shows the
    // picture and "x" with the number. With neither, a ranked person gets the picture alone and an
    // unranked one gets nothing.
    m_gift->image(gift).gone(isHeat || !(isCount || m_isRanked));
    m_text->text(isHeat ? heatText(bid["like_value"]) + "火爆值" : isCount ? "x" + shortCount(bid["gift_num"]) : "");
  }

 private:
  const bool m_isRanked;
  Ref<HostLinearLayout> m_row;
  Ref<HostImageView> m_gift;
  Ref<HostLabel> m_text;
};

class BidderRow {
 public:
  BidderRow(HostView& cell, RoomContext& room)
      : m_user(cell, room, UserRowLook{.ranked = true, .nameWidth = 130}), m_value(cell, 42, true) {
    m_value.view().right(15).centerY();
  }
  // The place counts from 1. The mask's name and the missing age are set on the local ListedUser,
  // so the record stays as it came.
  void show(const Value& bidder, int place, const std::string& gift) {
    ListedUser shown = ListedUser::from(bidder);
    if (shown.isMasked()) shown.name = "神秘蒙面人";
    if (!bidder["age"]) shown.age = -1;  // who tells none has none
    m_user.show(shown, place);
    m_value.show(bidder, gift, HBZShortNum);
  }
  HostView& avatar() const { return m_user.avatar(); }

 private:
  UserRow m_user;
  BidValue m_value;
};

}  // namespace

// The first three stand apart from everybody else.
class KXWolfRoomModeLRMMV2AuctionList::Rows : public HostListAdapter {
 public:
  explicit Rows(KXRoomLRMMV2GamePresenter& game) : m_game(game) {}
  // fillData sets the bidders and the gift before it reloads the table, because rows and fill read
  // them from here.
  Value bidders;
  std::string gift;

 private:
  static constexpr int Divider = 3;
  // The divider counts as a row once there is a fourth bidder: 3 bidders make 3 rows, 4 make 5. So
  // a row with index 3, if there is one, is the divider, and reuseId, height and fill can test for
  // the index alone.
  int rows(int) override { return bidders.size() + (bidders.size() > Divider); }
  std::string reuseId(RowAt at) override { return at.row == Divider ? "divider" : "bidder"; }
  Dim height(RowAt at) override { return at.row == Divider ? DividerHeight : BidderHeight; }
  void create(HostCell& cell) override {
    if (cell.reuseId() == "bidder") {
      cell.make<BidderRow>(m_game.room());
    } else {
      cell.add<HostLabel>().text("所有用户").font(12, Weight::Medium).color(Quiet).left(20).centerY();
    }
  }
  void fill(HostCell& cell, RowAt at) override {
    if (at.row == Divider) return;
    // Behind the divider the rows run one ahead of the list: row 2 is bidder 2 at place 3, row 4
    // is bidder 3 at place 4.
    const int place = at.row - (at.row > Divider);
    const Value bidder = bidders[place];
    BidderRow& row = cell.as<BidderRow>();
    row.show(bidder, place + 1, gift);
    // Set at each fill because a reused cell may have shown somebody else. The bidder is captured
    // by value, so the tap doesn't depend on the list as it is by then; without a kanuid nothing
    // opens.
    row.avatar().onTap([this, bidder] {
      if (!bidder["kanuid"].text().empty()) m_game.onClickHeadIcon(KXRoomLRMMV2PlayerInfo(bidder));
    });
  }

  KXRoomLRMMV2GamePresenter& m_game;
};

// The own user's place, whether he has one or not.
class KXWolfRoomModeLRMMV2AuctionList::OwnBar {
 public:
  // The height includes the window's bottom margin, while the content keeps to the upper
  // BidderHeight. m_value is built inside m_bar, so m_bar has to stay declared before it.
  OwnBar(HostView& sheet, RoomContext& room, double height, std::function<void()> join)
      : m_room(room),
        m_bar(sheet.add<HostView>().size(Dim::match(), height).bottom(0).background(white()).gone().swallow()),
        m_value(m_bar->add<HostView>().size(180, BidderHeight).left(117).top(11), 27, false) {
    m_bar->shadow({.color = black(0.1), .offset = {0, -2}, .blur = 6});
    HostView& row = m_bar->add<HostView>().size(Dim::match(), BidderHeight).top(0);
    m_place = row.add<HostLabel>().color(Quiet).align(Align::Center).width(50).left(0).centerY();
    m_avatar = row.add<HostImageView>().size(55, 55).corner(27.5).left(50).centerY();
    m_name = row.add<HostLabel>().font(16).color(Ink).left(117).maxWidth(130).centerY(-11);
    m_value.view().left(0).centerY();
    HostLabel& button =
        row.add<HostLabel>().text("参与竞拍").font(14, Weight::Bold).color(white()).align(Align::Center);
    button.size(88, 34).corner(17).background(Blue).right(15).centerY().onTap(std::move(join));
  }
  void hide() { m_bar->gone(); }
  void show(const Value& own, const std::string& gift) {
    m_bar->gone(false);
    const double place = own["rank"].num();
    const bool isListed = place > 0 && place <= LastPlace;
    // Ranks 1 to 20 show as a number, 0 or 21 reads 未上榜, and without a rank the label stays empty.
    m_place->text(isListed ? own["rank"].text() : own.has("rank") ? "未上榜" : "");
    m_place->font(isListed ? 18 : 12, Weight::Semibold);
    m_avatar->image(m_room.bridge().pictureUrl(own["avatar"].text()));
    m_name->text(own["name"].text());
    m_value.show(own, gift, [](const Value& heat) { return shortCount(heat); });
  }

 private:
  RoomContext& m_room;
  Ref<HostView> m_bar;
  BidValue m_value;
  Ref<HostLabel> m_place, m_name;
  Ref<HostImageView> m_avatar;
};

KXWolfRoomModeLRMMV2AuctionList::KXWolfRoomModeLRMMV2AuctionList(KXRoomLRMMV2GamePresenter& game,
                                                                 const std::function<void()>& close,
                                                                 const std::function<void()>& join)
    : m_game(game), m_rows(std::make_unique<Rows>(game)) {
  RoomContext& room = game.room();
  // One height for both the bar and the table's bottom distance, so the last rows don't end up
  // under the bar.
  const double ownHeight = BidderHeight + room.bridge().windowBottomMargin();
  size(Dim::match(), ListHeight);
  add<HostLabel>().text("竞拍榜单").font(17, Weight::Medium).color(Ink).centerX().top((SheetHead - 24) / 2);
  HostView& back = add<HostView>().size(SheetHead, SheetHead).left(0).top(0).onTap(close);
  back.add<HostImageView>().image("back_dark").size(20, 20).center();
  add<HostView>().size(Dim::match(), 0.5).top(SheetHead).background(black(0.08));

  m_table = add<HostTableView>().width(Dim::match()).top(SheetHead + 1).bottom(ownHeight).adapter(m_life, *m_rows);
  m_empty = add<KXWolfNoDataView>().gone();
  // join is captured as a copy, since the button calls it long after the constructor and its
  // reference parameter are gone.
  m_own = std::make_unique<OwnBar>(*this, room, ownHeight, [&room, join] {
    room.api().DDStatistic("newpaimai005");
    join();
  });
  // Before the reply has come m_reply is absent, and fillData returns at once.
  game.pool().giftSkinChanged.add(m_life, [this] { fillData(m_reply); });
  room.api().call(op::auctionRankList, {}, m_life, [this](const ApiReply& reply) { fillData(m_reply = reply.data); });
}
// Defaulted here, where Rows and OwnBar are complete; the unique_ptrs can't delete them where they
// are just declared.
KXWolfRoomModeLRMMV2AuctionList::~KXWolfRoomModeLRMMV2AuctionList() = default;

void KXWolfRoomModeLRMMV2AuctionList::fillData(const Value& reply) {
  if (!reply) return;  // not answered yet
  // The icon is set first because the rows and the own bar both draw with it. If the auction is
  // gone by now, the last icon stays.
  if (m_game.pool().auctionData) m_rows->gift = m_game.pool().auctionData->shownIcon();
  m_rows->bidders = reply["list"];
  m_table->reload();
  m_empty->gone(!m_rows->bidders.empty());
  if (m_rows->bidders.empty()) {
    m_own->hide();
  } else {
    m_own->show(reply["self"], m_rows->gift);
  }
}

}  // namespace kx::room
