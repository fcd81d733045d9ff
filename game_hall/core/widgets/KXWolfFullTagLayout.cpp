/*
 * Rebuilds the row of tags from a user's data on each update. It first adds every tag the data
 * calls for, in a fixed order, then measures the row and takes tags off its end until it fits. The
 * order in addTags is therefore also the order of importance: the sex tag comes first and goes
 * last.
 */
#include "game_hall/core/widgets/KXWolfFullTagLayout.h"

#include "foundation/widgets/KXVelaSexTagView.h"
#include "foundation/widgets/KXWolfFamilyBadgeTagView.h"
#include "foundation/widgets/NobleLevel.h"
#include "foundation/widgets/userTags.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostSystem.h"

namespace kx::hall {
namespace {

constexpr double TagGap = 3;  // before each tag but the nobility's, which has room of its own

}  // namespace

KXWolfFullTagLayout::KXWolfFullTagLayout(PageHost& page) : m_page(page) { across().height(20); }

void KXWolfFullTagLayout::update(const Value& user) {
  // addTags only appends, so without this a second update would show the old tags too.
  removeAll();
  addTags(user);
  // Without "length" the screen's width counts. With room for 200 and tags of 230, losing a last
  // tag of 35 leaves 195, which fits. The loop also ends when no tag is left.
  const double room = user["length"].num(m_page.host().system.screen.width);
  while (!children().empty() && naturalWidth() > room) Ref<HostView>(children().back())->removeFromParent();
}

void KXWolfFullTagLayout::addTags(const Value& user) {
  add<KXVelaSexTagView>().marginLeft(TagGap).centerY().update(user["sex"], user["age"].text());

  const int noble = int(user["nobility_level"].num());
  const NobilityIcon icon = GetNobilityLevelIcon(noble, NobilityIconType::Small, int(user["super_level"].num()));
  if (noble > NobleLevel::level_0 && !icon.path.empty()) addPictureTag(*this, icon.path, icon.size);

  const double fortune = user["fortune_level"].num();
  const auto hasPicture = [&user](std::string_view key) { return !user[key].text().empty(); };
  // Needs both a level above 0 and a picture. Level 29 gets 31 by 12, level 30 already 35 by 18.
  if (fortune > 0 && hasPicture("fortune_icon"))
    addPictureTag(*this, user["fortune_icon"], fortune >= 30 ? Size{35, 18} : Size{31, 12}).marginLeft(TagGap);
  if (user["flush_level"].num() > 0 && hasPicture("flush_icon"))
    addPictureTag(*this, user["flush_icon"], {30, 12}).marginLeft(TagGap);

  const Value medal = user["giftMedalInfo"];
  // A medal of type -1 counts as none, just like an empty one.
  if (!medal.empty() && medal["type"].num() != -1) addMedalTag(*this, m_page, medal, {39, 12}).marginLeft(TagGap);
  if (!user["badge"].empty()) add<KXWolfFamilyBadgeTagView>().marginLeft(TagGap).centerY().update(user["badge"]);
  if (user["charm_level"].num() > 0) addCharmTag(*this, user["charm_level"]).marginLeft(TagGap);
  if (const Value vip = user["vip"])
    addVipTag(*this, vip["isYearVip"].flag(), vip["isSvip"].flag(), user["vipLevel"]).marginLeft(TagGap);
}

}  // namespace kx::hall
