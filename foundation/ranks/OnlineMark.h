#pragma once
#include <string>

#include "platform/time/Lifetime.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx {

// Says at the lower edge of a user's picture that he is online. It moves only while it can be seen.
class OnlineMark : public Chained<OnlineMark, HostView> {
 public:
  explicit OnlineMark(PageHost& page, std::string movie = "friend_online");
  void show(bool online);

 protected:
  void attached() override { play(); }
  void detached() override;

 private:
  void play();
  const std::string m_source;
  Ref<HostView> m_dot;  // until the film has come
  Ref<HostSvgaPlayer> m_movie;
  Lifetime m_life;
};

}  // namespace kx
