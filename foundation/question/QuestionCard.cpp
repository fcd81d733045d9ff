/*
 * Builds a card on a ground that fills the page, in one of two layouts: a row of buttons under
 * title and message, or rows stacked under the message. Buttons, the ground and, if allowed, the
 * back key lead to `end`, which closes the card and then runs the action. `ask` puts the card into
 * the window's dialog layer, and `askYesOrNo` ties the action to its owner's life.
 */
#include "foundation/question/QuestionCard.h"

#include <utility>

#include "platform/PageHost.h"
#include "platform/views/HostDialog.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

constexpr double SideRoom = 30, StackSideRoom = 40, Widest = 315, ButtonHeight = 62, RowHeight = 50;
constexpr Color Line{128, 128, 128, 0.16}, StackLine{128, 128, 128, 0.1};  // on any ground
constexpr Color StackText{100, 100, 100}, StackChoice{22, 19, 241};

}  // namespace

QuestionCard::QuestionCard(PageHost& page, Question question) {
  // Copies the two values, as `question` is gone when a tap comes.
  const auto leave = [this, outside = question.onOutside, closes = question.closesOutside] {
    if (closes) end(outside);
  };
  // The empty handler keeps the back key from the page even when it doesn't close the card.
  fill().background(black(0.4)).swallow().onTap(leave).onBack([] {});
  // Where `closesOutside` is false, `leave` does nothing, so the key is still held back.
  if (question.closesByKey || question.stacked) onBack(leave);

  HostLinearLayout& card = add<HostLinearLayout>();
  const double side = question.stacked ? StackSideRoom : SideRoom;
  // A page of 375 leaves 375 - 2 * 30 = 315, just the widest; a stacked card gets 375 - 2 * 40 =
  // 295. On a wider page the card stays centred at 315.
  card.width(Dim::match()).maxWidth(Widest).centerX().marginLeft(side).marginRight(side).centerY();
  // Without `swallow` a tap on the card would count as one on the ground.
  card.background(question.ground).corner(question.stacked ? 20 : 15).clip().swallow();
  if (question.stacked) {
    addStack(card, question);
  } else {
    card.padding({0, 40, 0, 0});
    addText(card, question);
    addRow(card, question);
  }
  card.alpha(0);
  page.animate(card).alpha(0, 1).seconds(0.15).start();
  page.post(card, [&page, &card] { leaveKeyboard(page, card); });
}

void QuestionCard::addText(HostView& column, const Question& question) {
  if (!question.title.empty()) {
    column.add<HostLabel>()
        .text(question.title)
        .font(18)
        .color(question.titleColor)
        .lines(0)
        .align(Align::Center)
        .left(SideRoom)
        .right(SideRoom);
  }
  // From here `m_message` stays unset, so `message` must not be called on such a card.
  if (question.message.empty()) return;
  HostLabel& message = column.add<HostLabel>();
  m_message = message;
  message.text(question.message).color(question.titleColor).lines(0).align(Align::Center);
  message.font(question.title.empty() ? 15 : 14)
      .lineSpacing(4)
      .left(question.messageEdge)
      .right(question.messageEdge)
      .marginTop(question.title.empty() ? 0 : 5);
}

HostView& QuestionCard::addButton(HostView& parent, const Answer& answer, double fontSize) {
  HostView& button = parent.add<HostView>();
  button.add<HostLabel>().text(answer.text).font(fontSize).color(answer.color).center();
  return button.onTap([this, action = answer.action] { end(action); });
}

void QuestionCard::addRow(HostView& column, const Question& question) {
  column.add<HostView>().height(0.5).left(20).right(20).marginTop(40).background(Line);
  HostLinearLayout& row = column.add<HostLinearLayout>().across();
  row.width(Dim::match()).height(ButtonHeight);
  for (const Answer& answer : question.answers) addButton(row, answer, 16).weight(1).height(Dim::match());
}

void QuestionCard::addStack(HostView& column, const Question& question) {
  // Only the message is shown in this layout; a title would be left out.
  HostLabel& message = column.add<HostView>().width(Dim::match()).height(2 * RowHeight).add<HostLabel>();
  m_message = message;
  message.text(question.message).font(15).color(StackText).lines(2).align(Align::Center).left(20).right(20).centerY();
  for (const Answer& answer : question.answers) {
    // The answer's own colour is replaced, so stacked cards look alike.
    HostView& row =
        addButton(column, {answer.text, answer.action, StackChoice}, 15).width(Dim::match()).height(RowHeight);
    row.add<HostView>().width(Dim::match()).height(1).background(StackLine);
  }
}

void QuestionCard::message(const StyledText& now) { m_message->text(now); }

void QuestionCard::close() { silence(*this); }

// The card goes first: its action may close the page, or ask the next question.
void QuestionCard::end(const std::function<void()>& action) {
  close();
  if (action) action();
}

QuestionCard& ask(PageHost& page, QuestionCard::Question question) {
  return page.window().above(PageWindow::Above::Dialog).add<QuestionCard>(page, std::move(question));
}

QuestionCard& askYesOrNo(PageHost& page, std::string_view question, const LifeSign& owner, std::function<void()> action,
                         std::string_view cancel, std::string_view sure) {
  const auto act = [owner, action = std::move(action)] {
    // Checked at the tap: if the owner has gone, the card closes and nothing else happens.
    if (action && owner.on()) action();
  };
  return ask(page, {.title = std::string(question),
                    .answers = {{std::string(cancel), {}}, {std::string(sure), act, QuestionCard::Confirm}}});
}

}  // namespace kx
