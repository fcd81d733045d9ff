#pragma once
#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx {

class PageHost;

// The decoration around a user's picture, a still or a moving one: on seats, in the chat, in lists and on cards.
class HeadFrame {
 public:
  // Seats and cards show the number of a pet in the place of its owner's name, lists and the chat don't.
  enum Shows : bool { Name, PetOrName };
  // `over` holds the picture, which is `width` wide; the frame stands out around it.
  HeadFrame(PageHost& page, HostView& over, double width, Shows shows = PetOrName);

  // The privilege as the server sends it: "show_type", "show_svga", "show_pic", "show_nickname", "cpAvatar",
  // "pet_number". An empty map removes the frame.
  void show(const Value& frame);
  void remove() { show({}); }
  void playAgain();

 private:
  PageHost& m_page;
  const Ref<HostView> m_over;
  const double m_side;
  const Shows m_shows;
  Owned<HostImageView> m_picture;
  Owned<HostSvgaPlayer> m_movie;
  std::string m_source;
};

}  // namespace kx
