#pragma once
#include <string_view>

#include "platform/PageHost.h"

namespace kx {

class HostCanvasView;
class HostLabel;

// What the phone itself shows above its pages: the time, the battery, its notes, and the keyboard of a phone that has
// no other.
class PhoneGlass {
 public:
  explicit PhoneGlass(Host& host);

  void update();  // the time, and the colour that the page on top asks for
  void keyboard(bool shown);
  void say(std::string_view note);  // for a moment
  void calling(bool calls);         // says so beside the time, on every page
  bool takes(Point touch) const;    // before any page

  PageHost& page;  // it outlives this object

 private:
  void buildBar();
  void buildKeyboard();

  Owned<HostView> m_bar;
  HostLabel* m_time = nullptr;
  HostCanvasView* m_signs = nullptr;
  Owned<HostView> m_keyboard, m_note;
  Color m_ink;
  bool m_isCalling = false;
};

}  // namespace kx
