/*
 * Reads source and ext from the page's parameters; the words "null" and "nil" count as no value
 * and become empty text.
 */
#include "game_hall/pages/home/entryMarks.h"

#include "foundation/page/PageParams.h"
#include "game_hall/core/HallContext.h"

namespace kx::hall {

gotos::Marks entryMarks(const HallContext& hall) {
  const auto given = [&hall](std::string_view key) {
    const std::string text = hall.params().text(key);
    return text == "null" || text == "nil" ? "" : text;
  };
  return {.source = given("source"), .ext = given("ext")};
}

}  // namespace kx::hall
