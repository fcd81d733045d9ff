/*
 * Fills the rows of a feed that stand between the posts: a card of topics, a notice and the radio
 * stations. Each builds its views in the constructor and gets its content through `fillData`,
 * which may come again with another item. The topics are rebuilt on each fill, while the notice
 * just changes words and tap. Taps open the page that the service named and leave a click record;
 * the stations are drawn by a function that the context may provide.
 */
#include "nimbus/cards/OtherRows.h"

#include "foundation/logs/RecordUtils.h"
#include "nimbus/core/InPageViews.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/Posts.h"
#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/look.h"
#include "platform/Host.h"

namespace kx::nimbus {
namespace {

// The rows of topics start below the header: three of them take 40 + 3 * 36 + 7 = 155 in height.
constexpr double Header = 40, TopicHeight = 36, Foot = 7;

}  // namespace

// ---- Topics

Record topicRecord(const Value& source) {
  // Joins the ids with commas and no trailing one: topics 3, 7 and 9 give "3,7,9", and an empty
  // list gives an empty string.
  std::string ids;
  for (const Value& topic : source["lists"].items()) ids += (ids.empty() ? "" : ",") + topic["feedId"].text();
  return Value::map(
      {{"feedid_map", ids}, {"feed_number", source["lists"].size()}, {"card_position", source["position"].num()}});
}

HotDiscussionCell::HotDiscussionCell(HostView& cell, const CardOwner& owner) : m_nimbus(owner.nimbus) {
  m_column = cell.add<HostLinearLayout>().width(Dim::match()).background(Paper);
  HostView& card = m_column->add<HostView>().left(15).right(15).corner(10).clip();
  card.background(Gradient{{Color::pair({238, 243, 255}, {28, 32, 52}), Color::pair({250, 245, 255}, {36, 28, 52})},
                           Gradient::TopLeftToBottomRight});
  card.add<HostImageView>().image("nimbus_topic").size(120, 80).right(0).top(0).touchable(false);
  m_icon = card.add<HostImageView>().size(16, 16).left(16).top(13);
  m_title = addText(card, "", 15, Ink, Weight::Medium).left(38).right(16).top(10);
  m_topics = card.add<HostLinearLayout>().left(0).right(0).top(Header).padding({0, 0, 0, Foot});
  m_band = m_column->add<HostView>().width(Dim::match()).height(4).background(Panel);
}

void HotDiscussionCell::fillData(const Value& item, int) {
  m_source = postOf(item);
  const Value topics = m_source["lists"];
  const bool isLower = m_source["position"].num() > 0;
  // Without topics the whole column goes, band included, so that no empty card is left in the
  // feed.
  m_column->gone(topics.empty());
  // The first child is the card, because the constructor adds it before the band; keep that order.
  // Further down the feed the card gets wider margins, and the band below closes it off.
  m_column->children()[0]->marginTop(isLower ? 15 : 6).marginBottom(isLower ? 15 : 10);
  m_band->gone(!isLower);
  m_icon->image(m_source["icon"].text());
  m_title->text(m_source["title"].text());
  // Rows of the last fill must go first, or the topics would pile up.
  m_topics->removeAll();
  for (int i = 0; i < topics.size(); ++i) addTopic(topics[i], i + 1 == topics.size());
}

void HotDiscussionCell::addTopic(const Value& topic, bool isLast) {
  HostView& row = m_topics->add<HostView>().width(Dim::match()).height(TopicHeight);
  row.add<HostImageView>().image("nimbus_star").size(16, 16).left(10).centerY();
  addText(row, topic["text"].text(), 14).left(29).right(89.5).centerY();
  addText(row, topic["desc"].text(), 11).maxWidth(70).right(16).centerY().alpha(0.4);
  if (!isLast) row.add<HostView>().height(0.75).left(16).right(16).bottom(0).background(Line);
  // The handler holds its own topic, so it doesn't depend on the row's index. A topic without an
  // action can't be tapped.
  if (!topic["action"].text().empty()) row.onTap([this, topic] { open(topic); });
}

void HotDiscussionCell::open(const Value& topic) const {
  m_nimbus.app().openGoto(topic["action"].text());
  recordClick(m_nimbus.host(), {.requireId = 16966,
                                .page = "orbelle.home",
                                .action = "content.hot_topic",
                                .args = topicRecord(m_source).set("feedid", topic["feedId"])});
}

// ---- Notice

FeedTopNoticeView::FeedTopNoticeView(HostView& cell, const CardOwner& owner) : m_nimbus(owner.nimbus) {
  HostView& ground = cell.add<HostView>().width(Dim::match()).height(50).background(Paper);
  m_banner = ground.add<HostView>().height(40).left(15).right(15).centerY().corner(7).background(Box).shadow(
      {black(0.2), {0, 2}, 8});
  m_banner->add<HostImageView>().image("nimbus_notice").size(22, 22).left(10).centerY();
  m_text = addText(*m_banner, "小云穹公告", 14).left(38).right(30).centerY();
  m_banner->add<HostImageView>().image("arrow_right_gray").size(24, 24).right(5).centerY();
}

void FeedTopNoticeView::fillData(const Value& item, int) {
  const Value source = item["source"];
  const std::string text = source["content"].text();
  // Until a text arrives, the label keeps the title from the constructor.
  if (!text.empty()) m_text->text(text);
  // Address and text are held by value, so a tap opens and records the notice of this fill.
  m_banner->onTap([this, text, to = source["detailGoto"].text()] {
    m_nimbus.app().openGoto(to);
    recordClick(
        m_nimbus.host(),
        {.requireId = "15690", .page = "orbelle.home", .action = "top.notice", .args = Value::map({{"text", text}})});
  });
}

// ---- Stations

FeedTopStationRow::FeedTopStationRow(HostView& cell, const CardOwner& owner) {
  // Asked once, when the row is built: with no maker `m_show` stays empty, and `fillData` then
  // does nothing.
  if (const auto& make = owner.nimbus.views().stations) m_show = make(cell, owner.nimbus);
}

}  // namespace kx::nimbus
