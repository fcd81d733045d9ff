#pragma once
#include <string_view>

namespace kx::nimbus {

class NimbusContext;

inline constexpr std::string_view FieldIsFull = "已达到最大字数限制", TextIsLong = "超出文字输入上限";

// Call it at each change of a text that the user writes: from so many characters on it tells him that there is no room
// for more, or soon won't be.
void warnOfLength(const NimbusContext& nimbus, std::string_view text, int characters,
                  std::string_view words = FieldIsFull);

}  // namespace kx::nimbus
