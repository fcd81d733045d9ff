/*
 * Lays out a gift picture with its count above it or to its right, as chosen once in the
 * constructor; refreshNum then changes only the text.
 */
#include "game_room/widgets/KXWolfRoomCpnMicRewardGiftView.h"

#include <string>

#include "platform/views/HostImageView.h"

namespace kx::room {
namespace {

constexpr double GiftSide = 38, NumberHeight = 18;
constexpr int Most = 999;

}  // namespace

KXWolfRoomCpnMicRewardGiftView::KXWolfRoomCpnMicRewardGiftView(int place, std::string_view gift) {
  const bool beside = place == Beside;
  // Beside gives 108 by 38; otherwise it is 70 by 57, from 38 + 18 + 1.
  size(beside ? 108 : 70, beside ? GiftSide : GiftSide + NumberHeight + 1).touchable(false);
  HostImageView& picture = add<HostImageView>().image(gift).size(GiftSide, GiftSide);
  m_number = add<HostLabel>().font(16, Weight::Bold).gradientText({{255, 240, 120}, {255, 150, 40}});
  if (beside) {
    picture.left(0).centerY();
    m_number->left(GiftSide + 2).centerY();
  } else {
    picture.bottom(0).centerX();
    m_number->top(0).centerX();
  }
}

void KXWolfRoomCpnMicRewardGiftView::refreshNum(int number) {
  // 1 gives no text, 2 gives ×2, 999 gives ×999 and 1000 gives ×999+.
  m_number->text(number < 2 ? "" : number > Most ? "×999+" : "×" + std::to_string(number));
}

}  // namespace kx::room
