#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "platform/values/Value.h"

namespace kx::service {

class Room;

// A gift that people can buy, and what the room sees when somebody gives it.
struct GiftKind {
  std::string_view id, name, icon;
  int price = 10;
  int level = 1;
  bool flies = false;  // from one seat to the other
  std::string_view film = {};
  int heads = 0;  // whom it shows
};

std::span<const GiftKind> giftsOnSale();
std::span<const GiftKind> decidingGifts();  // the target of a blind date says with them what she thinks of a guest
bool isPrivileged(const GiftKind& gift);    // only those who have earned it may give it
const GiftKind& findGift(std::string_view id);

Value giftRecord(const GiftKind& gift);  // as lists show it
Value giftRecord(std::string_view id);
Value inItsSkin(const Value& gift, const Value& skins);  // a skin lies over the gift's own name and picture
Value roseOnDock();                     // the gift of a room's dock, while nobody has put another there
bool turnsDown(std::string_view gift);  // it tells its receiver that he isn't the one

struct Giving {
  std::int64_t count = 1;
  std::string run;  // of equal gifts, one after another
  int pieces = 1;   // that each receiver gets at once
  bool isPaid = true;
};
// Everybody in the room sees the gift, and the boards count it.
void showGift(Room& room, const std::string& sender, const GiftKind& gift, const std::vector<std::string>& receivers,
              const Giving& giving, const Value& skins = {});
// Somebody gives without a phone. Equal gifts that follow each other belong to one run.
void give(Room& room, const std::string& sender, const std::vector<std::string>& receivers, std::string_view gift,
          const std::string& run, int count = 1);
// What a packet pins to a seat stays there, each gift at its place.
void keepPinned(Room& room, const Value& packet);

}  // namespace kx::service
