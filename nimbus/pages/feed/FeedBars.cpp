/*
 * Builds the two bars of the feed: a low one that is faded in and out over the page, and a high
 * one that is a row of the list. Each has its own BarEnd with bell and user, so a badge or a
 * ringing has to be set on both, whereas a new profile photo reaches each by its own subscription.
 * Taps leave through the one BarAct callback, told apart by the action's name.
 */
#include "nimbus/pages/feed/FeedBars.h"

#include <algorithm>

#include "foundation/page/leadOn.h"
#include "nimbus/core/FeedConfig.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/look.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostSystem.h"

namespace kx::nimbus {
namespace {

HostLinearLayout& addTitle(HostView& parent, double size, Weight weight, Point badge) {
  HostLinearLayout& title = parent.add<HostLinearLayout>().across();
  addNightText(title, "小云穹", size, 0.8, weight).centerY();
  title.add<HostImageView>().image("nimbus_badge").size(28, 16).marginLeft(badge.x).marginTop(badge.y);
  return title;
}

}  // namespace

// ---- Bell and user

BarEnd::BarEnd(HostView& bar, NimbusContext& nimbus, BarAct act, double side, bool showsNumber)
    : m_nimbus(nimbus), m_showsNumber(showsNumber) {
  // Chosen for the pictures, which are centred in touch areas of 44. At side 40 the inset is 2, so
  // -2 puts the photo flush with the bar's edge; at side 24 it is 10, so 5 puts it 15 inside.
  // Either way 20 lie between bell and photo.
  const double userRight = showsNumber ? -2 : 5, bellRight = showsNumber ? 58 : 49;
  m_bell = bar.add<HostView>().size(44, 44).right(bellRight).centerY().onTap([act] { act(TopBarAction::noti); });
  m_bellIcon = m_bell->add<HostImageView>().image("nimbus_bell").size(side, side).center().anchor(0.5, 0.1);
  m_badge = addNightText(*m_bell, "", 10).align(Align::Center).background(Alarm).gone();
  if (showsNumber) {
    m_badge->height(16).minWidth(16).padding({2, 0, 2, 0}).corner(8).right(-2).top(2);
  } else {
    m_badge->size(10, 10).corner(5).right(8).top(8);
  }
  m_user = bar.add<HostView>().size(44, 44).right(userRight).centerY().onTap([act] { act(TopBarAction::self); });
  m_photo = m_user->add<HostImageView>().image("avatar_placeholder").size(side, side).corner(side / 2).center();

  nimbus.host().events.on(Noti::RefreshProfilePhoto, m_life,
                          [this](const Value& message) { setUserAvatar(payloadOf(message)["photo"].text()); });
}

// A text that is no photo leaves the present picture, at first the placeholder, in place.
void BarEnd::setUserAvatar(std::string_view photo) {
  if (isPhoto(photo)) m_photo->image(pictureOf(m_nimbus, photo));
}

// Zero hides the badge. With numbers 99 reads "99" and 100 reads "99+"; without them the badge is
// a bare dot.
void BarEnd::setBadge(int count) {
  m_badge->gone(count == 0).text(!m_showsNumber ? "" : count > 99 ? "99+" : std::to_string(count));
}

void BarEnd::playAnimation() {
  if (m_isRinging || !isOnTop(m_nimbus.page())) return;
  // Set before the start and cleared at the end, so that calls in between cannot stack a second
  // swing on the first.
  m_isRinging = true;
  m_nimbus.page()
      .animate(*m_bellIcon)
      .rotate(-14, 14)
      .seconds(0.16)
      .times(4)
      .andBack()
      .restoreAtEnd()
      .onEnd(m_life,
             [this](bool) {
               m_isRinging = false;
               m_bellIcon->rotate(0);
             })
      .start();
}

void BarEnd::setAlpha(double alpha) {
  m_bell->alpha(alpha).touchable(alpha > 0);
  m_user->alpha(alpha).touchable(alpha > 0);
}

// ---- The low bar

FeedNavBar::FeedNavBar(HostView& parent, NimbusContext& nimbus, BarAct act)
    : m_view(parent.add<HostView>().width(Dim::match()).height(Height).top(nimbus.host().system.statusBarHeight)),
      m_title(addTitle(*m_view, 17, Weight::Semibold, {4, 4.5}).height(25).center().onTap([act] {
        act(TopBarAction::title);
      })),
      m_end(*m_view, nimbus, act, 24, false) {
  // Not part of fade, so the page can be closed even while the rest of the bar is transparent.
  HostView& close = m_view->add<HostView>().size(44, 44).left(5).centerY().onTap([act] { act(TopBarAction::close); });
  close.add<HostImageView>().image("close").size(24, 24).center();
  // Takes effect because m_alpha begins at -1; had it begun at 0, setAlpha would see no change and
  // leave the bar visible.
  setAlpha(0);
}

void FeedNavBar::fade(double alpha) {
  m_title->alpha(alpha);
  m_end.setAlpha(alpha);
}

void FeedNavBar::setAlpha(double alpha) {
  alpha = std::min(alpha, 1.);
  // While the bar is forced the value is dropped, not kept for later.
  if (m_isForced || alpha == m_alpha) return;
  fade(m_alpha = alpha);
}

// Letting go fades to 0 and not to the alpha from before; the next setAlpha brings the right one.
// Repeating the same state does nothing.
void FeedNavBar::forceShowEnable(bool forced) {
  if (std::exchange(m_isForced, forced) != forced) fade(m_alpha = forced);
}

// ---- The high one

FeedTopBar::FeedTopBar(HostView& cell, NimbusContext& nimbus, BarAct act)
    : m_content(
          cell.add<HostView>().width(Dim::match()).height(115).add<HostView>().left(15).right(15).top(10).height(66)),
      m_end(*m_content, nimbus, act, 40, true) {
  // Goes into m_content, which setAlpha fades; the sheet's edge below hangs on the parent and
  // stays visible.
  addTitle(*m_content, 30, Weight::Medium, {6, 9}).height(42).left(0).top(0);
  addNightText(*m_content, "朋友圈给别人看，小云穹留给自己", 16, 0.5).left(0).top(43);
  // The posts lie on a sheet that looks out from under them.
  m_content->parent()
      ->add<HostView>()
      .height(5)
      .left(15)
      .right(15)
      .bottom(0)
      .corner(5, Corners::Top)
      .background(white(0.2));
}

}  // namespace kx::nimbus
