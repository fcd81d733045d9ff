/*
 * Compares the times that the server and the pushes tell with those kept in TextStore to decide on
 * red dots, and opens an entry on a tap. The two news functions only read the preferences. They
 * answer for different types and say false for the rest, so one type never shows a dot in both
 * places.
 */
#include "game_hall/pages/person/personItems.h"

#include <algorithm>

#include "foundation/logs/RecordUtils.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/core/KXHallDefine.h"
#include "game_hall/core/RedDotNews.h"
#include "platform/services/TextStore.h"

namespace kx::hall {
namespace {

PersonItemType typeOf(const Value& item) { return PersonItemType(item["type"].whole()); }

// The item and the game's pushes both tell of news; the later ones count.
bool isNewer(const TextStore& preferences, std::string_view mark, const Value& told, std::int64_t pushed,
             std::string_view otherwise = "0") {
  // Strictly later: a kept 5 against a told 5 shows nothing. Without a mark the default counts, so
  // "0" makes every positive time news, and "-1" makes even a missing one, read as 0, news.
  return Value(preferences.get(mark, otherwise)).whole() < std::max(told.whole(), pushed);
}

// With no time kept, a positive before_level is enough, even if the chip has no timestamp. After
// that only a later timestamp counts.
bool hasNewNobility(const Value& chip, const TextStore& preferences) {
  const std::string seen = preferences.get("KX_WOLF_SAVE_Nobility_time", "0");
  return chip["before_level"].num() > 0 && (seen == "0" || chip["timestamp"].num() > Value(seen).num());
}

}  // namespace

bool hasChipNews(const Value& chip, const RedDotNews& news, const TextStore& preferences) {
  constexpr int NobilityChanged = 4;
  switch (typeOf(chip)) {
    case PersonItemType::MyFriend:
      return isNewer(preferences, "KX_WOLF_SAVE_RELATION_KEY", chip["red_dot"], news.friends) ||
             isNewer(preferences, "friendShipApplyListTime", chip["friend_apply_time"], news.applies) ||
             isNewer(preferences, "friendShipMessageListTime", chip["friend_record_time"], news.messages);
    // A push of type 4 is enough, whatever the chip says of its level.
    case PersonItemType::Nobility: return news.messageType == NobilityChanged || hasNewNobility(chip, preferences);
    default: return false;
  }
}

bool hasFunctionNews(const Value& function, const RedDotNews& news, const TextStore& preferences) {
  const bool hasTask = function["task_red_dot"].num() == 1;
  switch (typeOf(function)) {
    case PersonItemType::Car: return isNewer(preferences, "KX_WOLF_SAVE_Time_Car_KEY", function["red_dot"], news.cars);
    case PersonItemType::Sect: return hasTask || news.teacherTask == 1 || news.sword == 1;
    case PersonItemType::Family:
      // A family that was never opened shows its dot even without tasks or times.
      return hasTask || news.familyTask == 1 ||
             Value(preferences.get("KX_WOLF_SAVE_Time_FamilyFirst_KEY", "0")).num() == 0 ||
             isNewer(preferences, "KX_WOLF_SAVE_Time_Family_KEY", function["red_dot"], news.family, "-1");
    default: return false;
  }
}

void openPersonItem(HallContext& hall, const Value& item) {
  hall.open(item["gotoStr"].text());
  const std::string button = item["button_id"].text();
  // The text "nil" stands for no button, just as an empty one does.
  if (!button.empty() && button != "nil") hall.appLogClick(button);
  if (typeOf(item) == PersonItemType::Nobility)
    recordClick(hall.host(), {"13254", "wolf.nobles", "button_user_center"});
}

}  // namespace kx::hall
