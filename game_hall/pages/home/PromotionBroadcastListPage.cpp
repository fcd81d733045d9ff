/*
 * Shows a paged list of broadcasts and, between loads, asks at intervals how many have been added
 * since the first page was fetched. If there are some, a tip slides over the list, and a tap on it
 * starts a refresh. Loading and asking take turns: each load stops the poll, and its reply starts
 * it again. Two times from the server steer this, m_next for the following page and m_newest for
 * the count, while m_tells says whether the tip is meant to be visible.
 */
#include "game_hall/pages/home/PromotionBroadcastListPage.h"

#include "foundation/color/palette.h"
#include "foundation/page/AppBridge.h"
#include "foundation/text/timeAgo.h"
#include "foundation/widgets/KXVelaSexTagView.h"
#include "foundation/widgets/NavigationBar.h"
#include "foundation/widgets/safeClick.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "game_hall/pages/home/PopupRows.h"
#include "platform/Host.h"
#include "platform/views/LastTap.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {
namespace {

constexpr double RowHeight = 191, PollTime = 20, Overshoot = 1.08;

struct PromotionBroadcastCell {
  PromotionBroadcastCell(HostView& cell, const HallContext* hall) : hall(*hall) {
    cell.height(RowHeight);
    avatar = cell.add<HostImageView>().size(40, 40).corner(20).left(15).top(15);
    HostLinearLayout& line = cell.add<HostLinearLayout>().across().gap(4).left(65).top(15);
    name = line.add<HostLabel>().font(15, Weight::Bold).color(Ink).maxWidth(150).centerY();
    sex = line.add<KXVelaSexTagView>().centerY();
    tag = cell.add<HostLabel>().font(12).color(Quiet).left(65).top(38);
    time = cell.add<HostLabel>().font(12).color(Quiet).right(15).top(18);
    message = cell.add<HostLabel>().font(15).color(Ink).left(15).right(15).top(70);
    room = cell.add<HostView>().height(73).left(15).right(15).bottom(19).corner(10);
    mode = room->add<HostLabel>().font(13).color(Ink.withAlpha(0.5)).left(14).top(14);
    roomName = room->add<HostLabel>().font(16, Weight::Bold).color(Ink).left(14).right(90).bottom(14);
    HostLabel& enter = room->add<HostLabel>().text("进入").font(14, Weight::Bold).color(Ink).align(Align::Center);
    enter.size(58, 30).corner(15).background(white()).right(14).centerY();
    cell.add<HostView>().height(4).left(0).right(0).bottom(0).background({249, 249, 249});
  }

  void fillData(const Value& row, int at) {
    constexpr Color Grounds[][2] = {
        {{238, 227, 255}, {250, 247, 255}}, {{222, 238, 255}, {244, 250, 255}}, {{255, 230, 238}, {255, 247, 250}}};
    avatar->image(hall.app().pictureUrl(row["avatar"].text()));
    name->text(row["nickname"].text());
    sex->update(row["sex"], row["age"].text());
    tag->text(row["tag"].text());
    // The row's timestamp is in milliseconds and the host's clock in seconds, so 90000 becomes 90
    // before the subtraction.
    time->text(timeAgo(hall.host().unixTime() - row["timestamp"].num() / 1000));
    message->text(row["message"].text());
    mode->text(row["modeDesc"].text());
    roomName->text(row["roomName"].text());
    hall.host().lastTap.guard(*room->parent(), row["gotoUrl"].text());
    // The three grounds repeat down the list, so row 4 looks like row 1.
    const auto& ground = Grounds[at % 3];
    room->background(Gradient{{ground[0], ground[1]}});
  }

  const HallContext& hall;
  Ref<HostImageView> avatar;
  Ref<HostLabel> name, tag, time, message, mode, roomName;
  Ref<KXVelaSexTagView> sex;
  Ref<HostView> room;
};

}  // namespace

PromotionBroadcastListPage::PromotionBroadcastListPage(PageHost& page, const HallSettings& settings)
    : m_hall(page, settings),
      m_list(
          "", [this](std::int64_t index, auto done) { ask(index, done); },
          [this] { m_empty->gone(!m_list.rows().empty()); }),
      m_poll(page.loop(), PollTime) {
  HostView& window = page.window();
  window.background(white());
  window.add<NavigationBar>(page, "寻人广播");
  HostView& area = window.add<HostView>().left(0).right(0).top(NavigationBar::heightOn(page) + 10).bottom(0);
  // Added before the table and thus beneath it; the list's callback reveals it when there are no
  // rows.
  m_empty = area.add<KXWolfNoDataView>().gone();
  m_empty->setNoDataIconAndText("empty_list", "暂无数据");
  m_table = area.add<HostTableView>().fill().indicator(false);
  m_table->rows<PromotionBroadcastCell>(
      m_life, [this] { return int(m_list.rows().size()); },
      [this](PromotionBroadcastCell& cell, int at) { cell.fillData(m_list.rows()[std::size_t(at)], at); },
      static_cast<const HallContext*>(&m_hall));
  m_table->onRowTap(m_life, [this](int at) { m_hall.open(m_list.rows()[std::size_t(at)]["gotoUrl"].text()); });
  m_table->onRefresh(m_life, [this] {
    // A load is already under way, so the pull only has its spinner put away and asks nothing
    // twice.
    if (m_list.isLoading()) return m_table->stopRefreshing();
    m_list.reload();
  });
  m_list.showIn(*m_table);
  addTip(area);
  // This comes last because the reply uses the table and the empty view, which must exist by then.
  m_list.reload();
}

// ---- The list

void PromotionBroadcastListPage::ask(std::int64_t index, const PagedList::Done& done) {
  constexpr int PastTheCache = 0;
  const bool isFirst = index == 0;
  // No question about news may go out while a page loads, since m_newest might be about to change.
  m_poll.stop();
  if (isFirst) hideTip();
  // The first page starts from timestamp 0; later ones send the time that the last successful
  // reply gave.
  const Value fields = Value::map({{"index", index}, {"timestamp", isFirst ? Value(0) : m_next}});
  m_hall.api().call(
      op::getBroadcastMessageList, isFirst ? fields : fields.copy().set("cachePolicy", PastTheCache), m_list.question(),
      [this, index, isFirst, done](const ApiReply& reply) {
        const Value rows = reply.data["messages"];
        // A failed reply keeps the old time, so the same page can be asked for again.
        if (reply.ok) m_next = reply.data["nextTimestamp"].num();
        // Only the first page moves this: later pages bring older rows and say nothing about what
        // has been seen at the top.
        if (reply.ok && isFirst) m_newest = reply.data["currentTimestamp"].num();
        // The next index follows from the rows received: index 20 with 20 rows leads to 40.
        done({.ok = reply.ok, .rows = rows, .next = index + rows.size(), .more = reply.data["hasMore"].num() == 1});
        m_poll.stop();
        // Started after failures too, so one bad reply does not end the search for news. The
        // interval counts from the reply.
        m_poll.start([this] { lookForNew(); });
      });
}

// ---- News

void PromotionBroadcastListPage::addTip(HostView& area) {
  m_tip = area.add<HostLinearLayout>().across().size(134, 36).corner(18).background(Blue).top(9).centerX().hidden();
  m_tip->gap(5).contentGravity({Align::Center, Align::Center});
  m_tip->add<HostImageView>().image("speaker").size(16, 16);
  m_tipText = m_tip->add<HostLabel>().font(14, Weight::Bold).color(white());
  m_tip->onTap([this] {
    safeClick(m_hall.page(), *m_tip);
    m_table->startRefreshing();
  });
}

void PromotionBroadcastListPage::lookForNew() {
  m_hall.api().call(op::getNewBroadcastCount, {{"timestamp", m_newest}}, m_list.question(),
                    [this](const ApiReply& reply) {
                      // Here "data" is the count itself, a bare number.
                      if (reply.ok) tell(std::int64_t(reply.reply["data"].num()));
                    });
}

void PromotionBroadcastListPage::tell(std::int64_t count) {
  // A count that arrives during a load may be out of date by the time the load ends. A count of 0
  // leaves a tip that already shows as it is.
  if (count <= 0 || m_list.isLoading()) return;
  const std::string text = "新增" + (count > 99 ? "99+" : std::to_string(count)) + "广播";
  // The same text would only make the tip bounce again for nothing; 100 and 150 both read 99+.
  if (m_tells && m_tipText->shownText() == text) return;
  PageHost& page = m_hall.page();
  m_tipText->text(text);
  m_tip->hidden(false);
  // A new tip grows from a tenth of its size and fades in; one already there just swells a little.
  const bool isNew = !std::exchange(m_tells, true);
  if (isNew) {
    page.animate(*m_tip).scale(0.1, Overshoot).alpha(0, 1).seconds(0.25).start();
  } else {
    page.animate(*m_tip).scale(1, Overshoot).seconds(0.15).start();
  }
  // The second half of the bounce waits for the first to finish, 0.25 or 0.15 seconds. The tip may
  // have been dismissed meanwhile, so m_tells is asked again.
  page.after(isNew ? 0.25 : 0.15, m_life, [this, &page] {
    if (m_tells) page.animate(*m_tip).scale(Overshoot, 1).seconds(0.15).start();
  });
}

void PromotionBroadcastListPage::hideTip() {
  // The flag falls before the animation starts, so a second call returns here and a pending bounce
  // does not run.
  if (!std::exchange(m_tells, false)) return;
  m_hall.page()
      .animate(*m_tip)
      .scale(1, 0.1)
      .alpha(1, 0)
      .seconds(0.2)
      .onEnd(m_life, [this](bool) { m_tip->hidden(!m_tells); })
      .start();
}

}  // namespace kx::hall
