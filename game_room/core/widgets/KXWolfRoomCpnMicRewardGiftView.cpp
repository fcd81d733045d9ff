/*
 * Sizes itself to hold a picture and a number label in one of two layouts, chosen once in the
 * constructor. Later changes reach only the label, which does its own delaying and drawing.
 */
#include "game_room/core/widgets/KXWolfRoomCpnMicRewardGiftView.h"

#include "platform/views/HostImageView.h"

namespace kx::room {
namespace {

constexpr double GiftSide = 38, NumberWidth = 70, NumberHeight = 18, Between = 1;

}  // namespace

KXWolfRoomCpnMicRewardGiftView::KXWolfRoomCpnMicRewardGiftView(RoomContext& room, int place, std::string_view gift) {
  touchable(false);
  HostImageView& picture = add<HostImageView>().image(gift).size(GiftSide, GiftSide);
  m_number = add<KXWolfRoomCpnNumEffectView>(room);
  // Beside gives 38 + 1 + 70 = 109 by 38. Any other place counts as Above and gives 70 by 38 + 1 +
  // 18 = 57.
  if (place == Beside) {
    size(GiftSide + Between + NumberWidth, GiftSide);
    picture.left(0).centerY();
    m_number->left(GiftSide + Between).centerY();
  } else {
    size(NumberWidth, GiftSide + Between + NumberHeight);
    picture.bottom(0).centerX();
    m_number->top(0).centerX();
  }
}

// The label draws nothing for 0, so a single gift is passed on as 0.
void KXWolfRoomCpnMicRewardGiftView::refreshNum(int number) { m_number->refreshNum(number > 1 ? number : 0); }

}  // namespace kx::room
