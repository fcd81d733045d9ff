/*
 * Turns the server's profile into the plain data that a card shows. readMiniCard drops what the
 * hall does not show, reads the person, and then lets manageCase find the viewer's standing and
 * labelsOf the small cards. Without a reply it stops after the person, so type stays 0 and subtype
 * UnknownCase. recordText and formatCharmValue work on single values and keep no state.
 */
#include "game_room/parts/card/MiniCardData.h"

#include <cmath>

#include "foundation/text/ShortNumber.h"
#include "foundation/text/Tables.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/widgets/shortNumbers.h"
#include "platform/values/Text.h"

namespace kx::room {
namespace {

std::string_view recordLabel(GameType mode) {
  switch (mode) {
    case GameType::Kill6: return "6人新手局数：";
    case GameType::Kill6Advanced: return "6人进阶局数：";
    case GameType::Kill10: return "10人欢乐局数：";
    case GameType::Kill12: return "12人标准局数：";
    case GameType::Billiard: return "台球局数：";
    default: return "";
  }
}

// Rounds to whole percents and stops at 100: 7 of 9 gives 78, 1 of 8 gives 13. The total must be
// above zero, which recordText checks first.
std::string percentOf(double part, double total) {
  return Value(part > total ? 100 : std::floor(part / total * 100 + 0.5)).text();
}

// The order of the calls to `add` is the order on the card.
std::vector<std::string> labelsOf(const MiniCardData& card, const MiniCardFacts& facts) {
  const Value reply = card.reply, user = card.user(), hunter = user["hunter"];
  const int type = card.type, stars = int(user["gift_week_stars"].num());
  std::vector<std::string> labels;
  const auto add = [&labels](bool shown, const char* label) {
    if (shown) labels.emplace_back(label);
  };
  add(reply["gift_wall"].has("total"), "wall");
  add(!reply["wish_info"]["wishList"].empty() && facts.inRoom, "wish");
  add(hunter["switch"].num() == 1 && (type == TYPE_ROOM || type == TYPE_HALL), "hunter");
  add(!reply["nobility_infos"]["car"].empty(), "car");
  add(!user["dating_travel"]["goto_url"].text().empty() && type != TYPE_ROOM_LMXW, "dateMeet");
  // 1 stands for "gift", 2 for "star" and 3 for both, with "star" first.
  add(stars == 2 || stars == 3, "star");
  add(stars == 1 || stars == 3, "gift");
  add(reply["host"]["level"].num() > 0 && (card.isSelf || facts.isHost), "host");
  return labels;
}

}  // namespace

int manageCase(const Value& roleInfo, bool isSelf) {
  // Not the numbers of MiniCardRequest::clientRole, where 1 is a manager and 2 the owner.
  enum Role : int { Nobody, Owner, Manager };
  if (roleInfo.empty()) return UnknownCase;
  const int viewer = int(roleInfo["local"].num()), user = int(roleInfo["remote"].num());
  if (viewer == Nobody) return isSelf ? NobodyOnSelf : NobodyOnUser;
  if (viewer == Owner && user == Manager) return OwnerOnManager;
  if (viewer == Owner && user == Nobody) return OwnerOnUser;
  if (viewer == Manager && user == Owner) return ManagerOnOwner;
  if (viewer == Manager && user == Nobody) return ManagerOnUser;
  // Must come before the last line: a manager on his own card has role 2 on both sides and would
  // otherwise be ManagerOnManager. An owner's own card ends here too.
  if (isSelf) return ManagingSelf;
  return viewer == Manager && user == Manager ? ManagerOnManager : UnknownCase;
}

MiniCardData readMiniCard(const MiniCardRequest& opened, const Value& reply, const MiniCardFacts& facts) {
  Record known = toTable(reply);
  if (facts.inHall) {
    known.remove("btn_list").remove("userPkIcon");
    // Only the top bar goes; "car" stays, since labelsOf needs it.
    known.part("nobility_infos").remove("profile_topbar");
  }
  MiniCardData card{.opened = opened, .isSelf = facts.isSelf, .reply = known};
  card.person = Person::from(card.user());
  // Taken from the request, so the card knows its user even when no profile came.
  card.person.kanuid = opened.kanuid;
  if (!reply) return card;
  card.type = opened.type;
  // Roles count only on a card opened as TYPE_ROOM; elsewhere the viewer is treated as having
  // none.
  card.subtype = card.type == TYPE_ROOM ? manageCase(reply["role_info"], card.isSelf)
                 : card.isSelf          ? NobodyOnSelf
                                        : NobodyOnUser;
  if (!card.user().empty()) card.labelList = labelsOf(card, facts);
  return card;
}

std::string recordText(const Value& record) {
  const double total = record["total"].num();
  // Also keeps percentOf from dividing by zero.
  if (!record["mode"] || total <= 0) return "";
  const GameType mode = gameType(record["mode"]);
  const std::string games = std::string(recordLabel(mode)) + shortCount(record["total"]);
  const std::string won = games + "     胜率：" + percentOf(record["win"].num(), total);
  // Billiards give escapes as a share, the other games as a count: 1 of 10 reads "10%" here and
  // "1" below.
  if (mode == GameType::Billiard) return won + "%     逃跑率：" + percentOf(record["escape"].num(), total) + "%";
  return won + "%     逃跑：" + shortCount(record["escape"].text("0"));
}

// Cuts an empty decimal: "2.0万" becomes "2万", while "1.2万" stays.
std::string formatCharmValue(const Value& value) { return replaced(shortNum(value), ".0万", "万"); }

}  // namespace kx::room
