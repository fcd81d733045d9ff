/*
 * Draws the sheet of the queue and hands each tap to the presenter. setData() reads the
 * presenter's queue anew, at the end of the constructor and after each change there, so a tap
 * shows its effect when the presenter's state has changed. The table works from m_rows, which
 * updateList() fills right before reload(); its cells are created once and filled again and again.
 * The chosen tab is kept by the presenter as a role, and m_opened is the one row whose delete
 * label is in view.
 */
#include "game_room/parts/queue/KXWolfRoomCpnMicSequenceView2.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "foundation/color/palette.h"
#include "foundation/events/EventBus.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/defs/RoomColors.h"
#include "game_room/core/events/PageEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/parts/queue/KXWolfRoomCpnMicSequencePresenter.h"
#include "game_room/parts/queue/KXWolfRoomCpnMicSequenceUserCell.h"
#include "game_room/parts/queue/queueViews.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"
#include "platform/views/LastTap.h"

namespace kx::room {
namespace {

constexpr double TextLeft = 20, SheetHeight = 495, TitleHeight = 34, TabsHeight = 50;
constexpr Color PaleButton{240, 240, 242};

std::string waitingTitle(int count) {
  return "上麦申请（" + std::to_string(count) + "/" + std::to_string(MicQueue::CommonMost) + "）";
}

HostLabel& addClearAll(HostView& row, KXWolfRoomCpnMicSequencePresenter& queue) {
  return row.add<HostLabel>().text("清空列表").font(13).color(Quiet).right(QueueMargin).onTap([&queue] {
    queue.micClearAll();
  });
}

}  // namespace

// Stands above the priority channel, or above all others.
struct KXWolfRoomCpnMicSequenceView2::TitleRow {
  TitleRow(HostView& cell, KXWolfRoomCpnMicSequenceView2& sheet) {
    title = cell.add<HostLabel>().font(13, Weight::Medium).color(Ink).left(TextLeft).top(9);
    clearAll = addClearAll(cell, sheet.m_queue).top(9);
    // With a single kind of seats tabs stays empty, which fillTitle() tests for.
    if (sheet.m_queue.isSingleRoleMode()) return;
    tabs = sheet.makeTabs();
    // 34 + 6 = 40 from the top, inside a row that height() makes 34 + 50 = 84 high. Without tabs
    // the row is just 34.
    tabs->left(TextLeft).top(TitleHeight + 6);
    cell.insert(tabs);
  }
  Ref<HostLabel> title, clearAll;
  Ref<KXWolfRoomCpnFiltTabView> tabs;  // in modes with two kinds of seats
};

KXWolfRoomCpnMicSequenceView2::KXWolfRoomCpnMicSequenceView2(RoomContext& room,
                                                             KXWolfRoomCpnMicSequencePresenter& queue)
    : m_room(room), m_queue(queue), m_sheet(openSheet(room.page(), &room.layers().getLayerView(LAYER::MIDDLE_LEVEL))) {
  HostLinearLayout& panel = m_sheet->panel();
  // Rounded down to a whole number: at a scale of 1.1 the 495 become 544.5 and then 544.
  panel.corner(10, Corners::Top).height(std::floor(SheetHeight * room.screen().scale)).clip();
  addTitle(panel);
  addFilter(panel);
  addList(panel);
  addBottom(panel);
  // Has to come last, as it writes to views that the four calls above create.
  setData();
}

// ---- Its parts, from top to bottom

void KXWolfRoomCpnMicSequenceView2::addTitle(HostView& panel) {
  HostView& row = panel.add<HostView>().width(Dim::match()).height(50);
  m_title = row.add<HostLabel>().font(17, Weight::Medium).color(Ink).center();
  HostView& back = row.add<HostView>().size(44, 44).left(4).centerY().onTap([this] { m_sheet->dismiss(); });
  back.add<HostImageView>().image("back_dark").size(24, 24).center();

  HostLinearLayout& gift = row.add<HostLinearLayout>().across().gap(3).contentGravity({Align::Unset, Align::Center});
  gift.right(12).centerY().padding({0, 10, 0, 10}).onTap([this] { m_queue.showChangeGiftView(); });
  m_giftIcon = gift.add<HostImageView>().size(20, 20).fit(PictureFit::Fit);
  m_giftName = gift.add<HostLabel>().font(12).color(SETTING_ITEM_INFO_TITLE);
  m_giftArrow = gift.add<HostImageView>().image("arrow_right_gray").size(12, 12);
  m_giftEntry = gift;
}

void KXWolfRoomCpnMicSequenceView2::addFilter(HostView& panel) {
  m_filter = panel.add<HostView>().width(Dim::match()).height(44);
  m_modeTitle =
      m_filter->add<HostLabel>().text(gameMode(m_room.store().getGameMode()).applicants).font(13, Weight::Medium);
  m_modeTitle->color(Ink).left(TextLeft).centerY();
  m_tabs = makeTabs();
  m_tabs->left(TextLeft).centerY();
  m_filter->insert(m_tabs);
  m_clearAll = addClearAll(*m_filter, m_queue).centerY();
}

void KXWolfRoomCpnMicSequenceView2::addList(HostView& panel) {
  // Takes the height that the other parts leave, so the list grows when the filter row is gone.
  HostView& place = panel.add<HostView>().width(Dim::match()).weight(1);
  // Scrolling reuses cells, so an open row is closed before its cell can pass to somebody else.
  m_table = place.add<HostTableView>().fill().adapter(m_life, *this).onDragBegin(m_life, [this] { hideDelete(); });
  m_empty = place.add<KXWolfFamilyEmptyView>(KXWolfFamilyEmptyView::Gray, "暂无排队", "赶快申请上麦参与吧").center();
}

void KXWolfRoomCpnMicSequenceView2::addBottom(HostView& panel) {
  HostLinearLayout& buttons = panel.add<HostLinearLayout>().across().gap(11);
  buttons.left(QueueMargin).right(QueueMargin).height(50).marginTop(8);
  m_main =
      buttons.add<HostLabel>().font(16, Weight::Medium).align(Align::Center).weight(1).height(Dim::match()).corner(25);
  m_jump =
      buttons.add<KXWolfRoomCpnGiftApplyView>().weight(1).height(Dim::match()).onTap([this] { m_queue.giftPressed(); });

  HostLinearLayout& fans = panel.add<HostLinearLayout>().across().gap(5).contentGravity({Align::Center, Align::Center});
  fans.width(Dim::match()).height(34);
  // Asks for the opposite of the stored state. The tick itself moves when the presenter has
  // written the new state and calls setData().
  fans.onTap([this] { m_queue.networkUpperSeatNoticeSwitch(!m_queue.queue().fans.on); });
  m_fansBox = fans.add<HostImageView>().size(14, 14);
  m_fansText = fans.add<HostLabel>().font(12).color(SETTING_ITEM_INFO_TITLE);
  m_fansRow = fans;

  const double homeBar = m_room.bridge().homeBarHeight();
  // On iOS the home bar less 10, but not below 0: 34 gives 24, and no bar gives 0. Elsewhere it is
  // a fixed 10.
  panel.add<HostView>().height(m_room.host().system.isIos() ? std::max(homeBar - 10, 0.) : 10);
}

// ---- What they show

void KXWolfRoomCpnMicSequenceView2::setData() {
  updateList();
  updateFilterAndClearAll();
  updateGiftUI();
  updateBottom();
  updateCheckLayout();
}

void KXWolfRoomCpnMicSequenceView2::updateList() {
  const MicQueue& queue = m_queue.queue();
  const bool isEmpty = queue.count() == 0;
  // reload() may put another user into the open cell, so the delete label is closed and forgotten
  // first.
  hideDelete();
  m_rows = sheetRows(queue, m_queue.getFlagRole());
  m_table->hidden(isEmpty).reload();
  m_empty->hidden(!isEmpty);
  const std::string count = std::to_string(queue.count());
  // With a gift the list's own titles show each count against its limit, so the number alone
  // stands here.
  m_title->text(queue.hasGift() ? "当前已" + count + "人申请" : waitingTitle(queue.count()));
}

bool KXWolfRoomCpnMicSequenceView2::shouldShowClearAll() const {
  return m_queue.isHaveManagerPower() && m_queue.queue().count() > 0;
}

// With a gift, tabs and "clear" stand in the list's own titles.
void KXWolfRoomCpnMicSequenceView2::updateFilterAndClearAll() {
  const MicQueue& queue = m_queue.queue();
  // An empty list has no titles that could hold the tabs, so they stand here even with a gift.
  const bool tabs = !m_queue.isSingleRoleMode() && (queue.count() == 0 || !queue.hasGift());
  const bool clears = shouldShowClearAll() && !queue.hasGift();
  // The comparison serves as the index: false is the first tab and true the second, just as
  // doFilterUsers() reads them.
  m_tabs->gone(!tabs).updateIndex(m_queue.getFlagRole() == INTERACT_OBJECT);
  m_clearAll->gone(!clears);
  // The mode's name fills the place beside "clear" when there are no tabs. A manager in a mode
  // with one kind of seats, without a gift and with three waiting, sees name and "clear"; with a
  // gift the whole row is gone.
  m_modeTitle->gone(tabs || !clears);
  m_filter->gone(!tabs && !clears);
}

void KXWolfRoomCpnMicSequenceView2::updateGiftUI() {
  // The presenter also calls this by itself when a skin arrives, so it can't count on the rest of
  // setData() having run.
  const MicQueue& queue = m_queue.queue();
  const bool has = queue.hasGift();
  const QueueGift gift = shownGift(m_room, queue);
  m_giftEntry->gone(!m_queue.isHaveManagerPower());
  m_giftIcon->image(gift.icon).gone(!has);
  // The gift's name shares the entry with icon and arrow and gets 55; the words shown without a
  // gift stand alone and get 80.
  m_giftName->text(has ? gift.name : "设置插队礼物").maxWidth(has ? 55 : 80);
  m_giftArrow->gone(!has);
  m_jump->gone(!has || m_queue.isHost()).setGiftInfo(gift);
  m_room.host().lastTap.guard(*m_jump, "pay " + queue.gift["candidateGiftId"].text());  // it may come at any time
}

void KXWolfRoomCpnMicSequenceView2::updateBottom() {
  // One label serves three purposes. Words, colors and action are set together, so that a tap does
  // what the label says.
  const auto button = [this](std::string_view text, Color color, Color ground, std::function<void()> pressed) {
    m_main->text(text).color(color).background(ground).onTap(std::move(pressed));
  };
  m_fansRow->gone(m_queue.isHost());
  // Tested first: the host is offered invitations even if he should stand in a list himself.
  if (m_queue.isHost()) {
    button("邀请上麦", white(), Blue, [this] { m_room.events().post(ShowInviteList{.showsBack = true}); });
  } else if (m_queue.queue().listOf(m_queue.self()) != MicQueue::Nowhere) {
    button("取消申请", Ink, PaleButton, [this] { m_queue.micCancel(); });
  } else {
    button("申请上麦", white(), Blue, [this] { m_queue.micApply(); });
  }
}

void KXWolfRoomCpnMicSequenceView2::updateCheckLayout() {
  const MicQueue::Fans& fans = m_queue.queue().fans;
  // With the switch on and 3 of 3 used, the tick turns pale and the daily number is left out. With
  // the switch off both look normal, even if nothing is left.
  const bool usedUp = fans.on && fans.used >= fans.limit;
  m_fansBox->image(fans.on ? "check_round" : "check_empty").alpha(usedUp ? 0.4 : 1);
  m_fansText->text("上麦时通知我的粉丝" + (usedUp ? "" : "（每日" + std::to_string(fans.limit) + "次机会）"));
}

// ---- Tabs

Ref<KXWolfRoomCpnFiltTabView> KXWolfRoomCpnMicSequenceView2::makeTabs() {
  // Each call makes a new view: one for the filter row, which stays gone in modes with one kind of
  // seats, and one for each title cell that needs it. They share no index, so whoever shows one
  // has to set it.
  const bool teams = m_room.store().getGameMode() == GameType::LADKW;
  const std::vector<std::string> titles =
      teams ? std::vector<std::string>{"蓝队", "红队"} : std::vector<std::string>{"游戏嘉宾", "游戏对象"};
  return makeRef<KXWolfRoomCpnFiltTabView>(titles, [this](int tab) { doFilterUsers(tab); });
}

void KXWolfRoomCpnMicSequenceView2::doFilterUsers(int tab) {
  // The presenter keeps the role because it also goes with the next application or gift and
  // decides which seats micInvite() checks.
  m_queue.setFlagRole(tab == 0 ? INTERACT_GUST : INTERACT_OBJECT);
  // The reload fills the title rows again and so sets their tabs; the call after it does the same
  // for the tabs in the filter row.
  updateList();
  updateFilterAndClearAll();
}

// ---- The list

std::string KXWolfRoomCpnMicSequenceView2::reuseId(RowAt at) {
  // Relies on the order of QueueRow::Kind: from PriorityTitle on they are titles, before it users.
  // A new kind has to be put on the right side.
  return m_rows[std::size_t(at.row)].kind >= QueueRow::PriorityTitle ? "title" : "user";
}

Dim KXWolfRoomCpnMicSequenceView2::height(RowAt at) {
  if (reuseId(at) == "user") return KXWolfRoomCpnMicSequenceUserCell::Height;
  return TitleHeight + (m_queue.isSingleRoleMode() ? 0 : TabsHeight);
}

void KXWolfRoomCpnMicSequenceView2::create(HostCell& cell) {
  if (cell.reuseId() == "title") return void(cell.make<TitleRow>(*this));
  auto& user = cell.make<KXWolfRoomCpnMicSequenceUserCell>(m_room);
  // Bound once for each cell, not for each user. The id arrives with the tap, so the handler stays
  // right when the cell is reused.
  user.onTap(user.approve(), [this](const UserId& kanuid) { m_queue.micInvite(kanuid); });
  user.onTap(*user.remove, [this](const UserId& kanuid) {
    // Closed at once, as the row itself stays until the server's push has taken the user out of
    // the list.
    hideDelete();
    m_queue.micClear(kanuid);
  });
  user.detail->onTap([this, content = user.content.get()] { toggleDelete(*content); });
}

void KXWolfRoomCpnMicSequenceView2::fill(HostCell& cell, RowAt at) {
  const QueueRow& row = m_rows[std::size_t(at.row)];
  if (TitleRow* title = cell.find<TitleRow>()) return fillTitle(*title, row.kind);
  cell.as<KXWolfRoomCpnMicSequenceUserCell>().fillData(row, m_queue.isHaveManagerPower());
  m_room.host().lastTap.guard(cell, "applicant " + row.user["kanuid"].text());
}

void KXWolfRoomCpnMicSequenceView2::fillTitle(TitleRow& row, QueueRow::Kind kind) {
  const MicQueue& queue = m_queue.queue();
  const bool paid = kind == QueueRow::PriorityTitle;
  const std::string most = std::to_string(MicQueue::PriorityMost);
  row.title->text(paid ? "优先通道（" + std::to_string(queue.priority.size()) + "/" + most + "）"
                       : waitingTitle(queue.common.size()));
  // No "clear" above the priority channel, since micClear() sends the type of the common list.
  row.clearAll->gone(paid || !shouldShowClearAll());
  if (row.tabs) row.tabs->updateIndex(m_queue.getFlagRole() == INTERACT_OBJECT);
}

void KXWolfRoomCpnMicSequenceView2::toggleDelete(const Ref<HostView>& row) {
  // Compared before hideDelete() empties m_opened. A second tap on the open row just closes it,
  // and a tap on another closes the first and opens that one.
  const bool opens = m_opened != row;
  hideDelete();
  if (!opens) return;
  m_opened = row;
  m_room.page().animate(*row).x({}, -KXWolfRoomCpnMicSequenceUserCell::DeleteWidth).seconds(0.5).start();
}

void KXWolfRoomCpnMicSequenceView2::hideDelete() {
  if (m_opened) m_room.page().animate(*m_opened).x({}, 0).seconds(0.05).start();
  m_opened = {};
}

}  // namespace kx::room
