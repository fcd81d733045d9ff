/*
 * Shows a suggested partner as a card or as a slim banner, chosen by m_pair.small.
 * openPairDialog() builds the view, starts show() and hands back a function that dismisses it.
 * Once it has dropped in, entered() splits the ways: the card goes through meet() and reveal(),
 * the banner runs down its 7 s and leaves. accept() and close() record the click and tell whoever
 * asked, but only close() dismisses as well.
 */
#include "nimbus/pages/attraction/PairDialog.h"

#include <utility>

#include "foundation/logs/RecordUtils.h"
#include "foundation/sheet/endDialog.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/look.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr double CardHeight = 241, BannerHeight = 64, Above = 10, Fade = 0.3, BannerShown = 7;
constexpr Color BannerGold{255, 214, 112}, OnBannerGold{74, 49, 12};

HostView& addFace(HostView& parent, const NimbusContext& nimbus, const Value& photo, double size) {
  return parent.add<HostImageView>().image(pictureOf(nimbus, photo.text())).size(size, size).corner(size / 2);
}

}  // namespace

std::function<void()> openPairDialog(NimbusContext& nimbus, InPageViews::Pair pair) {
  // The caller gets something to call even when nothing was shown.
  if (!pair.data.isMap()) return [] {};
  PairDialog& dialog = nimbus.page().window().add<PairDialog>(nimbus, std::move(pair));
  dialog.show();
  // The Ref keeps the object alive, so this may be called after the dialog has closed by itself;
  // dismiss() then returns at once.
  return [shown = Ref<PairDialog>(dialog)] { shown->dismiss(); };
}

// m_height reads m_pair rather than the parameter, which has been moved from by then, so m_pair
// has to stay declared before it.
PairDialog::PairDialog(NimbusContext& nimbus, InPageViews::Pair pair)
    : m_nimbus(nimbus), m_pair(std::move(pair)), m_height(m_pair.small ? BannerHeight : CardHeight) {
  fill().onBack([] {});  // it waits for its answer
  m_card = add<HostView>().left(Side).right(Side).height(m_height).corner(15).clip().swallow();
  m_card->top(nimbus.host().system.statusBarHeight + Above);
  if (m_pair.small) {
    buildBanner();
  } else {
    buildCard();
  }
}

std::string PairDialog::text(std::string_view key, std::string_view otherwise) const {
  return m_pair.data[key].text(otherwise);
}

// ---- The card

void PairDialog::buildCard() {
  // Only the card darkens the page and swallows taps; buildBanner() leaves both out.
  background(black(0.3)).swallow();
  m_card->background(Gradient{{Dusk, Night}, Gradient::TopToBottom});
  m_strip = m_card->add<HostView>().width(Dim::match()).height(37);
  m_strip->background(Gradient{{white(0.25), white(0)}, Gradient::TopToBottom});
  buildFaces();
  buildWords();
  HostView& button = m_card->add<HostView>().size(200, 43).corner(21.5).background(BannerGold).centerX().bottom(20);
  addText(button, text("button", "去聊会儿"), 16, OnBannerGold, Weight::Bold).center();
  button.onTap([this] { accept(); });
  m_card->add<HostImageView>().image("close").size(24, 24).right(10).top(10).onTap([this] { close(); });
}

void PairDialog::buildFaces() {
  // The two faces of 55 leave a gap of 20 in the 130. meet() moves each 15 inwards, so that they
  // end up at 15 to 70 and 60 to 115 and overlap by 10.
  HostView& row = m_card->add<HostView>().size(130, 55).centerX().top(40.5);
  m_mine = addFace(row, m_nimbus, m_pair.data["photo"], 55);
  m_other = addFace(row, m_nimbus, m_pair.data["remotePhoto"], 55);
  m_other->right(0);
  m_heart = row.add<HostImageView>().image("heart").size(20, 20).centerX().bottom(0);
  HostLabel& rate = addNightText(row, text("rate", ""), 10, 1, Weight::Bold).height(18).padding({7, 0, 7, 0});
  rate.corner(9).border(1, white(0.6)).background(Gradient{{Color(255, 120, 160), Brand}}).centerX().bottom(0);
  m_rate = rate;
  // These stay unseen until meet() brings the faces and the heart, and reveal() puts the rate in
  // the heart's place.
  for (const Ref<HostView>& part : {m_mine, m_other, m_heart, m_rate}) part->alpha(0);
}

void PairDialog::buildWords() {
  // Title and name share one spot, as do subtitle and tag; one of each starts unseen, and reveal()
  // swaps them.
  const auto at = [this](HostView& view, double top, bool seen) {
    view.centerX().top(top).alpha(seen ? 1 : 0);
    return Ref<HostView>(view);
  };
  m_title = at(addNightText(*m_card, text("title", "漂浮中偶遇了另一颗星星"), 15, 1, Weight::Bold), 108, true);
  m_name = at(addNightText(*m_card, text("remoteUsername", ""), 15, 1, Weight::Bold), 108, false);
  m_subtitle = at(addNightText(*m_card, text("subTitle", "匹配率很高"), 14, 0.7), 134, true);
  HostLinearLayout& tag = m_card->add<HostLinearLayout>().across();
  if (const std::string icon = text("tagIcon", ""); !icon.empty())
    tag.add<HostImageView>().image(icon).size(21, 21).marginRight(4).centerY();
  addNightText(tag, text("tag", ""), 14, 0.7).centerY();
  m_tag = at(tag, 134, false);
}

// ---- The banner

void PairDialog::buildBanner() {
  m_card->background(Pill);
  HostLinearLayout& row = m_card->add<HostLinearLayout>().across().fill().padding({12, 0, 12, 0});
  addFace(row, m_nimbus, m_pair.data["remotePhoto"], 40).centerY();
  HostLinearLayout& words = row.add<HostLinearLayout>().weight(1).marginLeft(10).marginRight(10).centerY();
  addNightText(words, text("title", "漂浮中偶遇了一颗星"), 16, 1, Weight::Medium);
  // Nothing is revealed later here, so the tag takes the line at once; the subtitle stands in when
  // there is none.
  addNightText(words, text("tag", text("subTitle", "匹配率很高")), 13, 0.6).marginTop(3);
  HostLabel& button =
      addText(row, text("button", "聊聊"), 14, OnBannerGold, Weight::Bold).height(30).padding({14, 0, 14, 0});
  button.corner(15).background(BannerGold).centerY().priority(1).onTap([this] { accept(); });
  row.add<HostImageView>().image("close").size(16, 16).marginLeft(10).centerY().priority(1).onTap([this] { close(); });
  m_progress = m_card->add<HostView>().width(Dim::match()).height(1).bottom(0).background(BannerGold);
}

// ---- Coming and going

void PairDialog::show() {
  PageHost& page = m_nimbus.page();
  // Far enough to start wholly above the screen: a banner of 64 under a status bar of 24 comes
  // down 98.
  const double way = m_height + m_nimbus.host().system.statusBarHeight + Above;
  m_nimbus.app().doShake(1);
  recordExposure(m_nimbus.host(), {"12640", "orbelle.home", "float.chat", "", about()});
  if (!m_pair.small) page.animate(*this).alpha(0, 1).seconds(Fade).start();
  page.animate(*m_card)
      .y(-way, 0)
      .alpha(0, 1)
      .seconds(Fade)
      .curve(Curve::Accel)
      .onEnd(m_life,
             [this](bool) {
               // Dismissed while still dropping in, it must not start the timers and animations of
               // entered().
               if (!m_isClosing) entered();
             })
      .start();
}

void PairDialog::entered() {
  PageHost& page = m_nimbus.page();
  if (!m_pair.small) return meet();
  // Running out is no answer: this calls dismiss() and not close(), so m_pair.closed is not
  // called.
  page.after(BannerShown, m_life, [this] { dismiss(); });
  // Shrinking about its middle while moving by half the width, the line keeps its right end in
  // place: one of 300 covers 150 to 300 at half time.
  page.animate(*m_progress)
      .scaleX(1, 0)
      .x(0, m_card->size().width / 2)
      .seconds(BannerShown)
      .curve(Curve::Linear)
      .start();
}

void PairDialog::meet() {
  PageHost& page = m_nimbus.page();
  page.animate(*m_strip).alpha(1, 0.5).seconds(1).times(HostAnimation::Forever).andBack().start();
  for (const auto& [face, way] : {std::pair{m_mine, 15.}, {m_other, -15.}}) {
    page.animate(*face).alpha(0, 1).seconds(Fade).start();
    page.animate(*face).x(0, way).seconds(1).curve(Curve::Bounce).start();
  }
  page.animate(*m_heart).alpha(0, 1).seconds(Fade).after(0.4).start();
  page.animate(*m_heart).scale(1.6, 1).seconds(0.8).after(0.4).curve(Curve::Bounce).start();
  // By 2 s the faces (1 s) and the heart (0.4 + 0.8 s) have come to rest.
  page.after(2, m_life, [this] { reveal(); });
}

// Who it is comes last.
void PairDialog::reveal() {
  PageHost& page = m_nimbus.page();
  const auto cross = [&page](HostView& from, HostView& to) {
    page.animate(from).alpha({}, 0).seconds(Fade).start();
    page.animate(to).alpha(0, 1).seconds(Fade).start();
  };
  cross(*m_heart, *m_rate);
  page.animate(*m_rate).scale(0.5, 1).seconds(0.8).curve(Curve::Bounce).start();
  // Where there is no name or tag, the title or subtitle stays instead of fading into an empty
  // label.
  if (!text("remoteUsername", "").empty()) cross(*m_title, *m_name);
  if (!text("tag", "").empty()) cross(*m_subtitle, *m_tag);
}

void PairDialog::dismiss() {
  // The timer, the close picture and the caller's function can all get here, the last even after
  // the end.
  if (std::exchange(m_isClosing, true)) return;
  PageHost& page = m_nimbus.page();
  if (m_pair.small)
    page.animate(*m_card).y({}, -m_height - m_nimbus.host().system.statusBarHeight).seconds(Fade).start();
  page.animate(*this).alpha({}, 0).seconds(Fade).onEnd(m_life, [this](bool) { endDialog(*this, m_life); }).start();
}

// ---- Answers

Value PairDialog::about() const {
  return Value::map({{"frequency", m_pair.data["recommendCount"]},
                     {"bedone_orvane_id", m_pair.data["userId"]},
                     {"do_orvane_id", m_pair.data["remoteUserId"]}});
}

void PairDialog::accept() {
  recordClick(m_nimbus.host(), {"12642", "orbelle.home", "float.chat", "", about()});
  // The dialog stays open; closing it is left to the caller, who has the function from
  // openPairDialog().
  if (m_pair.accepted) m_pair.accepted();
}

void PairDialog::close() {
  recordClick(m_nimbus.host(), {"12641", "orbelle.home", "float.close", "", about()});
  if (m_pair.closed) m_pair.closed();
  dismiss();
}

}  // namespace kx::nimbus
