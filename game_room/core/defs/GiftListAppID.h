#pragma once

namespace kx::room {

// The gift service keeps a list of gifts for each mode, and some for single scenes. Requests name the list by its id.
struct GiftListAppID {
  static constexpr int GiftAppID_LRMM = 2001;
  static constexpr int GiftAppID_LRMMV2 = 2001;  // the bidding gifts
  static constexpr int GiftAppID_SSXL = 2002;
  static constexpr int GiftAppID_SSXL_Dating = 2009;
  static constexpr int GiftAppID_SSXL_Marring = 2010;
  static constexpr int GiftAppID_SSXL_GoodPersonCard = 2011;
  static constexpr int GiftAppID_SSXL_Video = 2017;
  static constexpr int GiftAppID_SSXL_Video_Dating = 2018;
  static constexpr int GiftAppID_SSXL_Video_Marring = 2019;
  static constexpr int GiftAppID_SSXL_Video_GoodPersonCard = 2020;
  static constexpr int GiftAppID_FLWR = 2003;
  static constexpr int GiftAppID_FLWR_Deciding = 2008;
  static constexpr int GiftAppID_FLWR_SMALL_ROOM = 2024;
  static constexpr int GiftAppID_LADKW = 2022;
  static constexpr int GiftAppID_REDPACKET = 2026;
  static constexpr int GiftAppID_LCNM = 2031;
  static constexpr int GiftAppID_XL = 2033;
  static constexpr int GiftAppID_LJZN = 2039;
  static constexpr int GiftAppID_Kill6 = 2043;
  static constexpr int GiftAppID_Kill6Advanced = 2044;
  static constexpr int GiftAppID_Kill10 = 2045;
  static constexpr int GiftAppID_Kill12 = 2046;
  static constexpr int GiftAppID_SPY = 2058;
  static constexpr int GiftAppID_FourAudio = 2071;
  static constexpr int GiftAppID_FourVideo = 2072;
  static constexpr int GiftAPPID_GAME = 3000003;  // billiards
  static constexpr int GiftAPPID_SudGame = 3000003;
};

}  // namespace kx::room
