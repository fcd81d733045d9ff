#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "foundation/sheet/cardParts.h"
#include "foundation/text/clockText.h"
#include "platform/values/Value.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostListAdapter.h"

// What the room's activities share: where they stand, how they count and what their cards look like.
namespace kx {
class Host;
}

namespace kx::room {

class RoomContext;
enum class LAYER : std::uint8_t;

// ---- Places
inline constexpr double EntranceMargin = 10;  // to the edge of the screen
double dockHeight(const RoomContext& room);   // with the phone's home bar below it
double entranceBottom(
    const RoomContext& room);  // of what stands at the lower right, above the apply button if there is one
bool hidesEntrances(const RoomContext& room);  // werewolf games and the undercover game need their room

// The magic cube has come or gone, by its "status": "1" or "0". What stands near it makes way.
inline constexpr std::string_view EntranceChanged = "NTF_KX_ROOM_YYL_ENTRANCE_CHANGED";

// The clans' contest is opened from two places; `source` says from which.
void recordClanContest(const Host& host, std::string_view source);

// ---- Cards. One stands in the middle of a dim room, with a cross at its upper right; a tap beside it closes it too.
struct CardPlace {
  std::optional<LAYER> layer;  // none: above everything
  double width = 315;
  bool hasCross = true;
  std::function<void()> turnedAway = {};  // hears of the cross, the tap beside it and the back key, before it closes
};
PopoverContainerView& openCard(RoomContext& room, const CardPlace& place);
// A gift on a bright plate, with its name and, if it has one, its price below.
void addGiftPlate(HostView& card, const Value& gift);

// An option before the main button, chosen at first.
class CardOption {
 public:
  CardOption(HostView& card, std::string_view text);
  bool isChosen() const { return m_chosen; }
  void choose(bool chosen);

 private:
  Ref<HostView> m_row;
  bool m_chosen = true;
};

}  // namespace kx::room
