/*
 * Lays a question over a layer: whether to turn down everyone who courts, at a price for each of
 * them. Two looks share one constructor, and `inOneSentence` picks width, text and buttons
 * together. Cancelling or leaving removes the view. Confirming locks the button and calls back but
 * leaves the view standing, so that the owner can unlock it for another try or drop the dialog.
 */
#include "game_room/modes/matchmaking/KXWolfRoomSSXLDialogRefuse.h"

#include <string>
#include <utility>

#include "foundation/color/palette.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/widgets/coverPage.h"
#include "game_room/core/RoomContext.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr Color CancelGrey{151, 151, 151}, CostRed{226, 82, 82}, Accent{231, 96, 159};

// One card goes to each person, so the cost is the number of people times the card's price: 3
// people at a price of 20 give "60缇缇币", set in red. Both callers check first that there is a card.
StyledText describe(const std::string& beginning, int personNumber, const Value& card) {
  const std::string cost = Value(personNumber * card["price"].num()).text() + "缇缇币";
  return StyledText(beginning + "拒绝在座" + std::to_string(personNumber) + "人的表白，将消耗")
      .add(cost, CostRed)
      .add("，确定拒绝吗？");
}

HostLabel& addText(HostLinearLayout& column, const StyledText& text) {
  HostLabel& message = column.add<HostLabel>().text(text).lines(0).align(Align::Center);
  return message.width(Dim::match()).padding({50, 0, 50, 0});
}

// The box for the picture is drawn in any case; without a card the sentence is left out, since it
// would have no price to name.
void askInOneSentence(HostLinearLayout& column, int personNumber, const Value& card) {
  HostView& box = column.add<HostView>().size(84, 84).corner(8).centerX().background({243, 243, 243});
  box.add<HostImageView>().image(card["image"].text()).size(60, 60).fit(PictureFit::Fit).center();
  if (!card) return;
  const std::string cards = "发送" + std::to_string(personNumber) + "张好人卡，";
  addText(column, describe(cards, personNumber, card)).font(13).color(black()).marginTop(17);
}

// Without a card the heading shrinks from "发送3张好人卡" to "发送好人卡" and the price line is dropped. This
// form can still be confirmed then, unlike the one with a single sentence.
void askWithHeading(HostLinearLayout& column, int personNumber, const Value& card) {
  column.add<HostImageView>().image("marry_good_card").size(96, 118).centerX();
  const std::string count = card ? std::to_string(personNumber) + "张" : "";
  column.add<HostLabel>().text("发送" + count + "好人卡").font(18, Weight::Medium).color(Ink).centerX().marginTop(17);
  if (card) addText(column, describe("", personNumber, card)).font(14).color(CancelGrey).marginTop(4);
}

// Equal weights give both buttons the same share of the row, whatever their words.
HostLabel& addWords(HostLinearLayout& row, std::string_view text, double height) {
  return row.add<HostLabel>().text(text).font(16).align(Align::Center).height(height).weight(1);
}

// The buttons, "no" first.
using Answers = std::pair<HostLabel&, HostLabel&>;

Answers addPills(HostLinearLayout& column) {
  constexpr double Height = 40;
  HostLinearLayout& row = column.add<HostLinearLayout>().across().width(Dim::match()).gap(15);
  row.padding({25, 25, 25, 25});
  HostLabel& cancel = addWords(row, "取消", Height).color(CancelGrey);
  cancel.corner(Height / 2).border(1, CancelGrey).background(white());
  HostLabel& sure = addWords(row, "确定", Height).color(white());
  sure.corner(Height / 2).background(Accent);
  return {cancel, sure};
}

Answers addWordsBelowLine(HostLinearLayout& column) {
  constexpr double Height = 60;
  column.add<HostView>().size(Dim::match(), 0.5).background(black(0.08)).marginTop(47).marginLeft(20).marginRight(20);
  HostLinearLayout& row = column.add<HostLinearLayout>().across().size(Dim::match(), Height).padding({20, 0, 20, 0});
  HostLabel& cancel = addWords(row, "取消", Height).color(CancelGrey);
  return {cancel, addWords(row, "确定", Height).color(Accent)};
}

}  // namespace

KXWolfRoomSSXLDialogRefuse::KXWolfRoomSSXLDialogRefuse(RoomContext& room, HostView& layer, int personNumber,
                                                       const Value& card, bool inOneSentence,
                                                       std::function<void()> sure)
    : m_view(layer.add<HostView>()) {
  coverPage(*m_view);
  // The handlers hold `this`, and the view that carries them belongs to the dialog, so the dialog
  // must stay at its address while the view exists.
  const auto close = [this] { m_view.reset(); };
  m_view->onLeave(close);
  const double width = room.screen().column - (inOneSentence ? 50 : 60);
  HostLinearLayout& column = m_view->add<HostLinearLayout>().width(width).center().background(white()).swallow();
  column.corner(inOneSentence ? 8 : 15).padding({0, inOneSentence ? 34 : 53.5, 0, 0});
  (inOneSentence ? askInOneSentence : askWithHeading)(column, personNumber, card);
  const auto [cancel, confirm] = (inOneSentence ? addPills : addWordsBelowLine)(column);
  cancel.onTap(close);
  // Set before the early return below, so that `setSureViewEnabled` has its label even when there
  // is no card.
  m_sure = confirm;
  if (inOneSentence && !card) return;
  m_sure->onTap([this, sure = std::move(sure)] {
    // Locked before the callback runs, so that a callback which unlocks it at once has the last
    // word.
    m_sure->enabled(false);
    sure();
  });
}

}  // namespace kx::room
