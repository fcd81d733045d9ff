/*
 * Builds a fixed page with a picture, the request to prove one's identity and a button that opens
 * the address from the hall's settings.
 */
#include "game_hall/pages/rooms/WolfCreateRoomBeforePage.h"

#include "foundation/color/palette.h"
#include "foundation/widgets/NavigationBar.h"
#include "game_hall/core/HallSettings.h"
#include "platform/Host.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {

WolfCreateRoomBeforePage::WolfCreateRoomBeforePage(PageHost& page, const HallSettings& settings)
    : m_hall(page, settings) {
  HostView& window = page.window();
  window.add<NavigationBar>(page, "实名认证").line();
  HostLinearLayout& column = window.add<HostLinearLayout>().width(Dim::match()).top(150);
  column.add<HostImageView>().image("hall_identity").size(200, 175).fit(PictureFit::Fit).centerX();
  column.add<HostLabel>().text("创建星沙夜局房间申请").font(18).color(Ink).marginTop(10).centerX();
  HostLabel& why = column.add<HostLabel>().text("请点击下方按钮进行实名认证，完成后即可成为房主创建房间");
  why.font(14).color(Quiet).align(Align::Center).lines(2).maxWidth(208).marginTop(6).centerX();
  HostLabel& button = window.add<HostLabel>().text("实名认证").font(14).color(white()).align(Align::Center);
  // The button hangs on the window's lower edge and not in the column, so its place doesn't depend
  // on the height of the texts. The address is read at the tap, not when the page is built.
  button.height(54).corner(27).left(20).right(20).bottom(50).background(Azure).onTap([this] {
    m_hall.host().navigator.open("[|url|" + m_hall.settings().identityPage + ']', PageAnimation::Default, true);
  });
}

}  // namespace kx::hall
