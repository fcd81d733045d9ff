#pragma once
#include <optional>
#include <string_view>

#include "platform/views/Geometry.h"

namespace kx {

class HostView;
class PageHost;

struct ToastLook {
  double seconds = 1.5;           // until it begins to fade
  HostView* container = nullptr;  // the page's window by default
  double offset = 0;              // below the middle
  Color background{70, 70, 70, 0.88};
  double width = 0;      // 0: by its text, at most 245
  bool isSmall = false;  // without a width: little room around the text, which may be wider
};

// The package's own short message: it fades in, stays and fades out above everything else in its container. An empty
// text and "nil" show nothing. Toasts don't wait for each other. While another page lies above this one, the phone
// shows the toast there: where a text needs this page to be understood, ask `isOnTop` first.
void KZToast(PageHost& page, std::string_view text, const ToastLook& look = {});

}  // namespace kx
