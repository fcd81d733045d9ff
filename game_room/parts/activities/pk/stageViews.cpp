/*
 * Chooses the view for a stage and holds the two simpler ones: the start button, before and after
 * a contest, and the search for an opponent. The views do not change the stage themselves; their
 * buttons call the actions they were given. The link to other contests is shared with the view of
 * a running one.
 */
#include "game_room/parts/activities/pk/stageViews.h"

#include <string>

#include "foundation/widgets/safeClick.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/widgets/KXWolfRoomCpnSVGAView.h"
#include "game_room/parts/activities/activityLook.h"
#include "platform/Host.h"
#include "platform/services/HostUserProfile.h"
#include "platform/views/HostImageView.h"

namespace kx::room {
namespace {

// Before a contest, and after one.
class UserPKPendingView final : public PKStageView {
 public:
  UserPKPendingView(HostView& area, const PKStageContext& in) : m_countdowns(in.countdowns) {
    area.background(Gradient{{{86, 60, 214}, {46, 26, 120}}, Gradient::TopToBottom});
    area.add<HostImageView>().image("pk").fit(PictureFit::Fit).size(64, 64).centerX().top(46);
    addOtherPKs(area, in.actions, 2);
    m_start = addCardButton(area, "", {}).size(78, 28).corner(14).font(11, Weight::Semibold).centerX().bottom(12);
    // The tap is set here and not in addCardButton because it needs the button itself. A plain
    // reference will do, as the handler belongs to that button.
    m_start->onTap([&room = in.room, &start = *m_start, act = in.actions.StartMatchPK] {
      safeClick(room.page(), start, 1);
      act();
    });
    setPKButton(*m_start, 0);
  }
  void bindModel(const Value& record) override {
    // PKInit and PKEndCountDown share this view, and only the record tells them apart. A record
    // without a stage counts as PKInit.
    if (record["stage"].num(PKInit) != double(PKEndCountDown)) return;
    setPKButton(*m_start, Again);
    // The label counts down to 0, where setPKButton returns to the plain wording, so nothing is
    // left to do at the end. The tap works all the while.
    m_countdowns.run(
        "retainPk", Again, [start = m_start](int left) { setPKButton(*start, left); }, [] {});
  }

 private:
  static constexpr int Again = 10;
  static void setPKButton(HostLabel& button, int seconds) {
    button.text(seconds ? "继续发起(" + std::to_string(seconds) + "s)" : "发起PK");
  }
  PKCountdowns& m_countdowns;
  Ref<HostLabel> m_start;
};

class UserPKMatchingView final : public PKStageView {
 public:
  UserPKMatchingView(HostView& area, const PKStageContext& in) : m_room(in.room) {
    HostLinearLayout& column = area.add<HostLinearLayout>().fill().background(Color::rgb(0x7B3CFF));
    column.contentGravity({Align::Center, Align::Start}).gap(6);
    HostView& radar = column.add<HostView>().size(90, 40);
    m_radar = std::make_unique<KXWolfRoomCpnSVGAView>(m_room, radar, Size{90, 40}, KXWolfRoomCpnSVGAView::Endless);
    m_radar->show("pk_matching");
    m_avatar = column.add<HostImageView>().size(48, 48).corner(24).border(1, white());
    addCardText(column, "匹配中...", 12, white(), Weight::Medium);
    addCardText(column, "180s后可重新发起", 9, white(0.7));
    HostLabel& cancel = addCardText(column, "取消", 12, white()).size(72, 28).corner(14).border(1, white());
    cancel.onTap(in.actions.CancelMatchPK);
    // The picture is the user's own and needs no record, so it is set at once; later records only
    // load it again.
    bindModel({});
  }
  void bindModel(const Value&) override { m_avatar->image(m_room.bridge().pictureUrl(m_room.host().user.avatar)); }

 private:
  RoomContext& m_room;
  std::unique_ptr<KXWolfRoomCpnSVGAView> m_radar;
  Ref<HostImageView> m_avatar;
};

}  // namespace

void addOtherPKs(HostView& area, const PKActions& actions, double top) {
  HostLinearLayout& link = area.add<HostLinearLayout>().across().gap(1).right(4).top(top);
  link.contentGravity({Align::Unset, Align::Center}).onTap(actions.OtherPK);
  link.add<HostLabel>().text("其他").font(10).color(white());
  link.add<HostImageView>().image("arrow_right").size(9, 9);
}

std::shared_ptr<PKStageView> makeStageView(PKStages stage, HostView& area, const PKStageContext& context) {
  switch (stage) {
    case PKMatching: return std::make_shared<UserPKMatchingView>(area, context);
    // Both must get the same kind of view, because the panel keeps it when the first stage passes
    // into the second.
    case PKMatchSuccessCountDown:
    case PKIng: return makePKingView(area, context);
    case PKEnd: return makePKEndView(area, context);
    // For PKInit and PKEndCountDown; the panel does not ask for a view below PKInit or above
    // PKEndCountDown.
    default: return std::make_shared<UserPKPendingView>(area, context);
  }
}

}  // namespace kx::room
