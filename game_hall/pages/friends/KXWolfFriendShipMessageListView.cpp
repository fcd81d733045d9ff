/*
 * Draws the history of close friendships as cards. A record's type picks an entry of Kinds, which
 * gives the title, the icon and the words before the relation; the status is either fixed there or
 * looked up in Outcomes from the record's `ext`. keyOf() gives ListPage a key made from the
 * record's own fields.
 */
#include "game_hall/pages/friends/KXWolfFriendShipMessageListView.h"

#include <iterator>

#include "foundation/color/palette.h"
#include "foundation/page/AppBridge.h"
#include "game_hall/core/api/FriendRows.h"
#include "game_hall/pages/friends/friendships.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"
#include "platform/time/dateText.h"

namespace kx::hall {
namespace {

constexpr Color Pink{255, 75, 129};
// On a page 375 wide the name gets 120: inside the card of 345 it ends at 74 + 120 = 194 and
// leaves 137 for the detail, before the margin of 14.
constexpr double BesideName = 255;  // the face, and what it is about

struct Status {
  std::string_view text;
  Color color = Quiet;
};
// The place in the table is the server's status number, so entries can't be reordered.
constexpr Status Outcomes[] = {{}, {"等待通过"}, {"已同意", Azure}, {"已拒绝", Pink}, {"已失效"}};

// By the server's numbers. A kind without a fixed status has that of its outcome.
constexpr struct Kind {
  std::string_view title, icon = "friend_change";
  std::string_view relation;  // what is said before the relation's name
  bool hasOutcome = false, isReward = false;
  std::string_view status = "";
} Kinds[] = {{""},
             {"申请关系", "friend_apply", "申请关系：", true},
             {"修改关系", "friend_change", "修改关系：", true},
             {"解除关系", "friend_change", "解除关系：", false, false, "已解除"},
             {"删除密友", "friend_change", "", false, false, "已删除"},
             {"每日召唤任务奖励", "friend_reward", "", false, true},
             {"召唤成功，获得召唤奖励", "friend_reward", "", false, true}};

// Entry 0 stands in for zero, negative and unknown numbers. Kinds has entries 0 to 6, so type 7
// gives a card without a title but with the default icon.
template <class T, std::size_t Count>
const T& at(const T (&table)[Count], std::int64_t place) {
  return table[place > 0 && place < std::int64_t(Count) ? place : 0];
}

std::string detailOf(const Kind& kind, const Value& ext) {
  // Whole minutes, rounded down: carTime 90 gives 1. A reward without carTime has no relation
  // words either and so ends up with no detail.
  if (kind.isReward && ext["carTime"]) return "座驾时长：" + std::to_string(ext["carTime"].whole() / 60) + "分钟";
  const bool names = !kind.relation.empty() && ext["relation"];
  return names ? std::string(kind.relation) + std::string(relationName(ext["relation"])) : "";
}

// Time, type and person together, as in 1700000000000-3-42; a record that lacks one of them gets
// no partial key.
std::string keyOf(const Value& record) {
  if (!record["create_time"] || !record["type"] || !record["kanuid"]) return "";
  return record["create_time"].text() + '-' + record["type"].text() + '-' + record["kanuid"].text();
}

}  // namespace

struct KXWolfFriendShipMessageListView::Row {
  Row(HostView& cell, const HallContext& hall) : m_hall(hall) {
    HostView& card =
        cell.height(138).add<HostView>().left(15).right(15).top(10).bottom(0).corner(12).background(white());
    card.shadow({.color = black(0.06), .offset = {0, 2}, .blur = 10});
    m_icon = card.add<HostImageView>().size(22, 22).left(14).top(12);
    m_title = card.add<HostLabel>().font(15, Weight::Medium).color(Ink).left(42).top(13);
    m_status = card.add<HostLabel>().font(13).right(14).top(14);
    card.add<HostView>().left(14).right(14).top(46).height(0.5).background(Color{235, 235, 235});
    m_face = card.add<HostImageView>().size(50, 50).corner(25).left(14).top(62);
    m_face->onTap([this] { m_hall.showMinProfile(m_kanuid); });
    m_name = card.add<HostLabel>().font(15).color(Ink).maxWidth(hall.width() - BesideName).left(74).top(66);
    m_time = card.add<HostLabel>().font(12).color(Quiet).left(74).top(90);
    m_detail = card.add<HostLabel>().font(13).color(Ink).right(14).top(78);
  }
  void show(const Value& record) {
    const Kind& kind = at(Kinds, record["type"].whole());
    const Value ext = record["ext"];
    const Status status = kind.hasOutcome ? at(Outcomes, ext["status"].whole()) : Status{kind.status};
    m_kanuid = record["kanuid"].text();
    m_icon->image(kind.icon);
    m_title->text(kind.title);
    m_status->text(status.text).color(status.color);
    m_face->image(m_hall.app().pictureUrl(record["avatar"].text()));
    m_name->text(m_hall.app().substringToIndex(FriendNameLength, record["name"].text()));
    // create_time is in milliseconds, and the zone is added before formatting: 1700000000000
    // becomes 1700000000 and, at UTC+8, 1700028800.
    const double local = record["create_time"].num() / 1000 + m_hall.host().system.secondsEastOfUtc;
    m_time->text(dateText(local, "%Y/%m/%d %H:%M"));
    m_detail->text(detailOf(kind, ext));
  }

 private:
  const HallContext& m_hall;
  UserId m_kanuid;
  Ref<HostImageView> m_icon, m_face;
  Ref<HostLabel> m_title, m_status, m_name, m_time, m_detail;
};

KXWolfFriendShipMessageListView::KXWolfFriendShipMessageListView(PageHost& page, const HallSettings& settings)
    : ListPage(page, settings, {"消息记录", "暂无数据", op::friendMsgList, RecordReadMark, keyOf}) {
  list<Row>(std::ref(m_hall));
}

}  // namespace kx::hall
