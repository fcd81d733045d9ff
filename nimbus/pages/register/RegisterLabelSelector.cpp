/*
 * Lets the user pick one option for each question and hands over the picks together. Each usable
 * question becomes a row of boxes that scrolls sideways, and a tap changes the row's choice, the
 * look of its boxes and then the button. The button can be tapped only while every row has a
 * choice, and finish() relies on that.
 */
#include "nimbus/pages/register/RegisterLabelSelector.h"

#include <algorithm>
#include <utility>

#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/look.h"
#include "nimbus/pages/register/RecordLog.h"
#include "nimbus/pages/register/SystemConversationView.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostScrollView.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr double BoxHeight = 100, Between = 7;

double boxWidth(double window) {
  constexpr double Usual = 90, Narrow = 125, Less = 35;
  // Below 375 the boxes shrink with the window: 360 gives 120 - 35 = 85. At 375 a third is exactly
  // 125, and the usual 90 applies, so there is no jump between the two.
  return window / 3 < Narrow ? window / 3 - Less : Usual;
}

}  // namespace

RegisterLabelSelector::RegisterLabelSelector(NimbusContext& nimbus, const Value& questions,
                                             std::function<void(const Answers&)> done)
    : m_nimbus(nimbus), m_done(std::move(done)) {
  width(Dim::match()).padding({SystemConversationView::Inset, 0, 0, 0}).marginTop(25);
  for (const Value& question : questions.items()) {
    // A question without options gets no row. It could never be answered, and the button would
    // sleep forever.
    if (question["options"].isList() && !question["options"].empty()) addRow(question);
  }
  addButton();
  // Matters when no question was usable: without rows the condition holds at once, and the button
  // wakes up. With rows this changes nothing yet.
  wakeButton();
}

void RegisterLabelSelector::addRow(const Value& question) {
  addNightText(*this, question["question"].text(), 14, 0.5).lines(0).marginRight(15);
  HostScrollView& strip = add<HostScrollView>().across().indicator(false).width(Dim::match()).height(BoxHeight);
  strip.marginTop(15).marginBottom(25);
  HostLinearLayout& boxes = strip.add<HostLinearLayout>().across().gap(Between).padding({0, 0, 15, 0});
  Row row{question, {}};
  for (const Value& each : question["options"].items()) {
    const int place = int(row.options.size());
    row.options.push_back(addOption(boxes, each));
    // The row is caught by its index, not by reference: it only moves into m_rows below, and later
    // rows may move the whole vector. The size before the push is the index it will get.
    row.options.back().box->onTap([this, at = m_rows.size(), place] { tapped(m_rows[at], place); });
  }
  m_rows.push_back(std::move(row));
}

RegisterLabelSelector::Option RegisterLabelSelector::addOption(HostView& strip, const Value& option) const {
  HostView& box = strip.add<HostView>().size(boxWidth(m_nimbus.page().window().size().width), BoxHeight).corner(12);
  HostLinearLayout& column = box.add<HostLinearLayout>().center().contentGravity({Align::Center, Align::Start});
  const std::string icon = option["icon"].text();
  HostImageView& picture = column.add<HostImageView>().image(pictureOf(m_nimbus, icon)).size(23, 23).corner(11.5);
  // Without an icon a pale disc fills the place, so the texts of all boxes stay at one height.
  picture.background(icon.empty() ? white(0.5) : clear());
  const Option made{box, picture, addNightText(column, option["desc"].text(), 14, 0.5).marginTop(12)};
  made.select(false);
  return made;
}

void RegisterLabelSelector::addButton() {
  m_button = addNightText(*this, "选好了，生成云穹通行证", 14, 0.3).align(Align::Center).height(44);
  m_button->padding({20, 0, 20, 0}).corner(22).border(1, white(0.1)).background(black());
  m_button->marginTop(5).marginBottom(35).enabled(false).onTap([this] { finish(); });
}

void RegisterLabelSelector::Option::select(bool isChosen) const {
  box->background(isChosen ? Apricot.withAlpha(0.2) : white(0.05));
  text->color(white(isChosen ? 1 : 0.5));
  icon->alpha(isChosen ? 1 : 0.3);
}

// A second tap on the chosen one takes the choice back.
void RegisterLabelSelector::tapped(Row& row, int place) {
  // With 0 chosen, a tap on 1 dims box 0 and lights box 1. Another tap on 1 leaves Nothing, which
  // only dims it, and no selection is recorded.
  const int before = std::exchange(row.chosen, row.chosen == place ? Nothing : place);
  if (before != Nothing) row.options[std::size_t(before)].select(false);
  if (row.chosen != Nothing) {
    const Option& option = row.options[std::size_t(place)];
    option.select(true);
    m_nimbus.page().animate(*option.box).alpha(0.5, 1).seconds(0.1).start();
    RecordLog(m_nimbus).labelSelector(row.question["question"].text(), row.question["options"][place]["desc"].text());
  }
  wakeButton();
}

void RegisterLabelSelector::wakeButton() {
  const bool isAwake = std::ranges::all_of(m_rows, [](const Row& row) { return row.chosen != Nothing; });
  // Most taps don't change the button's state. Returning here keeps the fade from starting anew
  // each time.
  if (std::exchange(m_isAwake, isAwake) == isAwake) return;
  m_button->enabled(isAwake).background(isAwake ? Apricot : black());
  m_button->font(14, isAwake ? Weight::Bold : Weight::Regular).color(isAwake ? black() : white(0.3));
  // Waking fades in from 0.3. Falling asleep runs from 1 to 1, so only the colours change.
  m_nimbus.page().animate(*m_button).alpha(isAwake ? 0.3 : 1, 1).seconds(0.5).start();
}

void RegisterLabelSelector::finish() const {
  std::vector<Choice> choices;
  // The index fits both the boxes and the question's own list, because addRow() skips no option.
  // "roof" and "dusk" in the test give the question ids "3,7" and the answer ids "32,72".
  for (const Row& row : m_rows) choices.push_back({row.question["id"], row.question["options"][row.chosen]["id"]});
  m_done(joinAnswers(choices));
}

}  // namespace kx::nimbus
