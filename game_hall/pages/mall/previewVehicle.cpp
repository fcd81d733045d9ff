/*
 * Opens a black sheet in the middle of the page and puts a film, an animation or a picture on it,
 * chosen by what the address contains. All three share one close function that dismisses the
 * sheet, called by a tap, at the end or on failure. The sheet also serves as the owner of
 * callbacks and timer, which ties them to its life.
 */
#include "game_hall/pages/mall/previewVehicle.h"

#include <functional>
#include <string>
#include <utility>

#include "foundation/files/FilePreLoadUtil.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "foundation/toast/KZToast.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostVideoEffectPlayer.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostSvgaPlayer.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {
namespace {

void playFilm(PageHost& page, FilePreLoadUtil& files, HostView& area, const std::string& address, const LifeSign& owner,
              const std::function<void()>& end) {
  const Ref<HostVideoEffectPlayer> film = page.host().makeVideoEffect();
  film->center().touchable(false);
  area.insert(film);
  // Fills the width at 9:16, so a screen 360 wide gives a film 360 × 640.
  page.window().onSize(area, [film](Size screen) { film->size(screen.width, screen.width * 16 / 9); });
  film->onFinish(owner, end);
  film->onError(owner, [end](int, const std::string&) { end(); });
  files.preload(address, owner, [film, address, end](bool ready) {
    // The film may have left the window while the file was loading; then there is nothing left to
    // play or to close.
    if (!film->window()) return;
    if (ready) return film->play(FilePreLoadUtil::pathOf(address));
    end();
  });
}

}  // namespace

void previewVehicle(PageHost& page, FilePreLoadUtil& files, std::string_view address) {
  const bool isFilm = address.find(".mp4") != address.npos;
  if (address.empty()) return;
  // Tested before the sheet opens, so that the toast does not appear over an empty black stage.
  if (isFilm && !page.host().makeVideoEffect)
    return KZToast(page, "缇缇版本过低，升级版本即可预览座驾", {.seconds = 2, .isSmall = true});
  PopoverContainerView& stage = openSheet(page, nullptr, AnimationDirection::Center).ground(black());
  const auto close = [&stage] { stage.dismiss(); };
  HostView& area = stage.panel().background(clear()).add<HostView>();
  area.onTap(close);
  page.window().onSize(area, [&area](Size screen) { area.size(screen.width, screen.height); });
  // The address is copied into a string because the file arrives later, when the caller's view may
  // no longer be valid.
  if (isFilm) return playFilm(page, files, area, std::string(address), stage, close);
  if (address.find(".svga") != address.npos) {
    HostSvgaPlayer& movie = area.add<HostSvgaPlayer>(page).fill().loops(1);
    return movie.onFinished(stage, [close](bool) { close(); }).play(address);
  }
  area.add<HostImageView>().image(address).fit(PictureFit::Fit).fill();
  page.after(3, stage, close);
}

}  // namespace kx::hall
