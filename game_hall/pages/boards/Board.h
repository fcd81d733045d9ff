#pragma once
#include <array>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/Geometry.h"

namespace kx {
struct ApiReply;
}

namespace kx::hall {

class HallContext;

// A leaderboard: users by their wealth or charm of today, rooms by their popularity of this hour, day or week.
struct Board {
  enum Kind : std::uint8_t { Wealth, Charm, Hour, Day, Week };
  Kind kind;
  int type;                                           // as the server counts them
  std::string_view title;                             // of its tab
  std::string_view button;                            // what the tab is known by
  std::string_view rules;                             // the page that explains it
  std::string_view pastTitle, pastEntry, pastButton;  // of the same board one period ago
  int onPodium;                                       // how many of the first rows stand above the list
  double rowHeight;
  Color ground;  // of the page behind it
  std::string_view picture;

  bool isOfRooms() const { return kind >= Hour; }
  std::string_view idKey() const { return isOfRooms() ? "roomid" : "kanuid"; }
};

inline constexpr Color RoomsGround{248, 68, 67};
inline constexpr std::array Boards{
    Board{Board::Wealth, 3, "富豪榜", "hall010", "wolf_rule_page_user_rich", "昨日榜单", "rank_page_rich_yes_page",
          "hall004", 3, 73, Color{255, 176, 0}, "board_wealth"},
    Board{Board::Charm, 4, "魅力榜", "hall005", "wolf_rule_page_user_charm", "昨日榜单", "rank_page_charm_yes_page",
          "hall006", 1, 88, Color{255, 49, 111}, "board_charm"},
    Board{Board::Hour, 2, "小时榜", "dthourbang", "wolf_rule_page_room_rank", "上一小时榜单",
          "rank_page_room_past_page", "", 3, 73, RoomsGround, "board_rooms"},
    Board{Board::Day, 1, "日榜", "dtdaybang", "wolf_rule_page_room_rank", "昨日榜单", "rank_page_room_yes_page", "", 3,
          73, RoomsGround, "board_rooms"},
    Board{Board::Week, 5, "周榜", "dtweekbang", "wolf_rule_page_room_rank", "上周榜单", "rank_page_room_last_week_page",
          "", 3, 73, RoomsGround, "board_rooms"},
};

enum class Period : std::uint8_t { Current = 1, Past };
constexpr int BoardPage = 20, BestOfPast = 3;

// Some places of a board, from 0. A failure is shown.
void askBoard(const HallContext& hall, const Board& board, Period period, std::int64_t start, int limit,
              const LifeSign& owner, std::function<void(const ApiReply& reply)> done);

// Into the room, or to somebody: where he is, else to his card.
void meet(const HallContext& hall, const Board& board, const Value& entry);
void showCard(const HallContext& hall, const Value& user);  // the hall's, also above a room

// What somebody or some room has reached, as the rows say it.
std::string valueInRow(const Board& board, Period period, const Value& entry);

}  // namespace kx::hall
