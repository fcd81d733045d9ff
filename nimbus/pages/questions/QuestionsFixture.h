/*
 * Gives tests of worry pages a common start, with request paths and small lookups on the simulated
 * phone.
 */
#pragma once
#include <string>
#include <string_view>

#include "nimbus/core/NimbusFixture.h"

namespace kx::nimbus {

// Pages about worries, for somebody who has seen their guide.
class QuestionsTest : public NimbusFixture {
 protected:
  static constexpr std::string_view Check = "v4/nimbus/feed/check", Send = "v4/nimbus/feed/helpSend",
                                    Answers = "v4/nimbus/feed/answerLists", Detail = "v4/nimbus/feed/profile";

  explicit QuestionsTest(Os os = Os::Android) : NimbusFixture(os) {
    // Set before a test can open a page, under the key that the answer bar writes after its tip.
    phone.host.preferences.set("key_guide_help_detail_page", "1");
  }
  // The text must be on the page, as the result of find is used directly.
  double bottomOf(std::string_view text) const { return phone.find(text)->frameInWindow().bottom(); }
  std::string lastClick() const { return phone.lastCall("statistics.click")["require_id"].text(); }
};

}  // namespace kx::nimbus
