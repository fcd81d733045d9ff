/*
 * Builds a card from a profile map: a round photo, the name above a count, then a label and an
 * arrow. The photo follows refresh messages only if the profile is the user's own; the name
 * changes through updateName.
 */
#include "nimbus/pages/chats/HeaderView.h"

#include "nimbus/core/FeatureUser.h"
#include "nimbus/core/FeedConfig.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/look.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"

namespace kx::nimbus {

HeaderView::HeaderView(NimbusContext& nimbus, const Value& profile) {
  constexpr double Face = 56;
  across().width(Dim::match()).padding({15, 18, 15, 18});
  m_avatar = add<HostImageView>().image(pictureOf(nimbus, profile["photo"].text())).size(Face, Face).corner(Face / 2);
  m_avatar->background(Line).centerY();
  HostLinearLayout& words = add<HostLinearLayout>().gap(5).weight(1).marginLeft(12).marginRight(12).centerY();
  m_name = addText(words, nameOf(profile), 17, Ink, Weight::Bold);
  addText(words, "流光值" + profile["lightCount"].text("0"), 13, Quiet);
  addText(*this, "个人资料", 13, Quiet).centerY();
  add<HostImageView>().image("arrow_right_gray").size(14, 14).marginLeft(4).centerY();

  if (!sameId(profile["userId"], nimbus.user().id())) return;
  // The handler uses this, so it is registered under m_life, a member of the card.
  nimbus.host().events.on(Noti::RefreshProfilePhoto, m_life, [this, &nimbus](const Value& message) {
    const std::string photo = payloadOf(message)["photo"].text();
    // A message without a usable photo leaves the present picture alone.
    if (isPhoto(photo)) m_avatar->image(pictureOf(nimbus, photo));
  });
}

}  // namespace kx::nimbus
