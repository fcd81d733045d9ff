/*
 * Fills a sheet with a paged table of a clan's people, taking title, badge and rows from the
 * server's answers. Whether FamilyPeople::called is set decides the mode, for the request as well
 * as for the rows: with it come the people to call, each with a button; without it those who are
 * present, their number in the title. PagedList does its loading through ask(), which turns a
 * reply into rows, the next start and whether more follow, and the table draws each row through
 * Member.
 */
#include "game_room/parts/family/KXWolfFamilyPeopleView.h"

#include <utility>

#include "foundation/logs/reportCheckError.h"
#include "foundation/widgets/KXVelaSexTagView.h"
#include "foundation/widgets/KXWolfFamilyBadgeTagView.h"
#include "foundation/widgets/KXWolfNoDataView.h"
#include "foundation/widgets/NobleLevel.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/RoomRows.h"
#include "game_room/core/widgets/boardParts.h"
#include "game_room/core/widgets/looks.h"

namespace kx::room {
namespace {

constexpr double TitleHeight = 50, RowHeight = 70;
constexpr int PageSize = 20;

// One row of the table. show() may come again for another person, so it sets each part that
// depends on the user, also those it hides.
class Member {
 public:
  Member(HostView& row, RoomContext& room) : m_room(room) {
    constexpr double Side = 50, Left = 15 + Side + 12;
    row.height(RowHeight);
    m_avatar = addFace(row, Side).left(15).centerY();
    // The right margin of 90 keeps the name clear of the button, which takes 58 + 15 = 73 from the
    // edge.
    m_name = row.add<HostLabel>().font(16).color(Ink).left(Left).marginRight(90);
    m_tags = row.add<HostLinearLayout>().across().gap(3).left(Left).centerY(13);
    m_nobility = m_tags->add<HostImageView>().fit(PictureFit::Fit).centerY();
    m_badge = m_tags->add<KXWolfFamilyBadgeTagView>().centerY();
    m_sex = m_tags->add<KXVelaSexTagView>().centerY();
    m_number = m_tags->add<HostedPicture>().size(14, 14).centerY();
    m_fortune = m_tags->add<HostImageView>().fit(PictureFit::Fit).centerY();
    m_charm = m_tags->add<HostedPicture>().size(30, 12).centerY();
    m_call = row.add<HostLabel>().text("召唤").font(14).color(white()).align(Align::Center);
    m_call->size(58, 30).corner(15).background(Rose).right(15).centerY();
  }

  void show(const Value& user, const Value& badge, const std::function<void(const Value&)>& called) {
    // A masked user keeps face and name but loses the tags, and the name moves from 12 above the
    // middle to the middle itself.
    const bool masked = user["maskState"].num() != 0;
    showFace(m_room, *m_avatar, user);
    m_name->text(user["name"].text()).centerY(masked ? 0 : -12);
    m_tags->gone(masked);
    m_badge->gone(badge.empty()).update(badge);
    m_sex->update(user["sex"].text("M"), user["age"].whole());
    // The good number is passed on only in the list for calling; 0 lies outside 1 to 3 and so
    // hides its icon.
    showLevels(user, called ? int(user["pretty_grade"].num()) : 0);
    // Both are captured by value, because the references end with this call and the tap comes
    // later.
    m_call->gone(!called).onTap([called, user] { called(user); });
  }

 private:
  void showLevels(const Value& user, int number) {  // a good one: 1 to 3
    const int nobility = int(user["nobility_level"].num());
    const int fortune = int(user["fortune_level"].num()), charm = int(user["charm_level"].num());
    const std::string fortuneIcon = user["fortune_icon"].text();
    const NobilityIcon noble = GetNobilityLevelIcon(nobility, NobilityIconType::Small);
    const Size wealth = getFortuneIconSize(fortune);
    m_nobility->image(noble.path).size(noble.size.width, noble.size.height).gone(nobility <= NobleLevel::level_0);
    m_number->gone(number < 1 || number > 3);
    m_number->show(m_room.resource("custom/wolfgame/goodnumbersmallicon" + std::to_string(number) + ".png"),
                   "nobility");
    m_fortune->image(fortuneIcon).size(wealth.width, wealth.height).gone(fortune <= 0 || fortuneIcon.empty());
    m_charm->gone(charm <= 0).show(m_room.resource("custom/charm/" + std::to_string(charm) + ".png"));
  }

  RoomContext& m_room;
  Ref<HostImageView> m_avatar, m_nobility, m_fortune;
  Ref<HostedPicture> m_number, m_charm;
  Ref<HostLabel> m_name, m_call;
  Ref<HostLinearLayout> m_tags;
  Ref<KXWolfFamilyBadgeTagView> m_badge;
  Ref<KXVelaSexTagView> m_sex;
};

}  // namespace

KXWolfFamilyPeopleView::KXWolfFamilyPeopleView(HostView& body, RoomContext& room, const FamilyPeople& people,
                                               std::function<void()> back)
    : m_room(room),
      m_people(people),
      m_list(
          "kanuid", [this](std::int64_t index, auto done) { ask(index, done); },
          [this] { m_empty->gone(!m_people.called || !m_list.isEmpty()); }) {
  m_title = body.add<HostLabel>().font(17, Weight::Semibold).color(Ink).maxWidth(250).centerX().top(14);
  addIconButton(body, "back_dark", std::move(back)).left(0).top(0);
  HostView& rows = body.add<HostView>().left(0).right(0).top(TitleHeight).bottom(room.bridge().windowBottomMargin());
  m_table = rows.add<HostTableView>().fill().indicator(false);
  m_table->rows<Member>(
      m_life, [this] { return int(m_list.rows().size()); },
      [this](Member& row, int at) { row.show(m_list.rows()[std::size_t(at)], m_badge, m_people.called); },
      std::ref(room));
  // chosen is called unchecked, so whoever makes the view must set it; called may be empty and is
  // tested first.
  m_table->onRowTap(m_life, [this](int at) { m_people.chosen(m_list.rows()[std::size_t(at)]); });
  m_table->loadMoreAhead(100);
  m_list.showIn(*m_table);
  KXWolfNoDataView& empty = rows.add<KXWolfNoDataView>();
  empty.setNoDataIconAndText("empty_list", "");
  m_empty = empty.gone();
  // Loading comes last, since its results go to the title, the table and the empty view, which
  // must exist by then.
  m_list.loadFirst();
}

// Nobody is listed twice, and whoever calls not at all.
void KXWolfFamilyPeopleView::ask(std::int64_t index, const PagedList::Done& done) {
  const Operation& operation = m_people.called ? op::getFamilyCallList : op::getOccupyFamilyMemberList;
  m_room.api().call(
      operation, {{"family_id", m_people.clan}, {"start", index}, {"limit", PageSize}}, m_life,
      [=, this](const ApiReply& reply) {
        const Value& page = reply.data;
        checkColors(m_room.page(), m_room.trace(), page);
        if (!page.empty()) {
          m_title->text(page["name"].text() + (m_people.called ? "" : '(' + page["num"].text("0") + ')'));
          // The first badge to arrive is kept and later pages don't replace it. It is set before
          // done(), which hands over the rows that are drawn with it.
          if (m_badge.empty()) m_badge = page["badge"];
        }
        const std::int64_t next = page["index"].whole();
        // A reply that is ok but has no data counts as failed. Without an index above 0 the next
        // start stays the one just asked for. As whoever calls is filtered out, a page can bring
        // no rows while more is still true.
        done({.ok = reply.ok && !page.empty(),
              .rows = distinctRows(page["list"], "kanuid", m_people.called ? m_room.bridge().getCurrentKanuId() : ""),
              .next = next > 0 ? next : index,
              .more = page["remain"].num() != 0});
      });
}

}  // namespace kx::room
