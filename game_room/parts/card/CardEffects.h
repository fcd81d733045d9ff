#pragma once
#include <functional>
#include <optional>
#include <string>

#include "foundation/notices/Film.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx::room {

struct MiniCardPage;

// What moves around the head of a card: a pair's entrance, once, and the ornament of a noble on the upper edge.
class CardEffects {
 public:
  CardEffects(const MiniCardPage& in, HostView& card) : m_in(in), m_card(card) {}

  // After a moment; `done` follows an animation, but no video. Without a source it comes at once.
  void playEntrance(const Value& couple, std::function<void()> done);
  void playTopBar(const Value& topBar);
  void stop() { m_life.restart(); }

 private:
  void playSvga(const std::string& source, const Value& couple, std::function<void()> done);
  void playVideo(const std::string& source);
  Size area() const;

  const MiniCardPage& m_in;
  HostView& m_card;
  std::optional<Film> m_film;
  Lifetime m_life;
};

// Some ornaments say in their names how high they are: "wings_height240.svga". 0: not this one.
double heightInName(std::string_view address);

}  // namespace kx::room
