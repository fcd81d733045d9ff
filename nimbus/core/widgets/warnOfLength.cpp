/*
 * Shows a toast once the text's character count reaches the limit, so already at the limit itself.
 */
#include "nimbus/core/widgets/warnOfLength.h"

#include "nimbus/core/NimbusContext.h"
#include "platform/values/Text.h"

namespace kx::nimbus {

void warnOfLength(const NimbusContext& nimbus, std::string_view text, int characters, std::string_view words) {
  if (characterCount(text) >= characters) nimbus.toast(words, 1);
}

}  // namespace kx::nimbus
