/*
 * Builds the rows of a rolling pill: one or two texts on the room's place of the hour, and the
 * headline when there is one. Both refresh methods store what came and call reloadData, which
 * makes the items anew and hands their views to the base class. turnTo notes the row and moves a
 * text that is too wide to its end and back. m_items must keep the order of the rows, since turnTo
 * finds its item by row number.
 */
#include "game_room/parts/top_bar/KXWolfRoomCpnRankVerticalScrollView.h"

#include <utility>

#include "foundation/text/colorText.h"
#include "foundation/widgets/safeClick.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/widgets/shortNumbers.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr double Width = 85, TextLeft = 7, TextWidth = 58, AvatarSide = 16, SecondsPerPoint = 0.06;
constexpr Color Pink{255, 49, 128}, Purple{255, 49, 224}, HeadlineText{158, 70, 51};

// A ground needs exactly two colours; with another number, as for the rank texts, which bring
// none, it runs from pink to purple.
Gradient groundOf(const Value& colors) {
  if (colors.size() != 2) return {{Pink, Purple}};
  return {{colorText(colors[0].text(), Pink), colorText(colors[1].text(), Purple)}};
}

}  // namespace

// Rank 0 or less gives one text. Rank 5 gives its place, then its value with the distance to the
// next; rank 1 has none above it, and rank 150 reads 100+ without a distance.
std::vector<std::string> hourRankTexts(const Value& record) {
  constexpr int LastNamed = 100;
  const int rank = int(record["rankNum"].num());
  if (rank <= 0) return {"未上榜"};
  const std::string place = rank > LastNamed ? "100+" : std::to_string(rank);
  const bool hasNext = rank > 1 && rank <= LastNamed;
  return {"小时榜" + place + "名", "火爆值" + HBZShortNum(record["value"].num()) + " " +
                                       (hasNext ? "距上差" + HBZShortNum(record["diff"].num()) : "")};
}

KXWolfRoomCpnRankVerticalScrollView::KXWolfRoomCpnRankVerticalScrollView(RoomContext& room,
                                                                         std::function<void()> rankTapped)
    : KXWolfUnlimitedVerticalScrollView(room.page(), LowerRowHeight),
      m_room(room),
      m_rankTapped(std::move(rankTapped)),
      m_texts(hourRankTexts({})) {
  width(Width);
  reloadData();
}

void KXWolfRoomCpnRankVerticalScrollView::refreshRankData(const Value& record) {
  if (record.empty() || !sameId(record["cid"], m_room.store().getRoomId())) return;
  m_texts = hourRankTexts(record);
  reloadData();
}

void KXWolfRoomCpnRankVerticalScrollView::refreshHeadlinesData(const Value& entrance) {
  // An empty value counts as no headline, so an entrance that is switched off takes its row away.
  m_headline = entrance["isShow"].num() == 1 ? entrance : Value();
  reloadData();
}

// The first item shows again, but the round goes on where it was: frequent news of the rank must not keep the headline
// from being seen.
void KXWolfRoomCpnRankVerticalScrollView::reloadData() {
  m_items.clear();
  for (const std::string& text : m_texts) m_items.push_back(makeItem(text, {}));
  if (m_headline) m_items.push_back(makeItem(m_headline["name"].text("狼人头条"), m_headline));
  Rows rows;
  for (const Item& item : m_items) rows.push_back(item.view);
  setRows(rows);
  for (const Item& item : m_items) {
    // The label is widened first, because the content is measured with it, and turnTo compares
    // that width with the room for text.
    item.label->width(item.label->naturalWidth() + 2);
    item.content->width(item.content->naturalWidth());
  }
  // m_at may lie past the end once the headline is gone. With three items and m_at 1 the round
  // goes on to 2; after the last it goes to 1, not 0, as the first item is already showing.
  if (m_at >= m_items.size()) m_at = 0;
  const std::size_t next = (m_at + 1) % m_items.size();
  start(next == 0 ? 1 : next);
}

KXWolfRoomCpnRankVerticalScrollView::Item KXWolfRoomCpnRankVerticalScrollView::makeItem(const std::string& text,
                                                                                        const Value& headline) const {
  const Ref<HostView> view = makeRef<HostView>();
  view->size(Width, LowerRowHeight).corner(LowerRowHeight / 2).background(groundOf(headline["bgColors"]));
  view->onTap([this, item = view.get(), gotoUrl = headline["gotoUrl"].text(), isHeadline = bool(headline)] {
    safeClick(m_room.page(), *item);
    if (!isHeadline) return m_rankTapped();
    if (!gotoUrl.empty()) m_room.host().navigator.open(gotoUrl);
  });
  HostView& area = view->add<HostView>().left(TextLeft).width(TextWidth).height(Dim::match()).clip();
  HostLinearLayout& content = area.add<HostLinearLayout>().across().gap(3).left(0).centerY();
  if (headline["hasTop1"].num() == 1) {
    content.add<HostImageView>()
        .image(headline["avatar"].text())
        .size(AvatarSide, AvatarSide)
        .corner(AvatarSide / 2)
        .border(0.5, white())
        .centerY();
  }
  const Color color = headline ? colorText(headline["textColor"].text(), HeadlineText) : white();
  HostLabel& label = content.add<HostLabel>().text(text).font(11, Weight::Medium).color(color).centerY();
  view->add<HostImageView>().image("arrow_right").size(12, 12).right(5).centerY();
  return {view, Ref<HostView>(content), Ref<HostView>(label)};
}

// A content 108 wide has 50 hidden beyond the 58 shown, so it takes 3 seconds each way and the row
// reports 6.15 seconds busy. The movement starts after the slide, whose time busy leaves out;
// content that fits asks for no extra time.
KXWolfUnlimitedVerticalScrollView::Turn KXWolfRoomCpnRankVerticalScrollView::turnTo(std::size_t row) {
  m_at = row;
  HostView& content = *m_items[row].content;
  const double hidden = content.size().width - TextWidth;
  if (hidden <= 0) return {.fades = true};
  constexpr double Wait = 0.15;
  const double oneWay = hidden * SecondsPerPoint;
  m_room.page()
      .animate(content)
      .x(0, -hidden)
      .after(SlideTime + Wait)
      .seconds(oneWay)
      .curve(Curve::Linear)
      .andBack()
      .start();
  return {.fades = true, .busy = Wait + 2 * oneWay};
}

}  // namespace kx::room
