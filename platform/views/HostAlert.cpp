/*
 * Builds a card with a title, a message and a row of buttons inside a dialog that can't be
 * cancelled by itself. The views exist from construction; the setters fill them and append
 * buttons. show opens the dialog and then stacks the buttons if a text is too long for its share.
 * Each tap goes through choose, which closes the dialog before it runs an action.
 */
#include "platform/views/HostAlert.h"

#include <algorithm>
#include <optional>

#include "platform/views/HostDialog.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/cardLook.h"

namespace kx {
namespace {

constexpr Color ActionInk = Color::rgb(0x2F6BFF), ButtonDivider = Color::rgb(0xE6E6EA);
constexpr double Width = 280, ButtonHeight = 48;
constexpr int MostTextLines = 20;  // so that the buttons stay on the screen

HostLabel& addText(HostLinearLayout& column, double size, Color color) {
  HostLabel& label = column.add<HostLabel>();
  // Starts out gone, so a text that is never set takes no room; title() and message() bring it
  // back.
  label.font(size).color(color).align(Align::Center).lines(MostTextLines).gone();
  return label;
}

}  // namespace

// The order of the members matters: each view is added to one declared above it, and all of them
// live in dialog.
struct HostAlert::State {
  explicit State(PageHost& page) : dialog(page) { dialog.cancelable(false); }

  void addButton(std::string_view text, std::optional<LifeSign> owner, std::function<void()> action);
  void choose(const std::optional<LifeSign>& owner, const std::function<void()>& action);
  void stackLongButtons();

  HostDialog dialog;
  HostLinearLayout& card = dialog.content().add<HostLinearLayout>().width(Width);
  HostLinearLayout& texts = card.add<HostLinearLayout>();
  HostLabel& title = addText(texts, 17, CardInk).font(17, Weight::Semibold);
  HostLabel& message = addText(texts, 14, PaleCardInk).lineSpacing(3);
  HostLinearLayout& buttons = card.add<HostLinearLayout>().across();
};

void HostAlert::State::addButton(std::string_view text, std::optional<LifeSign> owner, std::function<void()> action) {
  // A divider stands before every button but the first, so buttons have even indices and dividers
  // odd ones. stackLongButtons counts on this.
  if (!buttons.children().empty()) buttons.add<HostView>().size(0.5, ButtonHeight).background(ButtonDivider);
  HostView& button = buttons.add<HostView>().weight(1).height(ButtonHeight);
  button.add<HostLabel>().text(text.empty() ? "确定" : text).font(16).color(ActionInk).center();
  // this is the State, which stays at its address behind the unique_ptr.
  button.onTap([this, owner = std::move(owner), action = std::move(action)] { choose(owner, action); });
}

// Texts that are too long for their share of the row stand one below another.
void HostAlert::State::stackLongButtons() {
  const auto& views = buttons.children();
  // Three buttons with two dividers are 5 views, and (5 + 1) / 2 = 3 gives a share of about 93
  // points. With two buttons it is 140, so a text wider than 124 is too long once 8 points on each
  // side are added.
  const double share = Width / double((views.size() + 1) / 2);
  const auto isLong = [share](const Ref<HostView>& view) {
    constexpr double SideRoom = 8;
    // Dividers have no children and are never long.
    auto* label = view->children().empty() ? nullptr : dynamic_cast<HostLabel*>(&*view->children().front());
    return label && label->naturalWidth() + 2 * SideRoom > share;
  };
  // One long text is enough to stack them all.
  if (std::ranges::none_of(views, isLong)) return;
  buttons.across(false);
  for (std::size_t i = 0; i < views.size(); ++i) {
    // Once the column runs downwards, a divider has to be 0.5 high and no longer 0.5 wide. The
    // weights go too, as they shared out the width of the row.
    const double height = i % 2 ? 0.5 : ButtonHeight;
    views[i]->weight(0).width(Dim::match()).height(height);
  }
}

void HostAlert::State::choose(const std::optional<LifeSign>& owner, const std::function<void()>& action) {
  dialog.dismiss();
  // A button without an owner just closes. With one, the action is skipped when its owner is no
  // longer on at the time of the tap.
  if (owner && owner->on() && action) action();
}

HostAlert::HostAlert(PageHost& page) : m_state(std::make_unique<State>(page)) {
  State& state = *m_state;
  state.card.background(white()).corner(14).clip();
  state.texts.width(Dim::match()).gap(8).padding({20, 24, 20, 22}).contentGravity({Align::Center, Align::Start});
  // Goes between the texts at 0 and the buttons, which move from 1 to 2.
  state.card.insert(makeRef<HostView>(), 1);
  state.card.children()[1]->width(Dim::match()).height(0.5).background(ButtonDivider);
  state.buttons.width(Dim::match());
}
HostAlert::~HostAlert() = default;

HostAlert& HostAlert::title(std::string_view title) {
  m_state->title.text(title).gone(title.empty());
  return *this;
}

HostAlert& HostAlert::message(std::string_view message) {
  m_state->message.text(message).gone(message.empty());
  return *this;
}

HostAlert& HostAlert::button(std::string_view text, const LifeSign& owner, std::function<void()> action) {
  m_state->addButton(text, owner, std::move(action));
  return *this;
}

HostAlert& HostAlert::button(std::string_view text) {
  m_state->addButton(text, {}, {});
  // Set on the content because the dialog isn't cancelable. With none but buttons that have
  // actions, this handler is never set and the back key gets no answer from here.
  m_state->dialog.content().onBack([this] { dismiss(); });
  return *this;
}

void HostAlert::show() {
  // The empty text becomes "确定", and the button stays for later shows.
  if (m_state->buttons.children().empty()) button("");  // nothing else could close it
  m_state->dialog.show();
  m_state->stackLongButtons();
}
void HostAlert::dismiss() { m_state->dialog.dismiss(); }
bool HostAlert::isShown() const { return m_state->dialog.isShown(); }

}  // namespace kx
