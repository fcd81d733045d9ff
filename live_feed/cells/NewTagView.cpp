/*
 * Lays a room's tags over its cover. The constructor builds the views once; update sorts a list of
 * tags by areaType into four places, sets the pictures of three and passes the capsule's tag to
 * updateTagA. Pictures are set anew even where a tag is absent, so an earlier list leaves nothing
 * behind.
 */
#include "live_feed/cells/NewTagView.h"

#include <array>

#include "foundation/text/colorText.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::live {
namespace {

constexpr double CapsuleHeight = 20;
enum Area : int { TAG_TYPE_A = 1, TAG_TYPE_B, TAG_TYPE_C, TAG_TYPE_D };

}  // namespace

NewTagView::NewTagView(double corner, Weight weight) {
  fill().touchable(false);
  m_tagD = add<HostImageView>().fill().corner(corner);
  m_shadow = add<HostImageView>().fill().corner(corner);
  m_tagC = add<HostImageView>().fit(PictureFit::Fit).size(23, 23).right(4.5).bottom(26.5);
  m_tagB = add<HostImageView>().fit(PictureFit::Fit).size(40, 30).right(7).top(7);

  m_tagA = add<HostView>().height(CapsuleHeight).left(6).top(6).corner(CapsuleHeight / 2);
  m_ground = m_tagA->add<HostImageView>().fill().corner(CapsuleHeight / 2);
  auto& row = m_tagA->add<HostLinearLayout>().across().height(CapsuleHeight).padding({4, 0, 7, 0});
  m_icon = row.add<HostImageView>().size(12, 12).centerY();
  m_label = row.add<HostLabel>().font(11, weight).color(white()).centerY();
}

void NewTagView::update(const Value& tagList) {
  // One slot for each areaType from 1 to 4; slot 0 stays empty, so the tag's number is the index
  // itself.
  std::array<Value, TAG_TYPE_D + 1> tags;
  std::string shadow;  // of the first capsule that has one, shown or not
  for (const Value& tag : tagList.items()) {
    const auto area = tag["areaType"].whole();
    // Has to come before the indexing: a 5 would reach past the end of the array.
    if (area < TAG_TYPE_A || area > TAG_TYPE_D) continue;
    if (!tags[std::size_t(area)]) tags[std::size_t(area)] = tag;
    if (area == TAG_TYPE_A && shadow.empty()) shadow = tag["shadowUrl"].text();
  }
  m_tagD->image(tags[TAG_TYPE_D]["background"].text());
  m_shadow->image(shadow);
  m_tagC->image(tags[TAG_TYPE_C]["icon"].text());
  m_tagB->image(tags[TAG_TYPE_B]["icon"].text());
  m_tagA->gone(!tags[TAG_TYPE_A]);
  if (tags[TAG_TYPE_A]) updateTagA(tags[TAG_TYPE_A], bool(tags[TAG_TYPE_B]));
}

// A picture of its own takes the place of the colours.
void NewTagView::updateTagA(const Value& tag, bool besideB) {
  const std::string start = tag["starARGB"].text(), end = tag["endARGB"].text(), ground = tag["background"].text();
  const std::string icon = tag["icon"].text(), text = tag["text"].text();
  // The badge at the upper right takes 7 + 40 = 47 from the edge, so 50 keeps the capsule 3 clear
  // of it. The background is cleared first, as the gradient is set in one case only and a former
  // one would stay.
  m_tagA->marginRight(besideB ? 50 : 7).background(clear());
  if (!start.empty() && !end.empty() && ground.empty())
    m_tagA->background(Gradient{{alphaFirstColor(start), alphaFirstColor(end)}});
  m_ground->image(ground);
  m_icon->image(icon).gone(icon.empty());
  // Without an icon the words begin 4 + 3.5 = 7.5 from the left edge, close to the 7 on the right.
  m_label->text(text).gone(text.empty()).marginLeft(icon.empty() ? 3.5 : 2.5);
}

}  // namespace kx::live
