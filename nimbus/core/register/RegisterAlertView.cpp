/*
 * Shows the dialog that asks a visitor to join, sends his wish and then swaps the question for a
 * welcome. Both steps are built at the start, with the welcome hidden beneath. `m_isAsking` holds
 * back a second request, `m_isJoined` tells close() that there is a membership to announce, and
 * `m_isLeft` keeps goOn() and close() from both announcing it. Timers and the window's size
 * handler hang on `m_life`, while the answer to the request may come after the dialog has gone.
 */
#include "nimbus/core/register/RegisterAlertView.h"

#include <algorithm>
#include <functional>
#include <string>
#include <utility>

#include "foundation/logs/RecordUtils.h"
#include "foundation/page/ScreenMetrics.h"
#include "nimbus/core/FeatureUser.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/look.h"
#include "nimbus/core/register/registerNimUser.h"
#include "nimbus/core/widgets/playWelcome.h"
#include "platform/Host.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr double BesideCard = 30, Moving = 0.2;

// The view tree owns it; it goes when it has been answered, or by a tap beside it.
class RegisterAlertView : public Chained<RegisterAlertView, HostView> {
 public:
  RegisterAlertView(NimbusContext& nimbus, std::string_view source) : m_nimbus(nimbus), m_source(source) {
    const double width = ScreenMetrics::of(nimbus.page()).column - 2 * BesideCard;
    // A column of 375 gives a card 315 wide and 393.75 high. The margins of the steps are shares
    // of this height.
    m_height = width * 1.25;
    fill().background(black(0.4)).onLeave([this] { close(); });
    // Taps on the card must not count as taps beside it, which close the dialog.
    m_box = add<HostView>().size(width, m_height).center().swallow();
    nimbus.page().window().onSizeChanged(m_life, [this, width](Size size) {  // its cross stays on the screen
      // The card keeps its layout and is only scaled down, never up: a window 300 wide gives 240 /
      // 315, about 0.76.
      m_box->scale(std::min(1., (size.width - 2 * BesideCard) / width));
    });
    buildWelcome();  // below the question, until that has gone
    buildJoin();
    appear(*m_join, true);
    record(recordExposure, "15311", "window.reg");
  }

 private:
  void addTitle(HostView& step, std::string_view title) const {
    addText(step, title, 18).height(25).marginTop(0.08 * m_height);
  }
  void addButton(HostView& step, std::string_view text, std::function<void()> action) const {
    HostView& button = step.add<HostView>()
                           .size(200, 50)
                           .corner(25)
                           .background(Brand)
                           .marginTop(0.1 * m_height)
                           .onTap(std::move(action));
    addText(button, text, 14, white(), Weight::Medium).center();
  }

  void buildJoin() {
    HostLinearLayout& step = m_box->add<HostLinearLayout>();
    step.fill().background(Box).corner(15).clip().contentGravity({Align::Center, Align::Start});
    m_join = step;
    HostView& top = step.add<HostView>().width(Dim::match()).height(m_height / 2);
    top.add<HostImageView>().image("nimbus_join").fit(PictureFit::Fit).fill().marginTop(17);
    // The cross belongs to the card and not to the step, so joined() has to remove it separately.
    HostView& close = m_box->add<HostView>().size(49, 49).right(0).top(0).onTap([this] { leave(*m_join); });
    close.add<HostImageView>().image("close_gray").size(15, 15).center();
    m_close = close;
    addTitle(step, "获取小云穹身份");
    addText(step, "解锁更多精彩内容", 14, Quiet).height(20).marginTop(5);
    addButton(step, "立即加入", [this] { join(); });
  }

  void buildWelcome() {
    m_welcome = m_box->add<HostView>().fill().background(Box).corner(15).clip().hidden();
    HostLinearLayout& words = m_welcome->add<HostLinearLayout>().width(Dim::match()).top(m_height / 2);
    words.contentGravity({Align::Center, Align::Start});
    addTitle(words, "恭喜你加入小云穹");
    HostLinearLayout& row = words.add<HostLinearLayout>().across().height(20).marginTop(5);
    addText(row, "你已成功加入", 14, Quiet);
    // This name stands in until joined() puts in the user's own star, and stays if the answer
    // names none.
    m_star = addText(row, "完美星", 14, Brand);
    addButton(words, "继续浏览", [this] { goOn(); });
    // The words are hidden on their own as well, apart from the welcome around them, and are
    // handed to playWelcome later.
    m_words = words.hidden();
  }

  using Sink = void (*)(const Host&, const StatisticRecord&);
  void record(Sink sink, std::string_view id, std::string_view action, bool withSource = true) const {
    Record args = Value::map();
    if (withSource) args.set("source_type", m_source);
    sink(m_nimbus.host(), {.requireId = id, .page = "orbelle.home", .action = action, .args = args});
  }

  // Coming in, alpha goes from 0 to 1 and scale from 0.8 to 1; going out, both run the other way.
  void appear(HostView& step, bool in) {
    const double from = in ? 0 : 1;
    m_nimbus.page()
        .animate(step)
        .alpha(from, 1 - from)
        .scale(0.8 + 0.2 * from, 1 - 0.2 * from)
        .seconds(Moving)
        .curve(Curve::Accel)
        .start();
  }
  void leave(HostView& step) {
    appear(step, false);
    // Waits as long as the animation lasts, so the step has faded before the dialog closes.
    m_nimbus.page().after(Moving, m_life, [this] { close(); });
  }

  void join() {
    if (m_isAsking) return;
    m_isAsking = true;
    record(recordClick, "15312", "window.reg");
    // Whoever closes the dialog meanwhile has joined all the same.
    const auto answered = [this, &nimbus = m_nimbus, shown = LifeSign(m_life)](const ApiReply& reply) {
      // A good reply without data doesn't count as joined.
      const bool isMember = reply.ok && !reply.data.empty();
      const Value user = joinedUser(reply.data);
      if (isMember) {
        nimbus.user().syncUserInfo(user);
        nimbus.app().registerDone();
        registerDoneUpdateAvatar(nimbus.host());
      }
      if (shown.on()) {
        // A failed try frees the button for another one; after success it stays blocked.
        m_isAsking = isMember;
        if (isMember) joined(user);
      } else if (isMember) {
        // The dialog has gone and can't announce the membership any more, so it is done here at
        // once.
        registerDoneNotify(nimbus.host(), true);
      }
    };
    // This handler lives as long as the page, not the dialog. joinedAfterAll takes over when the
    // page has gone too.
    m_nimbus.api().call(URLType::RegisterV2, {{"source_type", m_source}}, m_nimbus.host().life(),
                        joinedAfterAll(m_nimbus), m_nimbus.life(), answered);
  }

  void joined(const Value& user) {
    record(recordExposure, "15313", "window.welcome");
    // From here on, closing by a tap beside the card announces the membership as well.
    m_isJoined = true;
    m_close->gone();
    appear(*m_join, false);
    if (const std::string star = user["starName"].text(); !star.empty()) m_star->text(star);
    m_welcome->hidden(false);
    // `user` is copied, since the reference ends long before the timer does. The welcome shows
    // through while the question fades, and plays once that is gone.
    m_nimbus.page().after(Moving, m_life, [this, user] {
      m_join->gone();
      playWelcome(m_nimbus, *m_welcome, *m_words, user["name"].text(), user["photo"].text());
    });
  }

  void goOn() {
    // Ignores a second tap during the fade, and keeps the close() that leave() brings about from
    // announcing again.
    if (std::exchange(m_isLeft, true)) return;
    registerDoneNotify(m_nimbus.host(), true);
    record(recordClick, "15314", "window.welcome", false);
    leave(*m_welcome);
  }

  // Whoever has joined and closes the dialog otherwise has joined all the same.
  void close() {
    // The flag is touched only after joining; a visitor who just closes the question announces
    // nothing.
    if (m_isJoined && !std::exchange(m_isLeft, true)) registerDoneNotify(m_nimbus.host(), true);
    silence(*this);
  }

  NimbusContext& m_nimbus;
  const std::string m_source;
  double m_height = 0;
  Ref<HostView> m_box, m_join, m_welcome, m_words, m_close;
  Ref<HostLabel> m_star;
  bool m_isAsking = false, m_isJoined = false, m_isLeft = false;
  // Declared last and so destroyed first: what hangs on it ends before the views' references go.
  Lifetime m_life;
};

}  // namespace

void showRegisterAlert(NimbusContext& nimbus, std::string_view source) {
  HostView& dialogs = nimbus.page().window().above(PageWindow::Above::Dialog);
  // Looks for an open question by its type, so a second call does nothing even if it has another
  // source.
  const auto asks = [](const auto& shown) { return dynamic_cast<const RegisterAlertView*>(shown.get()) != nullptr; };
  if (std::ranges::none_of(dialogs.children(), asks)) dialogs.add<RegisterAlertView>(nimbus, source);
}

}  // namespace kx::nimbus
