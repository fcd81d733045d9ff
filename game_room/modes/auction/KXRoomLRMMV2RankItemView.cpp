/*
 * Draws one row of the ranking: a ground, a head on a chair, a name and a value. The constructor
 * builds the views once and leaves the row in its free state; updateView() then fills them for a
 * bidder or for nobody. The gift effect level from the pool steers two things there, the frame of
 * the head and the animation in m_light. Ranks count from 1 to 3 and index the tables as rank - 1.
 */
#include "game_room/modes/auction/KXRoomLRMMV2RankItemView.h"

#include <string_view>

#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/widgets/shortNumbers.h"
#include "game_room/modes/auction/KXRoomLRMMV2GamePresenter.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr double Left = 34, Width = 141, LightWidth = 175;

// By rank: the ground from its left to its right end, and the colours of the number.
constexpr struct {
  Color from, to, number, numberEnd;
} looks[] = {{{255, 196, 64, 0.38}, {255, 140, 40, 0.1}, {255, 227, 0}, {255, 175, 0}},
             {{214, 110, 255, 0.34}, {150, 84, 255, 0.08}, {255, 230, 180}, {255, 126, 254}},
             {{110, 130, 255, 0.3}, {90, 100, 220, 0.06}, white(0.6), white(0.6)}};
constexpr std::string_view effects[] = {"auction_rank_1", "auction_rank_2", "auction_rank_3"};

// Gives back not the ground but a second layer, 175 wide against 141, which takes no touches.
// Effects run in it, so the clipping of the ground doesn't cut them.
Ref<HostView> addGround(HostView& row, int rank) {
  HostView& ground = row.add<HostView>().left(Left).size(Width, KXRoomLRMMV2RankItemView::Height - 4).top(2).corner(12);
  ground.background(Gradient{{looks[rank - 1].from, looks[rank - 1].to}}).clip();
  return row.add<HostView>().size(LightWidth, KXRoomLRMMV2RankItemView::Height).touchable(false);
}

HostView& addChair(HostView& row) {
  HostView& chair = row.add<HostView>().size(40, 40).left(40.5).centerY();
  chair.add<HostView>().fill().corner(20).background(white(0.1)).border(1.5, white(0.2));
  return chair;
}

}  // namespace

KXRoomLRMMV2RankItemView::KXRoomLRMMV2RankItemView(KXRoomLRMMV2GamePresenter& game, HostView& column, int rank)
    : m_game(game),
      m_rank(rank),
      m_view(column.add<HostView>().size(LightWidth, Height).top((rank - 1) * Height)),
      m_light(addGround(*m_view, rank)),
      m_head(game, addChair(*m_view), 40, KXRoomLRMMV2HeadView::Seat::Buyer) {
  m_head.setSeatState("user", 24);
  m_head.showRankView(rank);
  HostLinearLayout& lines = m_view->add<HostLinearLayout>().left(88.5).centerY().gap(2).touchable(false);
  m_name = lines.add<HostLabel>().font(14, Weight::Medium).maxWidth(84);
  HostLinearLayout& value = lines.add<HostLinearLayout>().across().gap(3);
  value.add<HostImageView>().image("hot").size(11, 11).centerY();
  m_value = value.add<HostLabel>().centerY();
  updateView(nullptr);
}

void KXRoomLRMMV2RankItemView::updateView(const AuctionPlayer& bidder) {
  const auto level = bidder ? m_game.pool().getGiftEffectType(*bidder) : std::nullopt;
  // A level takes away the frame, even one for which showEffect() has no animation.
  m_head.updateInfo(bidder, !level);
  m_head.setMenu(bidder && m_game.isAbove(*bidder));
  m_name->text(bidder ? m_game.room().bridge().substringToIndex(4, bidder->name) : "虚位以待");
  m_name->color(white(bidder ? 1 : 0.6));
  showValue(bidder ? bidder->value() : 0);
  showEffect(level);
}

void KXRoomLRMMV2RankItemView::showValue(std::int64_t value) {
  const bool shines = value > 0 && m_rank < 3;
  const auto& look = looks[m_rank - 1];
  m_value->text(shortNum(value)).font(shines ? 15 : 12, Weight::Semibold).color(white(0.6));
  // The label is reused, so an empty list is passed for the rest; otherwise the gradient of a
  // former bidder would stay.
  m_value->gradientText(shines ? std::vector{look.number, look.numberEnd} : std::vector<Color>());
}

// One that runs goes on while its level stays.
void KXRoomLRMMV2RankItemView::showEffect(std::optional<int> level) {
  if (level == m_level) return;
  m_level = level;
  m_effect.reset();
  // The level is stored before this check, so one outside 0 to 2 leaves the row without an effect
  // and isn't looked at again until it changes.
  if (!level || *level < 0 || *level >= int(std::size(effects))) return;
  m_effect = std::make_unique<KXWolfRoomCpnSVGAView>(m_game.room(), *m_light, Size{LightWidth, Height},
                                                     KXWolfRoomCpnSVGAView::Endless);
  m_effect->show(effects[*level]);
}

}  // namespace kx::room
