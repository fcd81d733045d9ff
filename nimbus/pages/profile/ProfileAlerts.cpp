/*
 * Opens three cards over the page: an invitation to make an avatar, the finished avatar with its
 * token, and a welcome to a new user's star. Each opens a ZoomCard, adds its content from top to
 * bottom and returns at once; what follows runs from the buttons' handlers. The two avatar cards
 * share openDarkCard, while the welcome sets its own shape and zoom.
 */
#include "nimbus/pages/profile/ProfileAlerts.h"

#include <string>
#include <utility>

#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/NormalRemindAlert.h"
#include "nimbus/core/widgets/ZoomCard.h"
#include "nimbus/core/widgets/playWelcome.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostSvgaPlayer.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr int FirstWithAvatarMovie = 4103;  // of the app on iOS

constexpr double DrawnWidth = 315;

// Dark in both looks.
ZoomCard& openDarkCard(NimbusContext& nimbus, bool closesOutside) {
  ZoomCard& card =
      openZoomCard(nimbus.page(), {.inColumn = true, .shape = 395 / DrawnWidth, .closesOutside = closesOutside});
  card.card().background(Pill);
  return card;
}

// The side margin applies left and right alike; callers lower it where a long text needs more
// width.
HostLabel& addLine(HostView& card, std::string_view text, double size, double alpha, double top, double side = 25) {
  return addNightText(card, text, size, alpha)
      .lines(0)
      .lineSpacing(4)
      .align(Align::Center)
      .marginTop(top)
      .marginLeft(side)
      .marginRight(side);
}

HostView& addButton(HostView& card, std::string_view text, std::function<void()> action) {
  HostView& button = card.add<HostView>().size(200, 50).corner(25).background(Apricot).onTap(std::move(action));
  addText(button, text, 15, black(), Weight::Bold).center();
  return button;
}

}  // namespace

// A tap outside doesn't close this card, but going back does, without calling look. The button
// calls look and then dismisses.
void showAvatarAlert(NimbusContext& nimbus, std::function<void()> look) {
  ZoomCard& alert = openDarkCard(nimbus, false);
  alert.onBack([&alert] { alert.dismiss(); });
  HostLinearLayout& card = alert.card();
  HostSvgaPlayer& movie = card.add<HostSvgaPlayer>(nimbus.page()).width(Dim::match()).weight(1);
  const HostSystem& system = nimbus.host().system;
  // Android plays the film in any app version, other systems from FirstWithAvatarMovie on. Below
  // that the player stays empty, but its weight still holds the space above the text.
  if (system.isAndroid() || system.appVersion >= FirstWithAvatarMovie)
    movie.loops(1).keepLastFrame().play("nimbus_avatar_alert_new");
  addLine(card, "领取你的限量版头像", 18, 1, 0);
  addLine(card, "你是小云穹独一无二的存在，系统将根据你的选择生成唯一的NFT头像", 14, 0.5, 8);
  addButton(card, "去看看",
            [&alert, look = std::move(look)] {
              // look may be empty, and it runs while the card is still open.
              if (look) look();
              alert.dismiss();
            })
      .marginTop(22)
      .marginBottom(25);
}

void showAvatarToken(NimbusContext& nimbus, std::string_view photo, std::string_view token) {
  const double page = nimbus.page().window().size().width;
  const bool isNarrow = page <= 320;
  // Scales the photo with the card on narrow pages: a width of 320 gives 120 * 260 / 315, about
  // 99. The formula would reach the full 120 at 375, but pages wider than 320 skip it and take 120
  // directly.
  const double side = isNarrow ? 120 * (page - 60) / DrawnWidth : 120;
  HostLinearLayout& card = openDarkCard(nimbus, true).card();
  card.contentGravity({Align::Center, Align::Center});
  card.add<HostImageView>().image(pictureOf(nimbus, photo)).size(side, side).corner(side / 2).background(white(0.1));
  addLine(card, "唯一通证（NFT头像ID）", 14, 0.5, 20);
  addLine(card, token, 12, 0.3, 8);
  addLine(card, "发行方·小云穹", 13, 0.3, 12);
  card.add<HostView>().height(0.5).left(25).right(25).marginTop(18).background(white(0.1));
  // On a narrow page the side margins shrink from 25 to 5, which saves this long text some lines.
  addLine(card, "NFT即非同质化数字资料，是虚拟艺术作品所有权的电子证书，代表其具有唯一性，是独一无二的。", 11, 0.3, 16,
          isNarrow ? 5 : 25);
}

// The card is split in two equal halves, the upper one left empty for the film. The words in the
// lower half start hidden and are handed to playWelcome; nothing in this function shows them.
void showWelcomeAlert(NimbusContext& nimbus, std::string_view name, std::string_view photo, std::string_view starName) {
  ZoomCard& alert = openZoomCard(nimbus.page(), {.inColumn = true, .shape = 1.25, .from = 0.8});
  alert.card().background(Pill);
  HostView& place = alert.card().add<HostView>().fill();
  HostLinearLayout& halves = place.add<HostLinearLayout>().fill();
  halves.add<HostView>().weight(1);  // for the film's own picture
  HostLinearLayout& words = halves.add<HostLinearLayout>().width(Dim::match()).weight(1).hidden();
  words.contentGravity({Align::Center, Align::Start});
  // The empty views share the spare height 4 to 5 to 3: of 120 left over, 40 go above the text, 50
  // between text and button, and 30 below.
  words.add<HostView>().weight(4);
  addLine(words, "根据你的特征", 18, 0.8, 0);
  HostLinearLayout& row = words.add<HostLinearLayout>().across().marginTop(6);
  addNightText(row, "已为你成功加入", 14, 0.8);
  addText(row, starName, 14, Apricot.withAlpha(0.5));
  words.add<HostView>().weight(5);
  addButton(words, "继续浏览", [&alert] { alert.dismiss(); });
  words.add<HostView>().weight(3);
  playWelcome(nimbus, place, words, name, photo);
  // Sent as soon as the card is set up, without waiting for the button. No handler is given, so a
  // failure changes nothing on the card.
  nimbus.api().call(URLType::RegisterAutoDialog);
}

}  // namespace kx::nimbus
