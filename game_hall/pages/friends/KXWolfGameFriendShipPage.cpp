/*
 * Builds a page with two tabs: friends bound by a relation, grouped and drawn here, and all the
 * others, which KXWolfGameFriendShipView draws. The constructor lays out the frame and asks for
 * the list at once, but the pager gets its pages in came, with the first answer that holds data.
 * From then on m_groups is what counts: came fills it, followed changes it, and showGroups draws
 * the whole column anew from it. m_isFirst marks the time before that first answer and keeps the
 * tab callback quiet.
 */
#include "game_hall/pages/friends/KXWolfGameFriendShipPage.h"

#include "foundation/api/ServiceClient.h"
#include "foundation/color/palette.h"
#include "foundation/page/AppBridge.h"
#include "foundation/widgets/KXWolfNoDataView.h"
#include "foundation/widgets/NavigationBar.h"
#include "game_hall/core/api/FriendRows.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "game_hall/pages/friends/friendMenu.h"
#include "game_hall/pages/friends/friendships.h"
#include "platform/views/HostScrollView.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {
namespace {

constexpr double TabsHeight = 50, Edge = 15, Gap = 9;

}  // namespace

KXWolfGameFriendShipPage::KXWolfGameFriendShipPage(PageHost& page, const HallSettings& settings)
    : m_hall(page, settings), m_freeArea(makeRef<HostView>()) {
  NavigationBar& bar = page.window().add<NavigationBar>(page, "密友").titleSize(17);
  // The free friends' view lives in m_freeArea from the start, though its tab doesn't exist yet;
  // fillTab later moves that area into the pager.
  addTabs(NavigationBar::heightOn(page));
  m_free.emplace(m_freeArea->fill(), m_hall, bar);
  page.window().onSizeChanged(m_life, [this](Size) { showGroups(); });
  refreshData();
}

void KXWolfGameFriendShipPage::addTabs(double top) {
  HostView& window = m_hall.page().window();
  m_tabs = window.add<HostTabSegmentView>().titles({"专属密友", "我的密友"}).selectScale(1.25).leftSpacing(Edge);
  m_tabs->left(0).right(0).top(top).height(TabsHeight);
  m_tabs->normalColor(Quiet).selectColor(Ink).indicatorColor(Ink).selectWeight(Weight::Bold);
  window.add<HostView>().left(Edge).right(Edge).top(top + TabsHeight).height(0.5).background(Hairline);
  m_pager = window.add<HostViewPager>().left(0).right(0).top(top + TabsHeight + 1).bottom(0);
  m_tabs->link(*m_pager, true).onSelected(m_life, [this](int tab, int) {
    // came may select a tab itself while m_isFirst still holds; without this check that would ask
    // for a list a second time.
    if (m_isFirst) return;
    if (tab == Bound) return refreshData();
    m_free->refreshData();
  });
}

void KXWolfGameFriendShipPage::fillTab(HostCell& page, int tab) {
  if (tab == Free) return page.insert(Ref<HostView>(*m_freeArea));
  m_column = page.add<HostScrollView>().fill().indicator(false).add<HostLinearLayout>().width(Dim::match());
  // The pages are made after the first answer began to be read, so what m_groups holds by now has
  // to be drawn here.
  showGroups();
}

void KXWolfGameFriendShipPage::refreshData() {
  m_isAsking = true;
  // Restarting drops the question before, so that an older answer can't overwrite a newer one.
  m_question.restart();
  m_hall.api().call(op::requestFriendshipList, friendListFields(m_hall, 0), m_question, [this](const ApiReply& reply) {
    m_isAsking = false;
    // A failed answer, or one without data, leaves the groups and the column as they were.
    if (reply.ok && reply.reply["data"]) came(reply.data);
  });
}

void KXWolfGameFriendShipPage::came(const Value& data) {
  m_offersCall = data["call"].num() == 1;
  if (m_offersCall && !m_callEntrance) addCallEntrance();
  m_groups = {};
  bool hasBound = false;
  for (const Value& friend_ : data["list"].items()) {
    hasBound |= isBound(friend_);
    // The relation is checked for a name before 1 is taken off it, as 0 would give an index far
    // outside m_groups. Relation 1 lands in m_groups[0], relation 3 in m_groups[2].
    if (!relationName(friend_["relation"]).empty())
      m_groups[std::size_t(friend_["relation"].whole() - 1)].push_back(friend_);
  }
  // The pages have to exist before one can be selected. Whoever has no bound friend starts on the
  // free ones; this is decided once, so later lists don't move the user to another tab.
  if (m_isFirst) {
    m_pager->tabs(m_life, TabCount, [this](HostCell& cell, int tab) { fillTab(cell, tab); });
    if (!hasBound) m_tabs->select(Free, false);
  }
  showGroups();
  m_isFirst = false;
}

// ---- Those whom a relation binds

void KXWolfGameFriendShipPage::showGroups() {
  // There is no column until the pager has filled the bound tab, yet a resized window may call
  // this earlier.
  if (!m_column) return;
  m_column->removeAll();
  // The entrance is 50 high and stands 12 above the bottom margin, so it covers 62; 70 leaves 8
  // between it and the last card.
  m_column->padding({Edge, 0, Edge, (m_offersCall ? 70 : 0) + m_hall.app().windowBottomMargin()});
  for (std::size_t relation = 0; relation < m_groups.size(); ++relation) {
    if (!m_groups[relation].empty()) addGroup(relation);
  }
  if (!m_column->children().empty()) return;
  HostView& area = m_column->add<HostView>().width(Dim::match()).height(420);
  area.add<KXWolfNoDataView>().setNoDataIconAndText("empty_list", "暂无密友");
}

void KXWolfGameFriendShipPage::addGroup(std::size_t relation) {
  const std::vector<Value>& friends = m_groups[relation];
  const std::string count = std::to_string(friends.size()) + '/' + std::to_string(Relations[relation].limit);
  const std::string title = std::string(Relations[relation].name) + " (" + count + ')';
  m_column->add<HostLabel>().text(title).font(15, Weight::Semibold).color(Ink).marginTop(16);
  // Two cards go in a line, and the inner bound stops at the end of an odd group: five friends
  // make lines of two, two and one.
  for (std::size_t first = 0; first < friends.size(); first += 2) {
    HostLinearLayout& line = m_column->add<HostLinearLayout>().across().gap(Gap).marginTop(10);
    for (std::size_t at = first; at < first + 2 && at < friends.size(); ++at) addCard(line, friends[at]);
  }
}

void KXWolfGameFriendShipPage::addCard(HostView& line, const Value& friend_) {
  using Card = KXWolfGameFriendShipItemCell;
  const Size size = Card::sizeOn(m_hall, Card::Friend);
  const auto reload = [this] { refreshData(); };
  const Card::Taps taps{.head = [this](const Value& tapped) { meetFriend(m_hall, tapped); },
                        .button =
                            [this, reload](const Value& tapped) {
                              // The id is copied into the callback, which may run long after the
                              // tap. A follow is entered into the groups at hand, while the last
                              // callback asks for the whole list.
                              chatOrFollow(
                                  m_hall, tapped, m_life, [this, id = tapped["kanuid"]] { followed(id); }, reload);
                            },
                        .menu =
                            [this, reload](const Value& tapped, Point corner) {
                              openFriendMenu(m_hall, tapped, corner, {reload, reload, reload, [] {}});
                            }};
  HostCell& cell = line.add<HostCell>("").size(size.width, size.height);
  cell.make<Card>(m_hall, Card::Friend, taps).updateCell(friend_);
}

void KXWolfGameFriendShipPage::followed(const Value& kanuid) {
  for (std::vector<Value>& friends : m_groups) {
    // The friend is searched by id in all groups, since the records may have been replaced by a
    // newer list since the tap. The change goes into a copy, which then takes the old record's
    // place.
    for (Value& each : friends) {
      if (sameId(each["kanuid"], kanuid)) each = each.copy().set("follow", 1);
    }
  }
  if (m_isAsking) refreshData();  // the answer on its way doesn't know it
  showGroups();
}

// It stays, whatever later lists say.
void KXWolfGameFriendShipPage::addCallEntrance() {
  HostView& window = m_hall.page().window();
  const double margin = m_hall.app().windowBottomMargin();
  addFootFade(window);
  HostLabel& entrance =
      window.add<HostLabel>().text("召唤奖励").font(16, Weight::Bold).color(white()).align(Align::Center);
  entrance.left(30).right(30).bottom(12 + margin).height(50).corner(25);
  entrance.background(Gradient{{{122, 110, 255}, {196, 103, 253}}}).onTap([this] {
    m_hall.appLogClick("closefriend011");
    m_hall.gotoPage("friendship_callList");
  });
  m_callEntrance = entrance;
}

}  // namespace kx::hall
