/*
 * Fills a row with the small badges of a user's card and words the explanation of the charm level.
 * Views are added in a fixed order, so moving a statement moves its badge. A running count tracks
 * what has been shown so far; only charm and membership give way when it is full.
 */
#include "game_room/card/cardBadges.h"

#include <utility>

#include "foundation/widgets/KXVelaSexTagView.h"
#include "foundation/widgets/KXWolfFamilyBadgeTagView.h"
#include "game_room/util/looks.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::room {
namespace {

constexpr int MostBadges = 6;

HostImageView& addPicture(HostView& row, const Value& picture, Size size) {
  return row.add<HostImageView>().image(picture.text()).fit(PictureFit::Fit).size(size.width, size.height).centerY();
}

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

void addMedal(HostView& row, PageHost& page, const Value& medal) {
  // Type 1 is a picture, with Fill replacing the fit that addPicture sets; any other type is
  // played as an animation.
  if (medal["type"].num() == 1) {
    addPicture(row, medal["url"], {48, 12}).fit(PictureFit::Fill);
  } else {
    row.add<HostSvgaPlayer>(page).size(48, 12).centerY().play(medal["url"].text());
  }
}

HostView& addCharm(HostView& row, const Value& level) {
  HostView& pill = row.add<HostView>().size(30, 12).corner(6).centerY();
  pill.background(Gradient{{{255, 150, 190}, {243, 72, 140}}});
  pill.add<HostImageView>().image("heart_white").size(9, 9).left(3).centerY();
  pill.add<HostLabel>().text(level.text()).font(9, Weight::Semibold).color(white()).left(13).centerY();
  return pill;
}

void addMembership(HostView& row, const Value& user) {
  // Someone with both flags counts as super: at active level 7 the tag reads "SVIP7".
  const bool isSuper = user["is_svip"].num() != 0;
  HostLinearLayout& tag = row.add<HostLinearLayout>().across().height(12).corner(6).centerY();
  tag.background(Gradient{isSuper ? std::vector<Color>{{255, 171, 41}, {255, 139, 71}}
                                  : std::vector<Color>{{255, 196, 0}, {255, 175, 0}}});
  if (user["vipinfo"]["year"].num() != 0) tag.add<HostImageView>().image("vip_year").size(16.5, 12);
  const std::string text = (isSuper ? "SVIP" : "VIP") + user["vipinfo"]["active_level"].text();
  tag.add<HostLabel>().text(text).font(9, Weight::Medium).color(white()).margin({4, 0, 4, 0}).centerY();
}

}  // namespace

void addCardBadges(HostView& row, PageHost& page, const MiniCardData& card,
                   std::function<void(const HostView&)> charmTapped) {
  const Value user = card.user(), role = card.opened.extraData["clientRole"];
  // Starts at 1 for the sex tag, which is added for everyone.
  int count = 1;
  // Passes the condition on and counts only when it holds. The raised count is at least 2, so it
  // reads as true.
  const auto counted = [&count](bool shown) { return shown && ++count; };

  if (counted(role.num() == 1)) addRole(row, "管", {115, 210, 230});
  if (counted(role.num() == 2)) addRole(row, "房", {114, 235, 154});

  // Sex and age are used together or not at all: if either is missing, both fall back to "M" and
  // 18.
  const bool known = !user["sex"].text().empty() && user["age"];
  row.add<KXVelaSexTagView>().centerY().update(known ? user["sex"] : "M", known ? user["age"] : 18);

  const int fortune = int(user["fortune_level"].num());
  if (counted(fortune > 0 && !user["fortune_icon"].text().empty()))
    addPicture(row, user["fortune_icon"], getFortuneIconSize(fortune));
  if (counted(user["flush_level"].num() > 0 && !user["flush_icon"].text().empty()))
    addPicture(row, user["flush_icon"], {31, 12});
  // A medal without a type reads as -1 and is left out.
  if (counted(user["medal"]["type"].num(-1) != -1)) addMedal(row, page, user["medal"]);
  if (counted(user["badge"].has("name"))) row.add<KXWolfFamilyBadgeTagView>().centerY().update(user["badge"]);
  // The limit is tested first, so a charm badge without room isn't counted. Role, fortune, flush,
  // medal and family badge make 1 + 5 = 6, which leaves out charm and membership. With four of
  // them the count is 5, charm makes it 6, and membership is left out.
  if (count < MostBadges && counted(bool(user["charm_level"]))) {
    HostView& charm = addCharm(row, user["charm_level"]);
    if (card.isSelf) charm.onTap([&charm, tapped = std::move(charmTapped)] { tapped(charm); });
  }
  if (count < MostBadges && (user["is_vip"].num() != 0 || user["is_svip"].num() != 0)) addMembership(row, user);
  // Stands outside the limit: neither tested against the count nor added to it.
  if (!card.reply["userPkIcon"].text().empty()) addPicture(row, card.reply["userPkIcon"], {30, 12});
}

std::string charmText(const Value& user) {
  const std::string level = "当前魅力等级" + user["charm_level"].text() + "级,";
  // A full level wins over any remaining difference. With neither, the result is empty, without
  // even the level.
  if (user["is_full"].num() == 1) return level + "已满级";
  return user["charm_diff"] ? level + "距离下次升级还差" + formatCharmValue(user["charm_diff"]) + "魅力值" : "";
}

}  // namespace kx::room
