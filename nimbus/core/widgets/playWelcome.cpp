/*
 * Plays a movie once behind the card's content, with the member's name and picture put into it,
 * and fades the words in while it runs.
 */
#include "nimbus/core/widgets/playWelcome.h"

#include <string>

#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/look.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::nimbus {

void playWelcome(NimbusContext& nimbus, HostView& card, HostView& words, std::string_view name,
                 std::string_view photo) {
  constexpr double WordsAfter = 0.6, LastPicture = 0.96;
  PageHost& page = nimbus.page();
  HostSvgaPlayer& movie = card.add<HostSvgaPlayer>(page).fill().touchable(false).loops(1).keepLastFrame();
  // Added after the card's other children, the movie would otherwise cover them.
  movie.sendToBack();
  movie.textKey({.key = "text", .text = std::string(name), .size = 30, .color = Color::rgb(0x919191).withAlpha(0.8)});
  movie.imageKey({.key = "avatar", .address = pictureOf(nimbus, photo), .circle = true});
  // At the end it goes to 0.96 and stands still there.
  movie.onFinished(movie, [&movie](bool) { movie.stepTo(LastPicture, false); });
  movie.play("nimbus_welcome_star");

  // The words start at 0.6 seconds and are fully visible at 1. The timer is tied to `words`, which
  // it uses by reference.
  page.after(WordsAfter, words, [&page, &words] {
    words.hidden(false);
    page.animate(words).alpha(0, 1).seconds(0.4).curve(Curve::Accel).start();
  });
}

}  // namespace kx::nimbus
