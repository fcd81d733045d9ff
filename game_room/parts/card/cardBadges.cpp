/*
 * Fills the row of badges under a user's name and words the hint about charm. addCardBadges
 * appends the tags in the order of its code and keeps a running count, which decides whether charm
 * and membership still fit. charmText builds its sentence apart from the row, from the same user
 * data.
 */
#include "game_room/parts/card/cardBadges.h"

#include <utility>

#include "foundation/widgets/KXVelaSexTagView.h"
#include "foundation/widgets/KXWolfFamilyBadgeTagView.h"
#include "foundation/widgets/userTags.h"
#include "game_room/core/widgets/looks.h"
#include "platform/views/HostLabel.h"

namespace kx::room {
namespace {

constexpr int MostBadges = 6;

void addRole(HostView& row, std::string_view text, Color ground) {
  row.add<HostLabel>()
      .text(text)
      .font(9, Weight::Medium)
      .color(white())
      .align(Align::Center)
      .size(28, 12)
      .corner(6)
      .background(ground)
      .centerY();
}

}  // namespace

void addCardBadges(HostView& row, PageHost& page, const MiniCardData& card,
                   std::function<void(const HostView&)> charmTapped) {
  const Value user = card.user();
  const int role = card.opened.clientRole;
  // Starts at 1 for the sex and age tag, which is added without a test. Role, fortune, flush,
  // medal and clan can bring it to 6, and then neither charm nor membership is added.
  int count = 1;
  // Counts just what is shown: `&&` skips the increment otherwise, and ++count is above zero, so
  // the result equals `shown`.
  const auto counted = [&count](bool shown) { return shown && ++count; };

  if (counted(role == 1)) addRole(row, "管", {115, 210, 230});
  if (counted(role == 2)) addRole(row, "房", {114, 235, 154});

  // Both or neither: one missing value puts the defaults, M and 18, in place of the pair.
  const bool known = !user["sex"].text().empty() && user["age"];
  row.add<KXVelaSexTagView>().centerY().update(known ? user["sex"] : "M", known ? user["age"] : 18);

  const int fortune = int(user["fortune_level"].num());
  if (counted(fortune > 0 && !user["fortune_icon"].text().empty()))
    addPictureTag(row, user["fortune_icon"], getFortuneIconSize(fortune));
  if (counted(user["flush_level"].num() > 0 && !user["flush_icon"].text().empty()))
    addPictureTag(row, user["flush_icon"], {31, 12});
  if (counted(user["medal"]["type"].num(-1) != -1)) addMedalTag(row, page, user["medal"], {48, 12});
  if (counted(user["badge"].has("name"))) row.add<KXWolfFamilyBadgeTagView>().centerY().update(user["badge"]);
  if (count < MostBadges && counted(bool(user["charm_level"]))) {
    HostView& charm = addCharmTag(row, user["charm_level"]);
    if (card.isSelf) charm.onTap([&charm, tapped = std::move(charmTapped)] { tapped(charm); });
  }
  const bool isSvip = user["is_svip"].num() != 0;
  // Not counted, since nothing after it asks for the count.
  if (count < MostBadges && (isSvip || user["is_vip"].num() != 0))
    addVipTag(row, user["vipinfo"]["year"].num() != 0, isSvip, user["vipinfo"]["active_level"]);
  if (!card.reply["userPkIcon"].text().empty()) addPictureTag(row, card.reply["userPkIcon"], {30, 12});
}

std::string charmText(const Value& user, std::string_view charm) {
  const std::string level = "当前魅力等级" + user["charm_level"].text() + "级,";
  if (user["is_full"].num() == 1) return level + "已满级";
  // Level 4 with 20000 to go and the unit 魅力值 reads 当前魅力等级4级,距离下次升级还差2万魅力值. Without a difference
  // there is no text at all, not even the level.
  return user["charm_diff"] ? level + "距离下次升级还差" + formatCharmValue(user["charm_diff"]).append(charm) : "";
}

}  // namespace kx::room
