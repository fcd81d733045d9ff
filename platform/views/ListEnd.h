#pragma once
#include <string_view>

#include "platform/views/HostView.h"

namespace kx {

class HostLabel;

// What stands before the first row of a list or after its last one: a quiet ring, or a few small words.
class ListEnd : public Chained<ListEnd, HostView> {
 public:
  static constexpr double Length = 50;

  ListEnd();
  ~ListEnd() override;
  void show(double part);  // of the ring, from 0 to 1
  void turn();             // the ring turns: something is on its way
  void say(std::string_view words);

 protected:
  void attached() override;
  void detached() override;

 private:
  class Ring;
  void show(double part, bool turns, std::string_view words);
  Ref<Ring> m_ring;
  Ref<HostLabel> m_words;
  bool m_turns = false;
};

}  // namespace kx
