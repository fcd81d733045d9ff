/*
 * Answers from one table which pushed ids a mode takes and which may end its game. Both questions
 * first look up the mode's row, and a type without one gets false. The second does not ask whether
 * the mode takes the id.
 */
#include "game_room/core/defs/ModePushes.h"

#include <algorithm>
#include <iterator>

#include "game_room/core/defs/GameMode.h"

namespace kx::room {
namespace {

using enum GameType;
constexpr int Every = -1;

struct Row {
  GameType type;
  int first, last;     // both belong to it
  int others[4] = {};  // single ids
  int ends[4] = {};
};
// Ranges overlap, so an id alone does not tell the mode: 1201 lies in those of XL and Spy.
constexpr Row rows[] = {
    {FLWR, 801, 900, {}, {807}},
    {LRMM, 601, 700, {}, {602, 604}},
    {SSXL, 701, 750, {}, {706, 708, 712, 715}},
    {SSXL_Video, 751, 800, {}, {756, 758, 762, 765}},
    {LADKW, 901, 1000, {}, {908}},
    {LCNM, 1001, 1100, {}, {1001}},
    {XL, 1201, 1300},
    {LJZN, 1301, 1399, {}, {Every}},
    {LRMMV2, 1400, 1500, {}, {Every}},
    {Kill6, 10000, 12000, {}, {10000}},
    {Kill6Advanced, 10000, 12000, {}, {10000}},
    {Kill10, 10000, 12000, {}, {10000}},
    {Kill12, 10000, 12000, {}, {10000}},
    {Spy, 1201, 1700, {11000, 11001}},
    {Billiard, 3000, 3000, {4001, 4002, 11000, 11001}},
    {SudGame, 3000, 3000, {11000, 11001, 11102}},
};

const Row* rowOf(GameType type) {
  const auto found = std::ranges::find(rows, type, &Row::type);
  return found == std::end(rows) ? nullptr : found;
}
// Zero fills the unused slots, so without the first test an id of 0 would match them.
bool has(const int (&ids)[4], std::int64_t id) { return id != 0 && std::ranges::find(ids, id) != std::end(ids); }

}  // namespace

bool takesPush(GameType type, MessageID id) {
  const Row* row = rowOf(type);
  return row && ((idOf(id) >= row->first && idOf(id) <= row->last) || has(row->others, idOf(id)));
}

bool mayEndGame(GameType type, MessageID id, const Value& push) {
  const Row* row = rowOf(type);
  if (!row) return false;
  if (type == LCNM && push["stage"].num(1) != 0) return false;  // the show starts over at stage 0
  // LJZN holds Every, so even id 5, outside its range, gives true; XL has no ends and gives false.
  return has(row->ends, Every) || has(row->ends, idOf(id));
}

}  // namespace kx::room
