/*
 * Builds the head of a radio host's profile and fills it from the profile. The constructor lays
 * out the views with empty texts and zeros, keeps refs to those that change, and hands the list
 * options to build. showHead then writes m_profile into the same views, so it can run again
 * without adding any.
 */
#include "nimbus/pages/profile/FMHostProfilePage.h"

#include "foundation/page/PageParams.h"
#include "nimbus/core/look.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::nimbus {
namespace {

constexpr std::string_view Ground = "nimbus_radio_ground", DarkGround = "nimbus_radio_ground_dark";
constexpr double HostGroundHeight = 220, PhotoColumn = 98;

}  // namespace

// The picture lies behind the whole page and once more in the head, so that it scrolls away with it.
FMHostProfilePage::FMHostProfilePage(PageHost& page, const NimbusSettings& settings) : ProfilePage(page, settings) {
  m_nav->groundAlpha(0);
  m_back->add<HostImageView>().image(Ground, DarkGround).width(Dim::match()).height(HostGroundHeight);
  // The copy in the head is drawn higher by the two bars' heights, and the clip cuts off what
  // rises above the head. If they add up to 88, the head shows the 220 high picture from 88 down,
  // a strip of 132, in line with the one behind.
  const double above = m_nimbus.host().system.statusBarHeight + NavView::Height;
  HostView& ground = m_head->background(Paper).add<HostView>().fill().clip();
  ground.add<HostImageView>().image(Ground, DarkGround).width(Dim::match()).height(HostGroundHeight).shift({0, -above});

  HostLinearLayout& right = m_head->add<HostLinearLayout>().right(15).top(22);
  right.contentGravity({Align::Center, Align::Start});
  m_photo = right.add<HostImageView>().size(70, 70).corner(35).background(Line);
  // The negative margin pulls the label up by 11, over the lower edge of the photo.
  m_label = addText(right, "", 9, white(), Weight::Semibold).align(Align::Center).padding({5, 1.5, 5, 2}).corner(8);
  m_label->background(Brand).marginTop(-11);

  HostLinearLayout& left = m_head->add<HostLinearLayout>().width(Dim::match()).padding({17, 17, 0, 10});
  // The margin of 98 keeps a long name from running under the photo, which takes 70 and stands 15
  // from the right edge: 85, and 13 to spare.
  m_name = addText(left, "", 20, Ink, Weight::Semibold).height(28).marginRight(PhotoColumn);
  addText(left, m_nimbus.params().text("sign"), 13, Soft).lines(0).lineSpacing(4).marginTop(5).marginRight(PhotoColumn);
  HostLinearLayout& row = left.add<HostLinearLayout>().across().height(20).marginTop(20);
  m_shows = addNumber(row, "期节目");
  m_minutes = addNumber(row, "在播时长(分钟)");
  left.add<HostImageView>().image("nimbus_ripple").height(5).left(-2).right(15).marginTop(25);

  build({.titles = {"往期节目精选"},
         .single = ProfileList::PastShows,
         .playsFirst = m_nimbus.params().num("autoPlay") == 1,
         .marksTab = false,
         .covered = 100});
}

// Returns only the number, as the unit beside it stays the same and showHead rewrites the rest.
HostLabel& FMHostProfilePage::addNumber(HostView& row, std::string_view unit) {
  HostLabel& number = addText(row, "0", 14, Ink, Weight::Semibold).centerY();
  addText(row, unit, 14, Quiet).marginLeft(5).marginRight(20).centerY();
  return number;
}

void FMHostProfilePage::showHead() {
  m_name->text(m_profile["name"].text());
  m_photo->image(pictureOf(m_nimbus, m_profile["photo"].text()));
  m_shows->text(std::to_string(m_profile["showCount"].whole()));
  m_minutes->text(std::to_string(m_profile["streamMinutes"].whole()));
  m_label->text(m_profile["label"].text("主持人"));
}

}  // namespace kx::nimbus
