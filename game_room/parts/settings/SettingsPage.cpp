/*
 * Builds a settings page as a sheet with a title bar and a body, and runs its coming and going.
 * The constructor starts the slide in; `closeSelf` has an effect only after that has ended, then
 * slides the page out and calls `closed` last. A derived page fills the body and sends its change
 * through `sendChange`, which tells the room of the result by event and closes the page if nothing
 * newer was written.
 */
#include "game_room/parts/settings/SettingsPage.h"

#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/question/QuestionCard.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/defs/RoomColors.h"
#include "game_room/parts/settings/settingEvents.h"
#include "platform/PageHost.h"
#include "platform/views/HostImageView.h"
#include "platform/views/PageWindow.h"

namespace kx::room {

SettingsPage::SettingsPage(const SettingsPlace& place, std::string_view title)
    : m_room(place.room), m_closeFunc(place.closeFunc), m_moves(place.room.page()) {
  fill().onLeave([this] { closeSelf(); });
  // Its width is known before the first layout, so that it can come from outside at once.
  m_sheet = add<HostView>().size(place.container.size().width, RoomSetHeight).bottom(0).corner(16, Corners::Top);
  m_sheet->background(white()).swallow();
  m_sheet->add<HostLabel>().text(title).font(17, Weight::Semibold).color(TITLE_COL).centerX().height(BarHeight).top(0);
  m_sheet->add<HostView>().height(0.5).left(0).right(0).top(BarHeight).background(LINE_COL);
  m_body = m_sheet->add<HostView>().left(0).right(0).top(BarHeight + 0.5).bottom(0);
  m_moves.playSlideOutAnimation_RightToLeft(*this, PanelMoves::Slide::InFromRight, [this] {
    // Until now `closeSelf` returns at once, so a tap beside the sheet during the slide in does
    // nothing.
    m_settled = true;
    m_sheet->width(Dim::match());  // the phone may be unfolded
  });
}

void SettingsPage::addLeave(Leave how) {
  HostView& button = m_sheet->add<HostView>().size(64, BarHeight).left(0).top(0).onTap([this] { closeSelf(); });
  if (how == Leave::Back) {
    button.add<HostImageView>().image("back_dark").size(20, 20).left(15).centerY();
  } else {
    button.add<HostLabel>().text("取消").font(15).color(CANCEL_COL).left(15).centerY();
  }
}

void SettingsPage::addAction(std::string_view text, std::function<void()> action) {
  m_action = m_sheet->add<HostLabel>()
                 .text(text)
                 .font(15, Weight::Medium)
                 .align(Align::Center)
                 .size(64, BarHeight)
                 .right(0)
                 .top(0);
  m_action->onTap(std::move(action));
  enableAction(false);
}

// Uses the label that `addAction` makes, so that must have been called before.
void SettingsPage::enableAction(bool enabled) { m_action->color(enabled ? AFFIRM_COL : CANCEL_COL).enabled(enabled); }

void SettingsPage::sendChange(const Operation& operation, const Value& fields, const RoomSettingSaved& saved,
                              const std::string& toast) {
  // Captures the room and copies, not the page, because it hangs on the room's life and may run
  // when the page is gone. After a lost reply nobody knows whether the change was saved, so
  // `RoomSettingLost` is posted in place of `saved`. A refusal posts neither.
  const auto keep = [&room = m_room, saved, toast](const ApiReply& reply) {
    if (reply.isLost()) return room.events().post(RoomSettingLost{});
    if (!reply.ok) return;
    if (!toast.empty()) room.toast(toast, 2);
    room.events().post(saved);
  };
  m_room.api().call(operation, fields, m_room.life(), keep, m_life, [this, saved](const ApiReply& reply) {
    // Hangs on the page's own life. If `hasGoneOn` finds newer input, the page stays open for it.
    if (reply.ok && !hasGoneOn(saved.value.text())) closeSelf();
  });
}

void SettingsPage::tellOfReview(RoomContext& room) {
  ask(room.page(), {.title = "提交成功",
                    .message = StyledText("人工审核结果将通过缇缇官方号通知，敬请留意"),
                    .answers = {{"确定", [&room] { room.events().post(ReviewNoticeRead{}); }, AFFIRM_COL}},
                    .closesOutside = false});
}

void SettingsPage::closeAfterReview() {
  // Every open page that has called this closes on the notice, as the event names no page.
  m_room.events().on<ReviewNoticeRead>(m_life, [this](const ReviewNoticeRead&) { closeSelf(); });
}

void SettingsPage::closeSelf() {
  // Reads the flag and clears it in one step, so a second call during the slide out returns here
  // and `m_closeFunc` runs no more than once.
  if (!std::exchange(m_settled, false)) return;
  m_room.page().window().dropFocus();
  m_moves.playSlideOutAnimation_RightToLeft(*this, PanelMoves::Slide::OutToRight, [this] {
    // Taken before `closed` so that a reference to the page is held until `silence` has returned.
    const Ref<HostView> kept(*this);
    closed();
    silence(*this);
  });
  // Called as soon as the slide out has been started, not at its end, so the sheet below can come
  // back while this page leaves.
  m_closeFunc();
}

}  // namespace kx::room
