/*
 * Builds the seats for two later stages of the video show inside a box of 340 by 300. Each factory
 * makes a step on the mode's data pool, adds the box to the area and gives the step one seat for
 * each host view; the caller owns the step it gets back. On an update a seat runs the base seat's
 * update first and then sets its hearts, tags or buttons, partly from guest() and partly from what
 * the mode answers at that moment.
 */
#include "game_room/modes/matchmaking/videoStages.h"

#include "foundation/color/palette.h"
#include "foundation/widgets/safeClick.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/modes/matchmaking/KXRoomSSXLBaseStep.h"
#include "game_room/modes/matchmaking/KXRoomSSXLVideoHeartValue.h"
#include "game_room/modes/matchmaking/KXRoomSSXLVideoSeat.h"

namespace kx::room {
namespace {

using VideoMode = KXWolfRoomModeSSXLVideoPresenter;

// The parts fill the box exactly: 195 + 145 and 2 × 170 both give its width of 340, and three
// suitors of 100 give its height of 300. If one size changes, its neighbours must follow, or the
// box clips them.
constexpr Size Box{340, 300}, Chooser{195, 300}, Suitor{145, 100}, Partner{170, 300};
constexpr int Suitors = 3;

// Whoever chooses, courts or has been chosen, with his hearts and tags.
class LoveSeat : public KXRoomSSXLVideoSeat {
 public:
  LoveSeat(VideoMode& mode, HostView& seat, int number, Rect frame, const Places& places, bool hasTags = false)
      : KXRoomSSXLVideoSeat(mode, seat, number, frame, places),
        m_heartRow(lowerRow().add<HostView>().height(12)),
        m_tagRow(lowerRow().add<HostLinearLayout>().across().height(12)),
        m_hearts(room().page(), *m_heartRow, *m_tagRow),
        m_tags(*m_tagRow, white(0.4), white(0.4), 12),
        m_hasTags(hasTags) {}
  void updateUI(const Guest& user) override {
    KXRoomSSXLVideoSeat::updateUI(user);
    m_hearts.show(guest(), true);
    if (m_hasTags) m_tags.show(guest());
  }

 private:
  // Members are built in the order of declaration, so the rows must stay above the parts that
  // write into them: m_hearts takes both rows, m_tags the second.
  const Ref<HostView> m_heartRow;
  const Ref<HostLinearLayout> m_tagRow;
  KXRoomSSXLVideoHeartValue m_hearts;
  TagPills m_tags;
  const bool m_hasTags;
};

// Whoever courts can be accepted, and may get a good-guy card.
class KXWolfRoomSSXLVideoSeatBottomItem : public LoveSeat {
 public:
  KXWolfRoomSSXLVideoSeatBottomItem(VideoMode& mode, HostView& seat, int number, Rect frame)
      : LoveSeat(mode, seat, number, frame, {.coins = {20, 20}, .coinSide = 60, .voice = 43.5}) {
    m_accept = marks().add<HostLabel>().text("接受").font(12, Weight::Bold).color(white()).align(Align::Center);
    m_accept->size(44, 27).corner(13.5).right(5).top(63).background(Gradient{{{255, 112, 160}, Magenta}});
    m_accept->onTap([this] {
      // Goes first, so that a quick second tap is held off before this one is accepted and
      // counted.
      safeClick(room().page(), *m_accept, 1);
      this->mode().accept(guest());
      room().api().DDStatistic("click_stage2_accept");
    });
    m_goodMan =
        marks().add<HostLabel>().text("好人").font(11).color(white()).align(Align::Center).size(34, 20).left(7).top(0);
    m_goodMan->corner(5, Corners::Bottom).background({47, 174, 134});
  }
  void updateUI(const Guest& user) override {
    LoveSeat::updateUI(user);
    // Neither answer depends on the guest, so suitors updated in the same state of the mode all
    // show the button, or the card, or none of them does.
    m_accept->hidden(!mode().mayAccept());
    m_goodMan->hidden(!mode().showsRefusal());
  }

 private:
  Ref<HostLabel> m_accept, m_goodMan;
};

// One of the two who have found each other. Who taps him wants to give them something.
class PartnerSeat : public LoveSeat {
 public:
  PartnerSeat(VideoMode& mode, HostView& seat, int number, Rect frame)
      : LoveSeat(mode, seat, number, frame, {.coins = {45.5, 74}, .shade = 112, .dark = 0.5}) {}

 private:
  void openCard() const override { mode().openCard(guest(), true); }
};

// Clipping keeps the seats within the rounded corners.
HostView& addBox(HostView& area) {
  return area.add<HostView>().size(Box.width, Box.height).centerX().top(5.5).corner(10).clip();
}

}  // namespace

std::unique_ptr<SeatStage> makeVideoChoice(VideoMode& mode, HostView& area) {
  auto step = std::make_unique<KXRoomSSXLBaseStep<LoveSeat>>(mode.pool());
  HostView& box = addBox(area);
  const Rect first{0, 0, Chooser.width, Chooser.height};
  const KXRoomSSXLVideoSeat::Places places{
      .coins = {72, 110}, .left = 10, .hearts = 10.5, .name = 24, .voice = 45.5, .dark = 0.5};
  step->add(mode, box.add<HostView>(), 1, first, places, true);
  for (int i = 0; i < Suitors; ++i) {
    // Suitors stack to the right of the chooser and count on from his number 1: the third, with i
    // = 2, is number 4 at left 195 and top 200.
    const Rect frame{Chooser.width, i * Suitor.height, Suitor.width, Suitor.height};
    step->add<KXWolfRoomSSXLVideoSeatBottomItem>(mode, box.add<HostView>(), i + 2, frame);
  }
  return step;
}

std::unique_ptr<SeatStage> makeVideoConfession(VideoMode& mode, HostView& area) {
  auto step = std::make_unique<KXRoomSSXLBaseStep<PartnerSeat>>(mode.pool());
  HostView& box = addBox(area);
  for (int i = 0; i < KXWolfRoomModeSSXLDataPool::PairCount; ++i) {
    // The second partner, with i = 1, is number 2 and starts at 170, where the first ends.
    step->add(mode, box.add<HostView>(), i + 1, Rect{i * Partner.width, 0, Partner.width, Partner.height});
  }
  return step;
}

}  // namespace kx::room
