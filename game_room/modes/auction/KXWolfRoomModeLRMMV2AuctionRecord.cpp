/*
 * Fills the screen with a paged list of the room's past deals: both people, the relation, its
 * duration, the time and the price. m_records calls ask when it wants a page; ask delays the later
 * ones a little, and request fetches a page and hands its rows, the next index and whether more
 * remain back through done. The table reads its rows straight from m_records, whose other callback
 * shows or hides the empty view. The constructor switches the window's status bar, and silenced
 * switches it back.
 */
#include "game_room/modes/auction/KXWolfRoomModeLRMMV2AuctionRecord.h"

#include <utility>

#include "foundation/color/palette.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/widgets/KXWolfNoDataView.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/ModeRows.h"
#include "game_room/core/widgets/looks.h"
#include "game_room/modes/auction/auctionLook.h"
#include "platform/values/Text.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

constexpr int PageSize = 20;
constexpr double BeforeNextPage = 0.5, RowHeight = 90;

// `who` is "to" or "from" and completes the keys, as in name_to and maskState_to. The masked name
// goes through the same cut as a real one.
std::string nameIn(const Value& record, const std::string& who) {
  return cutText(record["maskState_" + who].num() == 1 ? "神秘蒙面人" : record["name_" + who].text(), 4, "..");
}

// One deal: who was sold stands before who has bought.
class RecordRow {
 public:
  RecordRow(HostView& cell, RoomContext& room, KXWolfRoomModeLRMMV2AuctionRecord::OpenCard openCard)
      : m_room(room), m_openCard(std::move(openCard)) {
    cell.height(RowHeight);
    m_first = cell.add<HostImageView>().size(70, 70).corner(35).left(15).centerY();
    // Added after the large picture, so it lies over its lower right edge: the large one spans 15
    // to 85 across, this one starts at 60, and the white border sets them apart.
    m_second = cell.add<HostImageView>().size(28, 28).corner(14).border(1, white()).left(60).top(54);
    HostLinearLayout& lines = cell.add<HostLinearLayout>().left(100).centerY().gap(6);
    m_names = lines.add<HostLabel>().font(16).color(Ink).maxWidth(160);
    HostLinearLayout& relation = lines.add<HostLinearLayout>().across().gap(5).height(14);
    m_relation = relation.add<HostImageView>().size(26, 12).fit(PictureFit::Fit).centerY();
    m_duration = relation.add<HostLabel>().font(9).color(white()).align(Align::Center).centerY();
    m_duration->minWidth(22.5).maxWidth(65).padding({5, 1, 5, 1}).corner(6.5).background(Quiet);
    m_exclusive = relation.add<HostImageView>().image("auction_exclusive").size(26, 12).centerY();
    m_time = lines.add<HostLabel>().font(11).color(Quiet);
    m_price = cell.add<HostLabel>().font(12, Weight::Medium).color(BidPink).right(15).centerY();
  }
  void show(const Value& record) {
    showHead(*m_first, record, "to");
    showHead(*m_second, record, "from");
    // The names stand in the order of the pictures. Without a name_to the line stays empty instead
    // of showing a lone "&".
    m_names->text(record.has("name_to") ? nameIn(record, "to") + "&" + nameIn(record, "from") : "");
    m_relation->image(record["icon"].text());
    // Gone rather than just empty, as the minimum width and the background would leave a bare grey
    // pill.
    m_duration->text(record["duration"].text()).gone(!record.has("duration"));
    m_exclusive->gone(record["status"].num() != 1);
    m_time->text("成交时间：" + replaced(convertSecondToDate(m_room, record["time"].whole()), "-", "/"));
    m_price->text(record.has("price") ? record["price"].text() + "火爆值" : "");
  }

 private:
  void showHead(HostImageView& head, const Value& record, const std::string& who) {
    head.image(m_room.bridge().pictureUrl(record["avatar_" + who].text()));
    // The id is captured by value, since the record is a reference that needn't outlast this call.
    // Set at each show, so a reused row opens the card of the person it shows now.
    head.onTap([this, kanuid = record["kanuid_" + who].text()] {
      if (!kanuid.empty()) m_openCard(kanuid);
    });
  }

  RoomContext& m_room;
  const KXWolfRoomModeLRMMV2AuctionRecord::OpenCard m_openCard;
  Ref<HostImageView> m_first, m_second, m_relation, m_exclusive;
  Ref<HostLabel> m_names, m_duration, m_time, m_price;
};

}  // namespace

KXWolfRoomModeLRMMV2AuctionRecord::KXWolfRoomModeLRMMV2AuctionRecord(RoomContext& room, const OpenCard& openCard)
    : m_room(room),
      m_records(
          "", [this](std::int64_t index, const PagedList::Done& done) { ask(index, done); },
          [this] { m_empty->gone(!m_records.rows().empty() || m_records.isLoading()); }) {
  // The back action and the button at the top left both end the page through silence.
  fill().background(white()).swallow().onBack([this] { silence(*this); });
  room.page().window().statusBarLight(false);
  const double top = room.screen().statusBarHeight;
  add<HostLabel>().text("拍卖记录").font(17, Weight::Medium).color(Ink).centerX().top(top + 13);
  HostView& back = add<HostView>().size(80, SheetHead).left(0).top(top).onTap([this] { silence(*this); });
  back.add<HostImageView>().image("back_dark").size(20, 20).left(15).centerY();

  m_table = add<HostTableView>().width(Dim::match()).top(top + SheetHead).bottom(0).indicator(false);
  // Count and rows are looked up in m_records each time, so there is no second copy to keep in
  // step. The room goes in through std::ref to be passed on as a reference.
  m_table->rows<RecordRow>([this] { return int(m_records.rows().size()); },
                           [this](RecordRow& row, int at) { row.show(m_records.rows()[std::size_t(at)]); },
                           std::ref(room), openCard);
  m_records.showIn(*m_table);
  KXWolfNoDataView& empty = add<KXWolfNoDataView>().gone();
  empty.setNoDataIconAndText("empty_list", "当前没有任何拍卖记录哦");
  m_empty = empty;
  // Has to come last: loading leads back to m_empty and the table, which must both be set by then.
  m_records.loadFirst();
}

void KXWolfRoomModeLRMMV2AuctionRecord::silenced() { m_room.page().window().statusBarLight(true); }

// The first page is requested at once, a later one after BeforeNextPage. The delayed call copies
// index and done, because the `done` reference may be gone when it runs, and it hangs on m_life.
void KXWolfRoomModeLRMMV2AuctionRecord::ask(std::int64_t index, const PagedList::Done& done) {
  if (m_records.isBeginning()) return request(index, done);
  m_room.page().after(BeforeNextPage, m_life, [=, this] { request(index, done); });
}

// What isn't told goes on: only a "remain" of 0 is the end.
void KXWolfRoomModeLRMMV2AuctionRecord::request(std::int64_t index, const PagedList::Done& done) {
  m_room.api().call(op::lrmmV2SaleHistory, {{"index", index}, {"count", PageSize}}, m_life,
                    [done](const ApiReply& reply) {
                      // A failed request calls done as well, with ok false, so the list hears of
                      // each reply. A missing "remain" reads as 1 and so means more.
                      done({.ok = reply.ok,
                            .rows = reply.data["list"],
                            .next = reply.data["index"].whole(),
                            .more = reply.data["remain"].num(1) != 0});
                    });
}

}  // namespace kx::room
