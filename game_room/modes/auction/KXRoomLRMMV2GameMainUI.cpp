/*
 * Lays out the auction's board: a stage that holds one of two step views, the guests and the
 * button for the records. `updateUI` first lets `buildStage` fit the stage to the pool's current
 * step and then redraws what is there. Until its first call there is no step view, and `heads`
 * gives the guests' seats alone.
 */
#include "game_room/modes/auction/KXRoomLRMMV2GameMainUI.h"

#include "foundation/widgets/safeClick.h"
#include "game_room/core/RoomContext.h"
#include "game_room/modes/auction/KXRoomLRMMV2GamePresenter.h"
#include "game_room/modes/auction/KXRoomLRMMV2StepOneView.h"
#include "game_room/modes/auction/KXRoomLRMMV2StepTwoView.h"

namespace kx::room {
namespace {

constexpr Size Stage{340, 241};
constexpr double RecordPause = 0.5;

}  // namespace

KXRoomLRMMV2GameMainUI::KXRoomLRMMV2GameMainUI(KXRoomLRMMV2GamePresenter& game, HostView& board)
    : m_game(game),
      m_stage(board.add<HostView>().size(Stage.width, Stage.height).centerX().top(0)),
      m_guests(game, board),
      m_record(board.add<HostImageView>().image("auction_records").size(18, 87).left(0).top(40)) {
  // Every kind but one: 63 without 8 leaves 55.
  effects = All & ~Follow;
  m_record->onTap([this] {
    safeClick(m_game.room().page(), *m_record, RecordPause);
    m_game.showV2RecordView();
  });
}
// Stands here, where both step views are complete types, as deleting them requires.
KXRoomLRMMV2GameMainUI::~KXRoomLRMMV2GameMainUI() = default;

void KXRoomLRMMV2GameMainUI::buildStage() {
  const bool isSecond = m_game.pool().currentGameStep == AuctionStepTwo;
  // `AuctionSetting` and `AuctionStarted` share the first view, so going from one to the other
  // builds nothing new.
  if (isSecond ? bool(m_stepTwo) : bool(m_stepOne)) return;
  // The old step view goes before the stage is emptied, while the views it was built on still
  // exist.
  m_stepOne.reset();
  m_stepTwo.reset();
  m_stage->removeAll();
  if (isSecond) {
    m_stepTwo = std::make_unique<KXRoomLRMMV2StepTwoView>(m_game, *m_stage);
  } else {
    m_stepOne = std::make_unique<KXRoomLRMMV2StepOneView>(m_game, *m_stage);
  }
}

// The pointers stay with their owners; those of the stage end when `buildStage` changes the view,
// so ask again after an update.
std::vector<KXRoomLRMMV2HeadView*> KXRoomLRMMV2GameMainUI::seats() const {
  std::vector<KXRoomLRMMV2HeadView*> all;
  if (m_stepOne) all = m_stepOne->heads();
  if (m_stepTwo) all = m_stepTwo->heads();
  for (const auto& seat : m_guests.seats()) all.push_back(seat.get());
  return all;
}

std::vector<KXModeCommonBaseHead*> KXRoomLRMMV2GameMainUI::heads() {
  const auto all = seats();
  // A vector of derived pointers doesn't convert by itself; copying through the iterators converts
  // each pointer.
  return {all.begin(), all.end()};
}

void KXRoomLRMMV2GameMainUI::updateUI() {
  buildStage();
  if (m_stepOne) m_stepOne->updateUI();
  if (m_stepTwo) m_stepTwo->updateUI();
  m_guests.updateUI();
  m_record->hidden(m_game.identityOf() == KXRoomLRMMV2GamePresenter::Audience);
}

}  // namespace kx::room
