/*
 * Keeps the red dots of the close-friends menu. Times of the latest news come in two ways, with a
 * list's answer through listCame() and with pushes through pushed(). Both lead to lookFor(), which
 * weighs them against the read marks in the preferences, and then to showDots(), which sets the
 * dot of each news row and the one on the navigation bar.
 */
#include "game_hall/pages/friends/KXWolfFriendShipMenuView.h"

#include <algorithm>

#include "foundation/widgets/NavigationBar.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/core/widgets/KXWolfRulePage.h"
#include "game_hall/pages/friends/friendships.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/TextStore.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {
namespace {

// Indexed by Kind, so the order is that of the enum.
constexpr std::string_view ReadMarks[] = {ApplyReadMark, RecordReadMark},
                           Times[] = {"friend_apply_time", "friend_record_time"};
// A push of type 10 is about Applications, one of type 11 about Records.
constexpr int RedDotEvent = 405, FirstKind = 10;  // as pushes count them

}  // namespace

KXWolfFriendShipMenuView::KXWolfFriendShipMenuView(HallContext& hall, NavigationBar& bar)
    : m_hall(hall),
      m_bar(bar),
      m_menu(hall, hall.page().window(), {.width = 160, .gap = 10, .right = 16, .grows = true}) {
  addButton();
  m_menu.add("help_dark", "密友说明", [this] {
    m_hall.appLogClick("haoyou005");
    showRulePage(m_hall, "BabyAndWingsFriendShip", "密友说明");
  });
  m_menu.add("set_dark", "设置", [this] {
    m_hall.appLogClick("haoyou006");
    m_hall.gotoPage("friendship_setting");
  });
  // Both rows are needed before the first push, as showDots() reaches for the dot of each.
  addNews(Applications, "invite_dark", "申请列表", "closefriend004", "friendship_apply_list");
  addNews(Records, "message_dark", "消息记录", "closefriend005", "friendship_message_list");
  hall.host().events.on("kBusinessGameReceivedMessage", m_life,
                        [this](const Value& message) { pushed(payloadOf(message)); });
}

void KXWolfFriendShipMenuView::addButton() {
  HostImageView& more = m_bar.right().add<HostImageView>().image("more_dark").size(36, 36).padding(Insets::all(6));
  more.onTap([this] {
    if (m_isEnabled) m_menu.show();
  });
}

void KXWolfFriendShipMenuView::addNews(Kind kind, std::string_view icon, std::string_view title,
                                       std::string_view button, std::string_view page) {
  m_news[kind].row = m_menu.add(icon, title, [=, this] {
    // `time` is kept, so the dot returns at the next lookFor() if the read mark is still older.
    m_news[kind].told = 0;
    showDots();
    m_hall.appLogClick(button);
    m_hall.gotoPage(page);
  });
}

void KXWolfFriendShipMenuView::listCame(const Value& data) {
  for (const Kind kind : {Applications, Records}) {
    // The list's time replaces the old one even when it is earlier; a push can only raise it.
    m_news[kind].time = data[Times[kind]].num();
    lookFor(kind);
  }
  showDots();
}

void KXWolfFriendShipMenuView::pushed(const Value& message) {
  const Value data = message["data"];
  if (message["event"].text() != "wolf_hall" || data["eventid"].whole() != RedDotEvent) return;
  for (const Kind kind : {Applications, Records}) {
    if (data["type"].whole() == FirstKind + kind)
      m_news[kind].time = std::max(m_news[kind].time, data["timestamp"].num());
    lookFor(kind);
  }
  showDots();
}

// Only a look at the news themselves takes a dot away. A list that was on its way may have brought it back since.
void KXWolfFriendShipMenuView::lookFor(Kind kind) {
  News& news = m_news[kind];
  const double read = Value(m_hall.host().preferences.get(ReadMarks[kind], "0")).num();
  // With time 500 and read 400, told becomes 500. If a list then brings time 300, told stays 500
  // until the read mark reaches it.
  if (read < news.time)
    news.told = news.time;
  else if (news.told <= read)
    news.told = 0;
}

void KXWolfFriendShipMenuView::showDots() const {
  for (const News& news : m_news) news.row.dot->gone(news.told == 0);
  m_bar.redPoint(std::ranges::any_of(m_news, [](const News& news) { return news.told > 0; }));
}

}  // namespace kx::hall
