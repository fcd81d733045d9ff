/*
 * Draws the question of a post with its options as rows or as picture tiles, and sends the
 * reader's choice. bindData stores the post and where it is shown, draws all parts and starts a
 * watch on the post. vote does not touch the views: when the service agrees, Posts records the
 * choice, and the news of it comes back through the watch, which rebuilds the options with their
 * counts. Drawing reads m_info and m_source, so both must be set before showOptions and
 * showComment run.
 */
#include "nimbus/cards/VoteView.h"

#include <algorithm>
#include <utility>

#include "foundation/text/ShortNumber.h"
#include "nimbus/core/FeatureUser.h"
#include "nimbus/core/FeedConfig.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/Posts.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/look.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostSystem.h"
#include "platform/views/LastTap.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr double RowHeight = 40, Sides = 60, DiarySides = 108, Gap = 3;
// The card differs from the bars, which lie on the white of their rows.
constexpr Color Tint = Color::pair({78, 127, 255, 0.15}, white(0.12)),
                BarOfOthers = Color::pair({0, 16, 157, 0.03}, white(0.05));

// A count below 0 shows as 0. Up to 9999 the number stands in full; 10000 becomes 1.0W.
std::string people(const Value& count, std::string_view ending) {
  constexpr NumberForm Form{{{10'000, 10'000, 1, "W"}}};
  return shortNumber(std::max<std::int64_t>(count.whole(), 0), Form) + std::string(ending);
}

}  // namespace

VoteView::VoteView(HostView& parent, NimbusContext& nimbus, std::function<void(int option)> pictureTapped)
    : m_nimbus(nimbus), m_pictureTapped(std::move(pictureTapped)) {
  m_view = parent.add<HostLinearLayout>().width(Dim::match());
  HostLinearLayout& block =
      m_view->add<HostLinearLayout>().width(Dim::match()).padding({15, 12, 15, 12}).corner(10).background(Tint);
  HostLinearLayout& head = block.add<HostLinearLayout>().across().height(18);
  m_badge = head.add<HostImageView>().size(18, 18).marginRight(4);
  m_tips = addText(head, "", 12, Brand).centerY();
  m_question = addText(block, "", 15, Ink, Weight::Medium).lines(0).width(Dim::match()).marginTop(8);
  m_options = block.add<HostLinearLayout>().width(Dim::match()).marginTop(10);
  HostView& foot = block.add<HostView>().width(Dim::match()).height(18).marginTop(10);
  m_people = addText(foot, "", 12, Quiet).right(0).centerY();
  m_hint = addText(foot, "", 12, Quiet).left(0).right(80).centerY();

  m_comment =
      m_view->add<HostView>().width(Dim::match()).height(40).marginTop(8).corner(8).border(1, Line).background(Paper);
  m_avatar = m_comment->add<HostImageView>().size(24, 24).corner(12).left(8).centerY();
  addText(*m_comment, "说说你投票的理由", 13, Quiet).left(40).centerY();
  // The field takes no text itself: it posts an event with the post's id, comment count and row.
  // For a post that lacks its id or comment count it does nothing.
  m_comment->onTap([this] {
    if (!m_post.has("feedid") || !m_post.has("commentNum")) return;
    m_nimbus.host().events.post(
        Noti::VoteKeyboard,
        eventMessage(
            Value::map({{"feedId", m_post["feedid"]}, {"commentNum", m_post["commentNum"]}, {"itemRow", m_row}})));
  });
}

void VoteView::bindData(const Value& post, std::string_view sourceFrom, int row) {
  m_post = post;
  m_info = post["voteInfo"];
  // A view, not a copy: the caller's text must last as long as this object uses it.
  m_source = sourceFrom;
  m_row = row;
  m_nimbus.host().lastTap.guard(*m_options, "vote on " + post["feedid"].text());
  m_badge->image(m_info["icon"].text());
  m_tips->text(m_info["tips"].text("小云穹投票"));
  m_question->text(m_info["title"].text());
  showOptions();
  showComment();
  m_shown.restart();
  m_nimbus.posts().watch(post, m_shown, [this](const Value& news) {
    // News of other types, such as a like, does not rebuild the options.
    if (const std::string type = news["types"].text(); type != "vote" && type != "counts") return;
    m_info = m_post["voteInfo"];
    showOptions();
    showComment();
  });
}

void VoteView::showComment() {
  // Hidden where no source is named, on the post's own page, and unless the service asks for it.
  m_comment->gone(m_source.empty() || m_source == SourceFrom::feed_detail || !isOne(m_info["showComment"]));
  const std::string own = m_nimbus.user().info()["userAvatar"].text();
  m_avatar->gone(own.empty()).image(pictureOf(m_nimbus, own));
}

// ---- Options

void VoteView::showOptions() {
  const Value options = m_info["options"];
  const bool pictures = isOne(m_info["type"]);
  m_options->removeAll();
  m_options->across(pictures).gap(pictures ? Gap : 5);
  for (int i = 0; i < options.size(); ++i) pictures ? addTile(options[i], i, options.size()) : addRow(options[i]);
  m_hint->text(m_info["desc"].text("选择并表达你的观点"));
  m_people->text(people(m_info["totalCount"], "人参与"));
}

// Behind an option, as long as its share of the votes.
HostView& VoteView::addBar(HostView& parent, const Value& option) {
  // Two weighted views share the track: 1 vote of 4 gives 0.25 of colour and 0.75 of nothing. At a
  // share of 0 or 1 the view without width is left out. The clamp keeps a count above the total at
  // full length, and a total of 0 gives no bar.
  const double votes = option["count"].num(), all = m_info["totalCount"].num();
  // Untouchable, so that a tap goes through to the row or label that votes.
  HostLinearLayout& track =
      parent.add<HostLinearLayout>().across().fill().touchable(false).gone(!isOne(m_info["voted"]));
  const double share = all > 0 ? std::clamp(votes / all, 0., 1.) : 0;
  const Color color = isOne(option["selected"]) ? Brand.withAlpha(0.1) : BarOfOthers;
  if (share > 0) track.add<HostView>().weight(share).height(Dim::match()).background(color);
  if (share < 1) track.add<HostView>().weight(1 - share);
  return track;
}

void VoteView::addRow(const Value& option) {
  const bool voted = isOne(m_info["voted"]), chosen = isOne(option["selected"]);
  const Color color = chosen ? Brand : Ink;
  const Weight weight = chosen ? Weight::Medium : Weight::Regular;
  HostView& row = m_options->add<HostView>().width(Dim::match()).height(RowHeight).corner(8).clip().background(Paper);
  row.border(chosen ? 1 : 0, Brand).onTap([this, option] { vote(option); });
  // Added before the words, so that it lies behind them.
  addBar(row, option);
  HostLinearLayout& words =
      row.add<HostLinearLayout>().across().left(12).right(70).centerY().alpha(voted && !chosen ? 0.3 : 1);
  addText(words, option["text"].text(), 14, color, weight).centerY();
  if (chosen) words.add<HostImageView>().image("nimbus_tick").size(14, 14).marginLeft(4).centerY().priority(1);
  if (voted) addText(row, people(option["count"], "人"), 14, color, weight).right(12).centerY().alpha(chosen ? 1 : 0.3);
}

void VoteView::addTile(const Value& option, int position, int options) {
  const bool voted = isOne(m_info["voted"]), chosen = isOne(option["selected"]);
  const double known = m_options->size().width;  // nothing before the first layout
  const double all =
      known > 0 ? known : m_nimbus.page().window().size().width - (m_source.empty() ? DiarySides : Sides);
  // With a window of 375 in the feed, no layout yet and 3 options, 375 - 60 = 315 is shared: less
  // two gaps of 3, that makes 103 for each tile.
  const double width = (all - Gap * (options - 1)) / options;
  const double words = options >= 4 ? 30 : 35;
  HostView& tile = m_options->add<HostView>().size(width, width + words).corner(8).clip().background(Paper);
  HostImageView& picture =
      tile.add<HostImageView>().image(option["img"]["small"].text()).size(width, width).left(0).top(0);
  // The picture reports its position to the owner; the label under it is what votes.
  picture.alpha(voted && !chosen ? 0.5 : 1).onTap([this, position] { m_pictureTapped(position); });
  HostView& label =
      tile.add<HostView>().width(Dim::match()).height(words).bottom(0).onTap([this, option] { vote(option); });
  addBar(label, option);
  HostLabel& text = addText(label, voted ? people(option["count"], "人") : option["text"].text(), 12,
                            chosen ? Brand : Ink, chosen ? Weight::Medium : Weight::Regular);
  text.align(Align::Center).width(Dim::match()).centerY().alpha(voted && !chosen ? 0.3 : 1);
  // Added last, over picture and label, and untouchable so that both still get their taps.
  if (chosen) tile.add<HostView>().fill().corner(8).border(1, Brand).touchable(false);
}

// ---- Voting

void VoteView::vote(const Value& option) {
  if (m_nimbus.user().isRefused()) return;
  if (isOne(m_info["voted"])) return m_nimbus.toast("你已完成投票，不可取消", 2);
  const std::string id = m_post["feedid"].text();
  // Stops a second tap while the first is on its way, for the same post alone: a reused card may
  // vote for the post it shows now.
  if (m_votesFor == id) return;
  m_votesFor = id;
  // The card may have gone by then, or show another post; and other pages hear of it also when this one has gone.
  const std::string chosen = "已选择「" + option["text"].text() + "」";
  const Value vote = Value::map({{"index", option["index"]},
                                 {"feedId", m_post["feedid"]},
                                 {"sourceFrom", m_source.empty() ? Value() : Value(m_source)},
                                 {"desc", chosen}});
  const bool isInFeed = m_source == SourceFrom::feed;
  // In the feed VoteSuccess is not sent; there iOS alone gets VoteComment instead.
  const auto tell = [&host = m_nimbus.host(), vote, isInFeed](const ApiReply& reply) {
    if (reply.ok && !isInFeed) host.events.post(Noti::VoteSuccess, eventMessage(vote));
    if (reply.ok && isInFeed && host.system.isIos()) host.events.post(Noti::VoteComment, eventMessage());
  };
  // Wrapped by m_life because it touches this view, which may be gone. The id is compared since a
  // later vote for another post may have taken m_votesFor.
  auto rest = m_life.guard([this, id] {
    if (m_votesFor == id) m_votesFor.reset();
  });
  const auto voted = [&posts = m_nimbus.posts(), vote, rest](const ApiReply& reply) mutable {
    // Runs after a failure too, so that the reader can try again.
    rest();
    if (reply.ok) posts.voted(vote["feedId"], vote["index"], vote["desc"]);
  };
  // Two lives for two callbacks: the event is tied to the life of the host, the record of the vote
  // to that of the context.
  m_nimbus.api().call(URLType::FeedVoteUrl, {{"feedId", m_post["feedid"].text()}, {"choiceIndex", option["index"]}},
                      m_nimbus.host().life(), tell, m_nimbus.life(), voted);
}

}  // namespace kx::nimbus
