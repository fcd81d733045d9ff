/*
 * Scales a phone to the largest size that fits a window and centres it there; fitWindow uses the
 * same sum to trim a window to its phone.
 */
#include "desktop/fitPhone.h"

#include <algorithm>
#include <cmath>

namespace kx {
namespace {

constexpr double Width = 375, Lowest = 720, Highest = 880;

}  // namespace

PhoneFit fitPhone(Size window, std::optional<Size> own) {
  const Size least = own.value_or(Size{Width, Lowest});
  // A window of 750 by 1600 gives min(2, 2.22) = 2, and the phone becomes 375 by 800. In one of
  // 375 by 1000 the scale is 1, the height stops at 880, and 60 stay free above.
  const double scale = std::min(window.width / least.width, window.height / least.height);
  const Size phone = own.value_or(Size{Width, std::min(window.height / scale, Highest)});
  const Size shown{phone.width * scale, phone.height * scale};
  const Point corner{std::round((window.width - shown.width) / 2), std::round((window.height - shown.height) / 2)};
  return {phone, scale, {corner.x, corner.y, shown.width, shown.height}};
}

Size fitWindow(Size wanted, Size room, std::optional<Size> own) {
  const Size most{std::min(wanted.width, room.width), std::min(wanted.height, room.height)};
  if (most == wanted) return wanted;
  const Rect phone = fitPhone(most, own).place;
  return {std::floor(phone.width), std::floor(phone.height)};
}

}  // namespace kx
