#include "nimbus/cards/DeleteLineLabel.h"

#include "foundation/color/darkTwins.h"
#include "nimbus/core/look.h"

namespace kx::nimbus {

DeleteLineLabel::DeleteLineLabel(std::string_view text) {
  const Color ink = textPair(black());
  addText(*this, text, 14, black(), Weight::Medium).center();
  add<HostView>().height(2).left(0).right(0).centerY().background(ink);
}

}  // namespace kx::nimbus
