#include "nimbus/InPageViews.h"

namespace kx::nimbus {

InPageViews inPageViews() {
  return {};
}

}  // namespace kx::nimbus
