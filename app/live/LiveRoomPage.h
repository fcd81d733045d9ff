#pragma once
#include <string>

#include "platform/services/HostHttpClient.h"
#include "platform/services/HostNavigator.h"
#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx {

class HostVideoPlayer;

// The app's own page for a live stream, in the place of the phone app's: whoever streams, at work, and what the others
// say who watch.
class LiveRoomPage final : public Page {
 public:
  LiveRoomPage(PageHost& page, std::string service);

 private:
  void build();
  void placeFilm(Size screen);
  void ask();
  void take(const Value& stream);
  void show(const Value& stream);
  void talk(int line);
  void write(const Value& line);
  void follow();

  PageHost& m_page;
  HostHttpClient m_http;
  const Value m_streamer;  // his id, as the link names him
  Ref<HostImageView> m_ground, m_cover, m_face;
  Ref<HostLabel> m_name, m_audience, m_title, m_city, m_follow, m_end;
  Ref<HostView> m_stage;
  Ref<HostVideoPlayer> m_film;
  Ref<HostLinearLayout> m_lines;
  Value m_stream;  // as it was last told
  bool m_asksToFollow = false;
  Lifetime m_life;
};

void addLiveRoom(Host& host, const std::string& service = "");

}  // namespace kx
