/*
 * Plays an endless movie for a set time and then shows a still picture in its place. Rolling and
 * showing without a roll share m_roll, so the latest call wins.
 */
#include "game_room/core/widgets/KXDiceView.h"

#include "game_room/core/RoomContext.h"

namespace kx::room {
namespace {

std::string pictureOf(int face) { return "dice_" + std::to_string(face); }

}  // namespace

KXDiceView::KXDiceView(RoomContext& room, HostView& parent, Size size)
    : m_view(parent.add<HostView>().size(size.width, size.height)),
      m_face(m_view->add<HostImageView>().fill().fit(PictureFit::Fit).hidden()),
      m_movie(room, *m_view, size, KXWolfRoomCpnSVGAView::Endless),
      m_page(room.page()) {}

void KXDiceView::update(int face) { updateImage("dice_roll", pictureOf(face)); }

void KXDiceView::updateImage(std::string_view movie, std::string_view picture, double seconds) {
  // Drops the callback of an earlier roll, which would otherwise stop the new movie too soon.
  m_roll.restart();
  m_face->image(picture).hidden();
  m_movie.dismiss();
  m_movie.show(movie);
  m_page.after(seconds, m_roll, [this] {
    m_movie.dismiss();
    m_face->hidden(false);
  });
}

void KXDiceView::showDiceImage(int face) { showImage(pictureOf(face)); }

void KXDiceView::showImage(std::string_view picture) {
  // An empty name changes nothing, and a running roll goes on.
  if (picture.empty()) return;
  m_roll.restart();
  m_movie.dismiss();
  m_face->image(picture).hidden(false);
}

}  // namespace kx::room
