#include "foundation/page/leadOn.h"

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostNavigator.h"

namespace kx {

bool isOnTop(const PageHost& page) { return page.host().navigator.top() == &page; }

void leadOn(const PageHost& page, std::string_view gotoText) {
  if (!gotoText.empty() && isOnTop(page)) page.host().navigator.open(gotoText);
}

}  // namespace kx
