/*
 * Builds the tags, each appended to the caller's row and centred in its height. The new view is
 * returned, so that the caller can go on with its layout.
 */
#include "foundation/widgets/userTags.h"

#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx {

HostView& addPictureTag(HostView& row, const Value& picture, Size size) {
  return row.add<HostImageView>().image(picture.text()).fit(PictureFit::Fit).size(size.width, size.height).centerY();
}

// The pill is 30 wide and its text starts at 13, after the heart, which leaves 17 points for the
// level.
HostView& addCharmTag(HostView& row, const Value& level) {
  HostView& pill = row.add<HostView>().size(30, 12).corner(6).centerY();
  pill.background(Gradient{{{255, 150, 190}, {243, 72, 140}}});
  pill.add<HostImageView>().image("heart_white").size(9, 9).left(3).centerY();
  pill.add<HostLabel>().text(level.text()).font(9, Weight::Semibold).color(white()).left(13).centerY();
  return pill;
}

HostView& addMedalTag(HostView& row, PageHost& page, const Value& medal, Size size) {
  // Type 1 is a picture; other numbers go to the player, the only view here that needs the page.
  if (medal["type"].num() == 1)
    return row.add<HostImageView>().image(medal["url"].text()).size(size.width, size.height).centerY();
  HostSvgaPlayer& movie = row.add<HostSvgaPlayer>(page).size(size.width, size.height).centerY();
  movie.play(medal["url"].text());
  return movie;
}

HostView& addVipTag(HostView& row, bool isYearVip, bool isSvip, const Value& level) {
  HostLinearLayout& tag = row.add<HostLinearLayout>().across().height(12).corner(6).centerY();
  // The year badge depends on `isYearVip` alone, while `isSvip` picks both colours and word: level
  // 5 reads "SVIP5" or "VIP5".
  tag.background(Gradient{isSvip ? std::vector<Color>{{255, 171, 41}, {255, 139, 71}}
                                 : std::vector<Color>{{255, 196, 0}, {255, 175, 0}}});
  if (isYearVip) tag.add<HostImageView>().image("vip_year").size(16.5, 12);
  tag.add<HostLabel>()
      .text((isSvip ? "SVIP" : "VIP") + level.text())
      .font(9, Weight::Medium)
      .color(white())
      .margin({4, 0, 4, 0})
      .centerY();
  return tag;
}

}  // namespace kx
