/*
 * Shows a sheet from which the user gives claws to a person on the mic, one by a tap or many by
 * holding. The server's count fills `m_run` first; each claw is then taken from it locally, shown
 * and animated at once, and the claws given are sent together on release. A row of claws ends
 * after a pause, at the next hold, when another person is chosen or when the sheet closes, and is
 * then reported. The target must not change before both have been sent, since the requests read it
 * when they go out.
 */
#include "game_room/parts/settings/clawPanel.h"

#include <cmath>
#include <deque>
#include <numbers>
#include <random>

#include "foundation/page/ScreenMetrics.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "foundation/widgets/HoldButton.h"
#include "foundation/widgets/safeClick.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/RoomRows.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RedDots.h"
#include "game_room/core/state/RoomGotos.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/core/widgets/micUsers.h"
#include "game_room/parts/settings/ClawRun.h"
#include "platform/Host.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostSystem.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

constexpr Color Sheet{27, 30, 68}, Button{60, 64, 120};
const Gradient Glow{{Sheet, {42, 40, 94}, Sheet}, Gradient::TopToBottom};  // behind the claws
// The claw is 110 high and starts at the top of the view, the sheet 70 below it: 70 of the claw
// stand above the sheet's edge and 40 overlap it.
constexpr double ClawHeight = 272, ClawSide = 110, AboveSheet = 70;
constexpr Size FlyingClaw{57, 50};
constexpr double ComboTime = 3, CalmPulse = 3, FastPulse = 0.1, FlightTime = 2, FlightFrom = 187;

class KXWolfRoomCpnHostView : public Chained<KXWolfRoomCpnHostView, HostView> {
 public:
  explicit KXWolfRoomCpnHostView(RoomContext& room)
      : m_room(room), m_flights(room.page().window().add<HostView>().fill().touchable(false)) {
    size(Dim::match(), ClawHeight + AboveSheet + room.page().window().homeBarHeight());
    HostView& sheet =
        add<HostView>().width(Dim::match()).top(AboveSheet).bottom(0).corner(16, Corners::Top).background(Sheet);
    buildTarget(sheet);
    buildButtons(sheet);
    buildClaw();
    // Comes last because the answer writes to the views built above.
    count();
  }
  // The finger may lie on the claw still.
  void close() {
    // The claws go before the report that the row has ended. Both calls do nothing when there is
    // nothing to send, so closing without having given any is quiet.
    sendUnsent();
    sendLastRepeat();
  }

 private:
  // ---- What there is to see
  void buildTarget(HostView& sheet) {
    HostLinearLayout& row = sheet.add<HostLinearLayout>().across().height(50).left(16).top(6);
    m_avatar = row.add<HostImageView>().size(34, 34).corner(17).centerY().marginRight(10);
    m_name = row.add<HostLabel>().font(15, Weight::Semibold).color(white()).centerY();
    row.add<HostImageView>().image("arrow_right").size(12, 12).centerY().marginLeft(6);
    row.onTap([this] {
      chooseMicUser(m_room, m_life.guard([this](const Person& user) {
        // A person picked before the first answer has come is ignored.
        if (!m_info) return;
        close();  // the run was for the one before
        showTarget(user);
      }));
    });
    sheet.add<HostView>().left(0).right(0).top(60).height(ClawHeight - 60 - 74).background(Glow);
    sheet.add<HostView>().height(0.5).left(16).right(16).top(60).background(white(0.12));
    sheet.add<HostLabel>().text("长按连击").font(15, Weight::Semibold).color(white()).centerX().top(100);
    m_left = sheet.add<HostLabel>().font(12).color(white(0.6)).centerX().top(124);
  }

  void buildButtons(HostView& sheet) {
    HostLinearLayout& row =
        sheet.add<HostLinearLayout>().across().gap(12).height(44).left(16).right(16).top(ClawHeight - 62);
    const auto add = [&row](std::string_view text, Color ground) -> HostLabel& {
      HostLabel& button = row.add<HostLabel>().text(text).font(15, Weight::Medium).color(white()).align(Align::Center);
      button.height(44).weight(1).corner(22).background(ground);
      return button;
    };
    // Stays hidden until `updateView` finds a `level_show` of at least 1.
    m_level = add("主持等级", Button).gone();
    m_redDot = m_level->add<HostView>().size(8, 8).corner(4).right(14).top(8).background({255, 70, 70}).hidden();
    m_level->onTap([this] {
      m_room.api().DDStatistic("host003");
      m_room.store().redDots.setHostUpLevelSeen();
      m_redDot->hidden();
      open(m_info["host_goto"].text());
    });
    add("获取更多", {255, 82, 140}).onTap([this] {
      m_room.api().DDStatistic("host002");
      open(m_room.store().gotos.getScoreTaskGotoUrl());
    });
  }

  void buildClaw() {
    // A faint second claw lies behind the one that is touched, and only this one pulses, so the
    // touched view keeps its size.
    m_pulse = add<HostImageView>().image("claw").size(ClawSide, ClawSide).centerX().top(0).alpha(0.35);
    HostImageView& claw = add<HostImageView>().image("claw").size(ClawSide, ClawSide).centerX().top(0);
    m_combo = add<HostLabel>().font(30, Weight::Bold).color(white()).centerX(100).top(30).hidden();
    pulse(CalmPulse);
    const HoldButton::Actions actions{
        .begin = [this] { return checkStock(); },
        .again =
            [this](bool first) {
              // A hold starts a row of its own, so the one before is ended first. Single taps come
              // through `ended` instead and leave the row open: taps less than `ComboTime` apart
              // count on together.
              if (first) sendLastRepeat();
              return localCountChange();
            },
        .end = [this, &claw](bool held) { ended(claw, held); },
    };
    m_hold = std::make_unique<HoldButton>(m_room.page(), claw, actions, 0.3, 0.1);
  }

  void pulse(double seconds) {
    m_room.page().animate(*m_pulse).scale(1, 1.1).seconds(seconds).andBack().times(HostAnimation::Forever).start();
  }

  void updateView(const Value& info) {
    m_info = info;
    m_run.fill(asInt(info["claw_num"]), info["time_stamp"].num());
    showLeft();
    const bool hasLevel = info["level_show"].num() >= 1;
    m_level->gone(!hasLevel);
    m_redDot->hidden(!m_room.store().redDots.getHostUpRedPoint());
    if (!m_target.empty()) return;  // whoever gets them stays, however often they are counted
    // Without a `host` in the answer, the room's owner is the one to get the claws.
    showTarget(Person::from(info["host"].empty() ? m_room.store().roles.getRoomOwnerInfo() : info["host"]));
  }

  void showTarget(const Person& user) {
    // `send` and `sendLastRepeat` read this when they run, so whatever was given to the person
    // before has to be sent before this call.
    m_target = user.kanuid;
    if (m_target.empty()) {
      m_name->text("当前没有主持人哦");
      m_avatar->image("avatar_placeholder");
      return;
    }
    // A masked name is shown as it is; others are cut with 8 as the limit.
    m_name->text(user.isMasked() ? user.name : m_room.bridge().substringToIndex(8, user.name));
    m_avatar->image(m_room.bridge().pictureUrl(user.avatar));
  }

  void showLeft() { m_left->text("剩余" + std::to_string(m_run.left())); }
  void open(const std::string& page) const {
    if (!page.empty()) m_room.host().navigator.open(page);
  }

  void count() {
    m_room.api().call(op::getClawInfo, {}, m_life, [this](const ApiReply& reply) {
      if (reply.ok) updateView(reply.data);
    });
  }

  // ---- Giving
  bool checkStock() {
    if (!m_info) return false;  // until the server has said how many there are, none are missing
    if (m_run.left() > 0) return true;
    m_room.toast("没有小爪子啦，去完成任务领取吧", 2);
    return false;
  }

  bool localCountChange() {
    // When the run has none to give, nothing is counted, shown or animated, and the caller hears
    // false.
    if (!m_run.give()) return false;
    m_combo->text(StyledText().add("X", clear(), 20).add(std::to_string(m_run.combo()))).hidden(false);
    showLeft();
    fly();
    pulse(FastPulse);
    shake();
    // Drops the timer of the claw before, so the pause is measured from the last one. With claws
    // at 0, 1 and 2.5 seconds the row ends at 5.5.
    m_comboTime.restart();
    m_room.page().after(ComboTime, m_comboTime, [this] { sendLastRepeat(); });
    return true;
  }

  void shake() const {
    const HostSystem& system = m_room.host().system;
    if (system.isIos()) return m_room.bridge().phoneVibrate(3);
    // Elsewhere than on iOS the function may be unset, and is called only if it is there.
    if (system.vibrate) system.vibrate();
  }

  void ended(HostView& claw, bool held) {
    // A short tap has given nothing while the finger was down, so its claw is given here, before
    // `sendUnsent`, and goes out with this very call.
    if (!held) {
      localCountChange();
      safeClick(m_room.page(), claw);
    }
    pulse(CalmPulse);
    sendUnsent();
  }

  void sendUnsent() {
    // A zero means that nothing has been given since the last request, and none is made.
    if (const int given = m_run.takeUnsent()) send(given);
  }

  // Refused claws come back, unless a newer answer has counted them already.
  void send(int count) {
    const auto counted = [this](const ApiReply& reply) {
      if (!reply.ok || !m_run.update(asInt(reply.data["claw_num"]), reply.data["time_stamp"].num())) return;
      // Cancels the refunds of requests still under way, since the server's number already takes
      // them into account. With 10 claws, 3 sent and refused and then 2 accepted, the server
      // answers 8; giving the 3 back on top would make 11.
      m_counted.restart();
      showLeft();
    };
    // The two handlers hang on different lifetimes: the count is taken as long as the panel lives,
    // the refund only until a newer count arrives.
    m_room.api().call(op::newGiveClaw, {{"num", std::to_string(count)}, {"host_id", m_target}}, m_life, counted,
                      m_counted, [this, count](const ApiReply& reply) {
                        if (reply.ok || reply.isLost()) return;  // those that were lost may have arrived
                        m_run.giveBack(count);
                        showLeft();
                      });
  }

  // A row has ended: the server hears of it once.
  void sendLastRepeat() {
    // Also stops a pending timer, so a row ended early by a new hold or by closing is not ended
    // again later. A combo of 0 means there is no open row to report.
    m_comboTime.restart();
    if (m_run.combo() == 0) return;
    m_run.endCombo();
    m_combo->hidden();
    m_room.api().call(op::sendClawRepeatMsg, {{"host_id", m_target}});
  }

  // Each claw flies off in a direction of its own; those that have landed fly again.
  void fly() {
    // A new view is made only when all the others are in flight, so there are never more than were
    // in the air at one time.
    if (m_idle.empty()) {
      m_idle.push_back(Ref<HostImageView>(m_flights->add<HostImageView>()
                                              .image("claw")
                                              .fit(PictureFit::Fit)
                                              .size(FlyingClaw.width, FlyingClaw.height)));
    }
    const Ref<HostImageView> view = m_idle.front();
    m_idle.pop_front();
    const double width = m_flights->size().width, height = m_flights->size().height;
    // Between 30 and 150 degrees the sine is at least 0.5, so every claw rises by at least half of
    // `reach`; smaller angles end further to the left, larger ones further to the right.
    const double angle = std::uniform_int_distribution(30, 150)(m_random) * std::numbers::pi / 180;
    // `reach` is the distance from the middle of the layer at the starting height to an upper
    // corner. On a layer of 390 by 844, `top` is 844 - 187 - 50 = 607 and `reach` about 638. The
    // two claw sizes taken off below carry the end point further up and to the left.
    const double top = height - FlightFrom - FlyingClaw.height, reach = std::hypot(width / 2, top);
    view->hidden(false);
    m_room.page()
        .animate(*view)
        .x((width - FlyingClaw.width) / 2, width / 2 - std::cos(angle) * reach - 2 * FlyingClaw.width)
        .y(top, top - std::sin(angle) * reach - 2 * FlyingClaw.height)
        .alpha(1, 0.7)
        .seconds(FlightTime)
        .onEnd(m_life,
               [this, view](bool) {
                 // Only now does the view return to the idle ones; earlier, a new flight could
                 // take it in the middle of this one.
                 view->hidden();
                 m_idle.push_back(view);
               })
        .start();
  }

  RoomContext& m_room;
  Value m_info;
  UserId m_target;
  ClawRun m_run;
  Ref<HostImageView> m_avatar, m_pulse;
  Ref<HostLabel> m_name, m_left, m_combo, m_level;
  Ref<HostView> m_redDot;
  // Hangs in the window and not under the panel, so the panel has to own it.
  Owned<HostView> m_flights;
  std::deque<Ref<HostImageView>> m_idle;
  std::minstd_rand m_random{std::random_device()()};
  std::unique_ptr<HoldButton> m_hold;
  // Declared last and so destroyed first: what hangs on these lifetimes ends before the views and
  // the run it uses are gone.
  Lifetime m_comboTime, m_counted, m_life;  // `m_counted`: until the server says anew how many there are
};

}  // namespace

void showClawPanel(RoomContext& room) {
  PopoverContainerView& sheet =
      openSheet(room.page(), &room.layers().getLayerView(LAYER::MIDDLE_LEVEL)).ground(black(0.5));
  // The panel itself has no ground, so that the strip beside the raised claw shows the dimmed
  // room; the view draws its own sheet.
  sheet.panel().background(clear());
  auto& view = sheet.panel().add<KXWolfRoomCpnHostView>(room);
  // Claws already taken from the run but not yet sent would be lost without this call.
  sheet.didDisappear(room.life(), [view = Ref<KXWolfRoomCpnHostView>(view)] { view->close(); });
}

}  // namespace kx::room
