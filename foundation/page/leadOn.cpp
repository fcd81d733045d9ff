#include "foundation/page/leadOn.h"

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/PageWindow.h"

namespace kx {

bool isOnTop(const PageHost& page) { return page.host().navigator.top() == &page; }

bool isUndisturbed(const PageHost& page) { return isOnTop(page) && !page.window().typing(); }

void leadOn(const PageHost& page, std::string_view gotoText) {
  if (!gotoText.empty() && isOnTop(page)) page.host().navigator.open(gotoText);
}

}  // namespace kx
