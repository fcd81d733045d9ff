/*
 * Each row shows one application and hands it, with a yes or no, to acceptOrRefuseApply(). That
 * sends the answer to the server and, when the reply is good, remove() looks the application up
 * again in the list and takes it out; after a failure it stays and the fault is told. Rows are
 * refilled by show(), so their taps read the record that was shown last.
 */
#include "game_hall/pages/friends/KXWolfFriendShipApplyListView.h"

#include <algorithm>
#include <array>

#include "foundation/api/ServiceClient.h"
#include "foundation/color/palette.h"
#include "foundation/page/AppBridge.h"
#include "foundation/text/ShortNumber.h"
#include "foundation/widgets/KXWolfRankTagLayout.h"
#include "game_hall/core/api/FriendRows.h"
#include "game_hall/pages/friends/friendships.h"
#include "platform/Host.h"
#include "platform/views/LastTap.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {
namespace {

constexpr double RowHeight = 88;
constexpr int Change = 2;  // of a relation that there is

}  // namespace

struct KXWolfFriendShipApplyListView::Row {
  Row(HostView& cell, KXWolfFriendShipApplyListView& page) : m_page(page) {
    cell.height(RowHeight);
    m_face = cell.add<HostImageView>().size(56, 56).corner(28).left(15).centerY();
    m_face->onTap([this] { m_page.m_hall.showMinProfile(m_apply["kanuid"].text()); });
    m_name = cell.add<HostLabel>().font(16, Weight::Medium).color(Ink).maxWidth(room()).left(82).top(12);
    m_tags = cell.add<KXWolfRankTagLayout>().left(82).top(35);
    m_wish = cell.add<HostLabel>().font(12).color(Quiet).left(82).top(59);
    m_heat = cell.add<HostLabel>().font(12).color({255, 61, 124}).right(15).top(16);
    addAnswer(cell, "check", true).right(67).background(Blue);
    addAnswer(cell, "close_gray", false).right(15).background(Color{240, 241, 245});
  }
  void show(const Value& apply) {
    m_apply = apply;
    m_page.m_hall.host().lastTap.guard(*m_face->parent(), "apply " + apply["kanuid"].text());
    const AppBridge& app = m_page.m_hall.app();
    const RankedPerson who = RankedPerson::from(apply);
    m_face->image(app.pictureUrl(who.avatar));
    m_name->text(app.substringToIndex(FriendNameLength, who.name));
    m_wish->text((apply["type"].whole() == Change ? "修改关系：" : "申请关系：") + apply["relation_name"].text());
    m_heat->text(shortCount(apply["score"], HallForm) + "火爆值");
    // A masked person's tags are hidden without being updated, so they may still hold someone
    // else's; that is why the hiding is set on every show.
    m_tags->gone(who.isMasked());
    if (!who.isMasked()) m_tags->update(who, room());
  }

 private:
  // The name starts at 82 and the accept button reaches 67 + 44 = 111 in from the right, so 202
  // leaves 9 between them: a page 375 wide gives 173.
  double room() const { return m_page.m_hall.width() - 202; }  // beside the heat and the answers
  HostView& addAnswer(HostView& cell, std::string_view icon, bool isAccept) {
    HostView& button = cell.add<HostView>().size(44, 30).corner(15).top(44);
    button.add<HostImageView>().image(icon).size(18, 18).center();
    return button.onTap([this, isAccept] { m_page.acceptOrRefuseApply(m_apply, isAccept); });
  }

  KXWolfFriendShipApplyListView& m_page;
  Value m_apply;
  Ref<HostImageView> m_face;
  Ref<KXWolfRankTagLayout> m_tags;
  Ref<HostLabel> m_name, m_wish, m_heat;
};

KXWolfFriendShipApplyListView::KXWolfFriendShipApplyListView(PageHost& page, const HallSettings& settings)
    : ListPage(page, settings, {"申请列表", "暂无申请", op::friendApplyList, ApplyReadMark}) {
  list<Row>(std::ref(*this));
  m_table->onRefresh(m_life, [this] { m_list.reload(); });
  addFootFade(page.window());
}

void KXWolfFriendShipApplyListView::acceptOrRefuseApply(const Value& apply, bool isAccept) {
  // Without a person or a relation there is nothing to answer: no request and no log entry.
  if (!apply["kanuid"] || !apply["relation"]) return;
  const Value fields = Value::map({{"remoteid", apply["kanuid"].text()},
                                   {"relation", apply["relation"].text()},
                                   {"type", apply["type"].text("1")}});
  // `apply` refers to the row's own record, which show() may replace before the reply comes, so
  // the callback keeps a copy.
  sendChange(m_hall, isAccept ? op::friendAccept : op::friendRefuse, fields, m_life,
             [this, apply](const ApiReply& reply) {
               if (reply.ok) return remove(apply);
               sayFault(reply);
             });
  m_hall.appLogClick(isAccept ? "closefriend007" : "closefriend008");
}

// The list may have come again since, with other records.
void KXWolfFriendShipApplyListView::remove(const Value& apply) {
  // Records with the same person and relation but types 1 and 2 count as two applications, so
  // answering one leaves the other.
  const auto isSame = [&apply](const Value& each) {
    return std::ranges::all_of(std::array{"kanuid", "relation", "type"},
                               [&](const char* field) { return each[field].text() == apply[field].text(); });
  };
  const auto& rows = m_list.rows();
  const auto found = std::ranges::find_if(rows, isSame);
  // `found` points into the list's own rows, so the record is copied before the list changes. If
  // it is gone already, nothing happens.
  if (found != rows.end()) m_list.remove(Value(*found));
}

}  // namespace kx::hall
