/*
 * Draws the days of a check-in as a grid of cells, three to a row, with the seventh across the
 * whole width. The status of each day steers its colours, its fading and the mark on top.
 * addCheckInDays opens the rows and addDay fills them, while dayOfToday reads the same list to
 * find the current day.
 */
#include "foundation/widgets/checkInDays.h"

#include <string>

#include "foundation/color/palette.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx {
namespace {

constexpr int Today = 1, Later = 0, Done = 2, Week = 7;
constexpr double Width = 295, CellHeight = 110, LastHeight = 75, DayGap = 10;
constexpr Color DarkGold{140, 92, 16}, FadedInk{120, 120, 126};

void addDay(HostView& row, int number, const Value& day) {
  const bool isLast = number == Week;
  // A day without a status gets -1, which matches none of the three: pale ground, grey ink, no
  // fading and no mark.
  const int status = day["status"] ? int(day["status"].num()) : -1;
  // The seventh day is exempt: it keeps its full strength and gets no mark, even when done.
  const bool isDim = !isLast && (status == Later || status == Done);
  const double faded = isDim ? 0.2 : 1;

  HostView& cell = row.add<HostView>().corner(12);
  if (isLast) {
    cell.size(Width, LastHeight);
  } else {
    // Three cells and two gaps fill the width: (295 - 20) / 3 is about 91.7.
    cell.size((Width - 2 * DayGap) / 3, CellHeight);
  }
  if (status == Today) {
    cell.background(Gradient{{{255, 236, 184}, {255, 206, 112}}, Gradient::TopToBottom});
  } else {
    cell.background({246, 244, 252});
  }
  StyledText title;
  title.add("第 ", clear(), 10)
      .add(std::to_string(number), clear(), isLast ? 25 : 15, Weight::Bold)
      .add(" 天", clear(), 10);
  const Color ink = status != Today ? FadedInk : isLast ? DarkGold : Ink;
  HostLabel& heading = cell.add<HostLabel>().text(title).font(10).color(ink).alpha(faded);
  HostImageView& picture = cell.add<HostImageView>().image(day["icon"].text()).fit(PictureFit::Fit).size(56, 56);
  // The parts fade one by one rather than the cell, so that its ground and the mark added at the
  // end keep their full strength.
  picture.alpha(faded);
  const std::string count = day["price"].num() > 0 ? "×" + Value(day["num"].num()).text() : "";
  HostLabel& name = cell.add<HostLabel>()
                        .text(day["name"].text() + count)
                        .font(12, Weight::Semibold)
                        .color(status == Today ? Ink : FadedInk);
  name.alpha(faded);
  if (isLast) {  // has a row to itself
    heading.left(12).centerY();
    picture.center();
    name.right(12).centerY();
  } else {
    heading.left(8).top(4);
    picture.centerX().top(26);
    name.align(Align::Center).left(4).right(4).bottom(8);
  }
  if (isDim) cell.add<HostImageView>().image(status == Done ? "check_round" : "clock").size(24, 24).center();
}

}  // namespace

void addCheckInDays(HostView& card, const Value& days) {
  HostLinearLayout& grid = card.add<HostLinearLayout>().gap(DayGap).marginTop(14);
  HostLinearLayout* row = nullptr;
  for (int i = 0; i < days.size(); ++i) {
    // Rows begin at indexes 0, 3 and 6, then again at 7, 10 and so on. Index 0 begins one, so
    // `row` is set before its first use.
    const bool beginsRow = i < Week ? i % 3 == 0 : (i - Week) % 3 == 0;  // the seventh has one to itself
    if (beginsRow) row = &grid.add<HostLinearLayout>().across().gap(DayGap);
    addDay(*row, i + 1, days[i]);
  }
}

int dayOfToday(const Value& days) {
  for (int i = 0; i < days.size(); ++i) {
    if (days[i]["status"].num() == Today) return i + 1;
  }
  // Days count from 1, which leaves 0 to say that none is today.
  return 0;
}

}  // namespace kx
