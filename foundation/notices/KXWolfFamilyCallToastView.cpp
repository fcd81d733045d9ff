/*
 * Puts a card with the call over the given layer and takes one answer to it. A held m_mask means
 * that a card is up, so a second call returns early. Agreeing and refusing both go through
 * close(), which ends the countdown and drops the views before the caller's actions run. The tick
 * box only stores a time in the preferences, which is read when the next call comes.
 */
#include "foundation/notices/KXWolfFamilyCallToastView.h"

#include <cmath>
#include <string>
#include <utility>

#include "foundation/color/palette.h"
#include "foundation/page/AppBridge.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/TextStore.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/LastTap.h"

namespace kx {
namespace {

constexpr int Patience = 15;  // seconds
constexpr std::string_view IgnoredSince = "KXWolfFamilyIgnoreReceiveTimeStamp";
constexpr double IgnoreTime = 3600;

}  // namespace

KXWolfFamilyCallToastView::KXWolfFamilyCallToastView(PageHost& page, HostView& layer, const Look& look,
                                                     const Buttons& buttons, Actions actions)
    : m_page(page), m_layer(layer), m_look(look), m_buttons(buttons), m_actions(std::move(actions)) {}

void KXWolfFamilyCallToastView::showFamilyCallToastView(const Value& call) {
  if (call.empty() || m_mask || ignoresCalls()) return;
  // A new card draws its box empty, so the flag has to start over with it.
  m_ignores = false;
  m_mask = m_layer->add<HostView>().fill().background(black(0.4)).swallow().onBack([this] { close(); });
  HostView& card = m_mask->add<HostView>().size(m_look.card.width, m_look.card.height).center().corner(15);
  // The agree button's handler holds the call as long as the card stands, so it gets a copy of its
  // own.
  fill(card.background(m_look.ground).swallow(), call.copy());
  // Comes after fill(), because count() writes into m_refuse, which is set there.
  count(Patience);
  m_page.animate(*m_mask).alpha(0, 1).start();
  m_page.animate(card).y(m_look.card.height, 0).start();
}

// A stored time of 1000 still ignores calls at 4600.9, since 4600 - 1000 is 3600, and no longer at
// 4601. Without a stored time the "0" ignores nothing.
bool KXWolfFamilyCallToastView::ignoresCalls() const {
  const double since = Value(m_page.host().preferences.get(IgnoredSince, "0")).num();
  return since > 0 && std::floor(m_page.host().unixTime()) - since <= IgnoreTime;
}

void KXWolfFamilyCallToastView::fill(HostView& card, const Value& call) {
  HostView& cross = card.add<HostView>().size(48, 48).right(0).top(0).onTap([this] { close(); });
  cross.add<HostImageView>().image("close_gray").size(24, 24).center();
  const std::string cover = call["cover"].text();
  card.add<HostImageView>()
      .image(cover.empty() ? "avatar_placeholder" : AppBridge(m_page).pictureUrl(cover))
      .size(m_look.cover, m_look.cover)
      .corner(m_look.coverCorner)
      .centerX()
      .top(m_look.coverTop);

  HostLinearLayout& column = card.add<HostLinearLayout>().left(20).right(20).top(m_look.coverTop + m_look.cover + 12);
  column.gap(8).contentGravity({Align::Center, Align::Start});
  const StyledText from = StyledText("来自").add("[" + call["name"].text() + "]", m_look.accent).add("的召唤");
  column.add<HostLabel>().text(from).font(18, Weight::Semibold).color(Ink);
  const std::string what = call["senderName"].text() + "召唤你一起去占领" + call["gotoRoomName"].text();
  column.add<HostLabel>().text(what).font(13).color(Muted).align(Align::Center).lines(0).lineSpacing(3).maxWidth(215);

  // The button's lower edge is at 54, so 68 plus its height leaves a gap of 14 above it, whatever
  // height the look gives.
  HostLinearLayout& row = card.add<HostLinearLayout>().across().gap(6).centerX().bottom(m_look.button.height + 68);
  m_box = row.add<HostImageView>().image("check_empty").size(20, 20).centerY().onTap([this] { ignore(); });
  row.add<HostLabel>().text("一个小时不再接收邀请").font(12).color(Muted).centerY();

  HostLabel& button = card.add<HostLabel>().text("同意").font(16, Weight::Semibold).color(white()).align(Align::Center);
  button.size(m_look.button.width, m_look.button.height)
      .corner(m_look.button.height / 2)
      .background(m_look.buttonColor)
      .centerX()
      .bottom(54)
      .onTap([this, call] { agree(call); });
  m_page.host().lastTap.guard(button, "call");
  m_refuse = card.add<HostLabel>().font(14).color(Muted).align(Align::Center).size(160, 40).centerX().bottom(8);
  m_refuse->onTap([this] { refuse(); });
}

// Each step plans the next one a second later. From 15 the label reads 15s at once and 1s after 14
// seconds; a second later the call is refused.
void KXWolfFamilyCallToastView::count(int left) {
  m_refuse->text("拒绝(" + std::to_string(left) + "s)");
  m_page.after(1, m_life, [this, left] {
    if (left > 1) return count(left - 1);
    refuse();
  });
}

// The card stays open and its countdown runs on. Each tap turns the flag over and is reported,
// whether it ticks or unticks; unticking replaces the stored time by an empty text.
void KXWolfFamilyCallToastView::ignore() {
  m_ignores = !m_ignores;
  m_box->image(m_ignores ? "check_round" : "check_empty");
  m_actions.pressed(m_buttons.ignore);
  m_page.host().preferences.set(IgnoredSince,
                                m_ignores ? Value(std::int64_t(m_page.host().unixTime())).text() : std::string());
}

void KXWolfFamilyCallToastView::agree(const Value& call) {
  close();
  m_actions.pressed(m_buttons.agree);
  m_actions.agreed(call);
}

// Serves both the tap and the end of the countdown, so statistics get the same button for both.
// The cross calls close() alone and reports nothing.
void KXWolfFamilyCallToastView::refuse() {
  close();
  m_actions.pressed(m_buttons.refuse);
}

void KXWolfFamilyCallToastView::close() {
  // The countdown hangs on this life and must end before the views go: its next step would write
  // into a label that went with the mask.
  m_life.restart();
  m_mask.reset();
}

}  // namespace kx
