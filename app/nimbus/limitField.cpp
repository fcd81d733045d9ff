/*
 * Ties a field's length limit to a notice that the limit is reached.
 */
#include "app/nimbus/limitField.h"

#include "nimbus/core/NimbusContext.h"
#include "platform/values/Text.h"
#include "platform/views/HostEditText.h"

namespace kx {

// With a limit of 5 the fifth character brings the notice. The callback keeps a reference to
// nimbus, which has to outlive it.
void limitField(const nimbus::NimbusContext& nimbus, HostEditText& field, int characters, const LifeSign& owner) {
  field.maxLength(characters).onChange(owner, [&nimbus, characters](const std::string& text) {
    if (characterCount(text) >= characters) nimbus.toast("已达到最大字数限制", 1);
  });
}

}  // namespace kx
