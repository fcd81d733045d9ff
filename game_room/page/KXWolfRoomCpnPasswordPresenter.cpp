/*
 * Shows a modal password prompt and passes the trimmed input to a callback, leaving it to the
 * caller to close the prompt once the password is accepted. Each showing builds a new dialog and
 * replaces the stored callbacks. Closing and asking whether it is shown also work before the first
 * showing.
 */
#include "game_room/page/KXWolfRoomCpnPasswordPresenter.h"

#include <utility>

#include "foundation/page/ScreenMetrics.h"
#include "foundation/widgets/safeClick.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/defs/RoomColors.h"
#include "platform/values/Text.h"
#include "platform/views/HostDialog.h"
#include "platform/views/HostEditText.h"
#include "platform/views/HostLabel.h"

namespace kx::room {
namespace {

constexpr int LongestPassword = 6;
constexpr double BesideCard = 30, ButtonHeight = 50;
constexpr Color Field{245, 245, 247};

}  // namespace

KXWolfRoomCpnPasswordPresenter::KXWolfRoomCpnPasswordPresenter(RoomContext& room) : m_room(room) {}
// Defined here because the header only forward-declares HostDialog, and the owning pointer needs
// the full type to delete it.
KXWolfRoomCpnPasswordPresenter::~KXWolfRoomCpnPasswordPresenter() = default;

void KXWolfRoomCpnPasswordPresenter::showRoomPasswordAlertView(std::string_view title, std::function<void()> cancelled,
                                                               Typed done) {
  // Both callbacks are later called without a test, so neither may be empty.
  m_cancelled = std::move(cancelled);
  m_done = std::move(done);
  build(title);
  m_dialog->show();
  m_input->showKeyboard();
}

void KXWolfRoomCpnPasswordPresenter::build(std::string_view title) {
  m_dialog = std::make_unique<HostDialog>(m_room.page());
  // Without this the dialog could vanish with neither callback having run.
  m_dialog->cancelable(false);
  HostView& card =
      m_dialog->content().size(m_room.screen().column - 2 * BesideCard, 180).background(white()).corner(15).clip();
  card.add<HostLabel>().text(title).font(18).color(TITLE_COL).centerX().top(25);
  // The input is inset and lower than the field, so a tap on the grey area around it opens the
  // keyboard too.
  HostView& field = card.add<HostView>().left(25).right(25).top(64).height(44).background(Field).corner(8).onTap(
      [this] { m_input->showKeyboard(); });
  m_input =
      field.add<HostEditText>().placeholder("请输入密码").font(16).align(Align::Center).left(10).right(10).centerY();
  m_input->singleLine().numeric().maxLength(LongestPassword).returnKey(ReturnKey::Done);

  card.add<HostView>().height(0.5).left(0).right(0).bottom(ButtonHeight).background(LINE_COL);
  // Two buttons share the card's width: a column of 375 leaves a card of 315 and 157.5 for each.
  const double half = (m_room.screen().column - 2 * BesideCard) / 2;
  const auto addButton = [&](std::string_view text, Color color) -> HostView& {
    HostView& button = card.add<HostView>().size(half, ButtonHeight).bottom(0);
    button.add<HostLabel>().text(text).font(16).color(color).center();
    return button;
  };
  addButton("取消", CANCEL_COL).left(0).onTap([this] {
    // Closed first, so the callback already finds the prompt gone.
    dismissRoomPasswordAlertView();
    m_cancelled();
  });
  HostView& done = addButton("确定", AFFIRM_COL).right(0);
  done.onTap([this, &done] {
    safeClick(m_room.page(), done);
    confirm();
  });
}

// The field is empty after every try, so that a wrong password needs no deleting.
void KXWolfRoomCpnPasswordPresenter::confirm() {
  m_input->hideKeyboard();
  // The text is copied before the field is cleared. Input of nothing but blanks trims to empty and
  // brings a toast, while the dialog stays open.
  const std::string password = trimmed(m_input->text());
  m_input->text("");
  if (password.empty()) return m_room.page().toast("请输入房间密码");
  m_done(password);
}

void KXWolfRoomCpnPasswordPresenter::dismissRoomPasswordAlertView() {
  // Protects the lines below from a dialog that was never built, and makes a second call harmless.
  if (!isShown()) return;
  m_input->hideKeyboard();
  m_dialog->dismiss();
}

bool KXWolfRoomCpnPasswordPresenter::isShown() const { return m_dialog && m_dialog->isShown(); }

}  // namespace kx::room
