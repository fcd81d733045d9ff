/*
 * Runs the bar for comments: a field, a send button and a mask over the page. `turnTo` changes who
 * is answered, and puts away or brings back the drafts. A tap on the send button leads, after a
 * short delay, to `sendNow`, which hands text and target to the `send` action; the owner reports
 * success through `sent`, which clears the text. The keyboard reports to `turned`, which shows or
 * hides the bar according to its `Stay`.
 */
#include "nimbus/core/widgets/FeedInputBar.h"

#include <iterator>
#include <random>
#include <utility>

#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/rideKeyboard.h"
#include "nimbus/core/widgets/warnOfLength.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr int MostCharacters = 500;
constexpr double SendAfter = 0.2, TabsHeight = 70, BelowResting = 20, BelowWriting = 10;
constexpr Color AroundBox = Color::pair({243, 243, 243}, {26, 26, 26});
constexpr std::string_view Reasons = "说说你投票的理由";
constexpr std::string_view Friendly[] = {"友好评论才能获得好感", "暖心的人运气向来不会太差", "陪伴就是最真诚的安慰",
                                         "善意发言才能收到真诚回应", "温暖的陪伴需要友爱地发言"};

std::string_view anyFriendly() {
  std::random_device chance;
  return Friendly[std::uniform_int_distribution<std::size_t>(0, std::size(Friendly) - 1)(chance)];
}

// The lower end of an iPhone's page lies behind its home bar.
double homeRoom(const NimbusContext& nimbus) { return nimbus.host().system.isIos() ? 15 : 0; }

// Notices name it in their own way, and some are of a whole answer.
std::string idOf(const Value& comment) {
  // The first id found wins. Without one, the id of the answer or the feed is joined with the
  // user's: "7" and "3" give "73". An absent comment gives "", the key of the post.
  const std::string id = comment["commentid"].text(comment["commentId"].text());
  return id.empty() ? comment["answerFeedId"].text(comment["feedid"].text()) + comment["user"]["userId"].text() : id;
}

}  // namespace

// The friendly words are drawn once for a bar, so the same hint returns whenever the post is
// answered again.
FeedInputBar::FeedInputBar(NimbusContext& nimbus, Actions actions, Stay stay)
    : m_nimbus(nimbus), m_actions(std::move(actions)), m_stay(stay), m_words(anyFriendly()) {
  fill();
  build();
  m_panel->gone(stay != Always);
  placeholder(m_words);
}

void FeedInputBar::build() {
  const bool once = m_stay == Once;
  m_mask = add<HostView>().fill().background(black(0.1)).hidden().onLeave([this] { dismiss(); });
  m_panel = add<HostView>().width(Dim::match()).bottom(0).background(once ? AroundBox : Paper);
  m_panel->swallow();
  m_box = m_panel->add<HostView>().left(15).right(15).top(10).corner(once ? 30 : 25).background(once ? Paper : Panel);
  m_box->marginBottom(BelowResting + homeRoom(m_nimbus));
  // The room of 100 at the right keeps the text clear of the send button, which takes 54 + 8 = 62
  // from that edge.
  m_field = m_box->add<HostEditText>().width(Dim::match()).minHeight(45).maxHeight(120).padding({20, 13.5, 100, 13.5});
  m_field->font(15).color(Ink).maxLength(MostCharacters + 1).returnKey(ReturnKey::Send);
  m_field->onChange(m_life, [this](const std::string& text) { textChanged(text); });
  m_field->onReturn(m_life, [this] { sendComment(); });
  // Gaining the focus brings the panel back; losing it does nothing here, since `turned` hides the
  // panel.
  m_field->onFocus(m_life, [this](bool focused) {
    if (focused) m_panel->gone(false);
  });
  m_send = addText(*m_box, "发送", 12, white(), Weight::Bold).align(Align::Center).size(54, 30).corner(15);
  m_send->background(Brand).right(8).bottom(7.5).hidden().onTap([this] { sendComment(); });
  rideKeyboard(m_nimbus, *m_panel, m_life,
               {.lowered = homeRoom(m_nimbus) + (once ? hiddenBelow(m_nimbus, TabsHeight) : 0),
                .rise = 0.15,
                .fall = 0.25,
                .turned = [this](bool isUp) { turned(isUp); }});
}

FeedInputBar& FeedInputBar::placeholder(std::string_view text) { return m_field->placeholder(text, Quiet), *this; }

// ---- Keyboard

void FeedInputBar::turned(bool isUp) {
  m_mask->hidden(!isUp);
  // On iOS the gap is 10 + 15 = 25 while writing and 20 + 15 = 35 at rest; elsewhere it is 10 and
  // 20.
  m_box->marginBottom((isUp ? BelowWriting : BelowResting) + homeRoom(m_nimbus));
  if (m_actions.turned) m_actions.turned(isUp);
  if (!isUp) leaveAnswered();
  if (isUp || m_stay == Always) return;
  m_panel->gone();
  if (m_stay != Once) return;
  // `sendComment` sets `m_hasSent` before it lowers the keyboard, so a text on its way isn't also
  // reported as left.
  if (m_actions.left && !m_hasSent) m_actions.left(m_field->text());
  // The wait is 0.4 s, twice the 0.2 s after which `sendNow` runs.
  m_nimbus.page().after(2 * SendAfter, m_life, [this] { silence(*this); });  // what it has to send goes first
}

void FeedInputBar::dismiss() { m_field->hideKeyboard(); }

// ---- Writing

void FeedInputBar::replyComment(const Value& comment, const Value& thread) {
  // An absent comment changes nothing; `replyPost` is the way to answer the post.
  if (!comment) return;
  turnTo({comment, thread});
  open();
}

void FeedInputBar::replyPost() {
  turnTo({});
  open();
}

// What was begun for somebody else waits until he is answered again, and what was sent just now still goes to him.
void FeedInputBar::turnTo(const Reply& reply) {
  // Must come first: a waiting text goes out with `m_reply`, which still names the former target
  // here. The text stays in the field and becomes a draft of that target, where `sent` finds and
  // erases it later.
  sendNow();
  m_isAnswered = false;
  if (!m_field->text().empty()) m_drafts[idOf(m_reply.comment)].push_back(m_field->text());
  m_reply = reply;
  placeholder(reply.comment ? "回复" + reply.comment["user"]["name"].text() : m_words);
  // The newest draft moves from the list into the field, so it isn't kept twice. Turning to the
  // same comment again pushes the text and takes it straight back.
  std::vector<std::string>& drafts = m_drafts[idOf(reply.comment)];
  m_field->text(drafts.empty() ? "" : drafts.back());
  if (!drafts.empty()) drafts.pop_back();
}

// What had been begun for the post before comes again after it.
void FeedInputBar::lose(const Value& comment) {
  const std::string id = idOf(comment);
  // Concerns the bar if the deleted comment is the answered one or the one above it.
  if (idOf(m_reply.comment) != id && idOf(m_reply.thread) != id) return;
  // Stores the id of the answered comment, not of the deleted one, because `sent` looks up the id
  // in its reply.
  m_lost.insert(idOf(m_reply.comment));
  // Emptied before `turnTo`, so that the text in the field counts as a draft of the post and comes
  // right back, and a waiting one is sent to the post.
  m_reply = {};
  turnTo({});
}

// The user may have moved on before the answer arrives. If "Hi" was sent to A and the bar has
// turned to B, "Hi" is erased from A's drafts and the field is left alone. For a comment in
// `m_lost`, the drafts of the post are searched.
void FeedInputBar::sent(const std::string& text, const Reply& reply) {
  const std::string asked = idOf(reply.comment), id = m_lost.contains(asked) ? "" : asked;
  const bool isOpen = idOf(m_reply.comment) == id;
  if (isOpen && m_field->text() == text) {
    m_field->text("");
  } else {
    std::erase(m_drafts[id], text);
  }
  m_isAnswered |= isOpen;
  leaveAnswered();
}

// While he has the keyboard, he is about to write to the same person again.
void FeedInputBar::leaveAnswered() {
  // Called both when a text has arrived and when the keyboard goes, as either may happen last.
  if (m_isAnswered && m_field->text().empty() && !m_field->isFocused()) turnTo({});
}

void FeedInputBar::askForReasons() {
  m_words = Reasons;
  // While a comment is answered its hint stays; the new words appear when the bar turns back to
  // the post.
  if (!m_reply.comment) placeholder(m_words);
}

void FeedInputBar::textChanged(const std::string& text) {
  // Asked before the button's state is set below, so it pops up at the first character and not at
  // each further one.
  if (!text.empty() && m_send->isHidden())
    m_nimbus.page().animate(*m_send).scale(0, 1).alpha(0, 1).seconds(0.15).start();
  m_send->hidden(text.empty());
  warnOfLength(m_nimbus, text, MostCharacters + 1, TextIsLong);
}

// A second tap within that moment sends the same text, not another one.
void FeedInputBar::sendComment() {
  if (m_field->text().empty()) return;
  // The text isn't taken yet: `sendNow` reads the field when the delay is over, or earlier if
  // `turnTo` calls it.
  m_hasSent = m_isSending = true;
  m_sending.restart();
  m_nimbus.page().after(SendAfter, m_sending, [this] { sendNow(); });
  dismiss();
}

void FeedInputBar::sendNow() {
  const std::string text = m_field->text();
  // The flag is cleared by the first call, so a timer that fires after `turnTo` has already sent
  // the text does nothing.
  if (std::exchange(m_isSending, false) && !text.empty()) m_actions.send(text, m_reply);
}

// The reply is dropped on the way to `send`, since the caller already knows which comment this bar
// serves. The text written before is put back before the keyboard opens.
void openCommentBar(NimbusContext& nimbus, InPageViews::Comment comment) {
  nimbus.page()
      .window()
      .add<FeedInputBar>(nimbus,
                         FeedInputBar::Actions{[send = std::move(comment.send)](
                                                   const std::string& text, const FeedInputBar::Reply&) { send(text); },
                                               std::move(comment.turned), std::move(comment.left)},
                         FeedInputBar::Once)
      .placeholder(comment.placeholder)
      .write(comment.text)
      .open();
}

}  // namespace kx::nimbus
