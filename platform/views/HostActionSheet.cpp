/*
 * Shows a list of choices at the lower edge of a page, with a separate row to cancel. The setters
 * just store texts and the handler; show builds the rows from them, starts the rise and opens the
 * dialog. A tap on an item goes through choose, which closes the dialog and then reports the
 * item's index.
 */
#include "platform/views/HostActionSheet.h"

#include "platform/PageHost.h"
#include "platform/services/Slot.h"
#include "platform/views/HostDialog.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"
#include "platform/views/cardLook.h"

namespace kx {
namespace {

constexpr Color RowDivider = Color::rgb(0xEEEEF1);
constexpr double RowHeight = 54;
constexpr double Rise = 24;  // comes up by this much

}  // namespace

// rows is a reference to a view inside dialog's content, so dialog must stay declared before it.
struct HostActionSheet::State {
  explicit State(PageHost& itsPage) : page(itsPage), dialog(itsPage) {
    dialog.gravity({Align::Center, Align::End});
    dialog.content().width(Dim::match());
    rows.width(Dim::match()).background(white()).corner(16, Corners::Top).clip();
  }

  void build();
  void addRow(std::string_view text, Color color, std::function<void()> tap);
  void choose(int item) {
    dialog.dismiss();
    onChoose.fire(item);
  }

  PageHost& page;
  HostDialog dialog;
  HostLinearLayout& rows = dialog.content().add<HostLinearLayout>();
  std::vector<std::string> items;
  std::string cancel = "取消";
  Slot<int> onChoose;
};

void HostActionSheet::State::addRow(std::string_view text, Color color, std::function<void()> tap) {
  HostView& row = rows.add<HostView>().width(Dim::match()).height(RowHeight).onTap(std::move(tap));
  row.add<HostLabel>().text(text).font(16).color(color).maxWidth(330).center();
}

// Runs at each show and starts from nothing, so new items, another cancel text and the present
// height of the home bar are taken up.
void HostActionSheet::State::build() {
  rows.removeAll();
  for (int i = 0; i < int(items.size()); ++i) {
    if (i > 0) rows.add<HostView>().width(Dim::match()).height(0.5).background(RowDivider);
    // The index is captured by value, since the handler is told the position and not the text.
    addRow(items[std::size_t(i)], CardInk, [this, i] { choose(i); });
  }
  rows.add<HostView>().width(Dim::match()).height(8).background(RowDivider);
  // Closes without firing onChoose.
  addRow(cancel, PaleCardInk, [this] { dialog.dismiss(); });
  // The padding is inside rows, so their white ground continues down behind the home bar.
  rows.padding({0, 0, 0, page.window().homeBarHeight()});
}

HostActionSheet::HostActionSheet(PageHost& page) : m_state(std::make_unique<State>(page)) {}
// Defined here because unique_ptr needs the complete State to delete it.
HostActionSheet::~HostActionSheet() = default;

HostActionSheet& HostActionSheet::items(std::vector<std::string> items) {
  m_state->items = std::move(items);
  return *this;
}

HostActionSheet& HostActionSheet::cancel(std::string_view text) {
  m_state->cancel = text;
  return *this;
}

HostActionSheet& HostActionSheet::onChoose(const LifeSign& owner, std::function<void(int)> handler) {
  m_state->onChoose(owner, std::move(handler));
  return *this;
}

void HostActionSheet::show() {
  // Building again would take away the rows of a sheet that is on the screen. Items set meanwhile
  // wait for the next show.
  if (isShown()) return;
  m_state->build();
  // The rows go from 24 points below their place to 0, fast at first and slower towards the end.
  m_state->page.animate(m_state->rows).y(Rise, 0).seconds(0.2).curve(Curve::Decel).start();
  m_state->dialog.show();
}
void HostActionSheet::dismiss() { m_state->dialog.dismiss(); }
bool HostActionSheet::isShown() const { return m_state->dialog.isShown(); }

}  // namespace kx
