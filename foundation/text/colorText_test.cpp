/*
 * Runs `colorText` over readable and unreadable texts in one table. `unread` is passed as the
 * default and equals none of the readable colours, so a row that should be read can't pass by
 * falling back.
 */
#include "foundation/text/colorText.h"

#include <gtest/gtest.h>

namespace kx {
namespace {

TEST(ColorText, readsWhatServersWrite) {
  const Color unread(1, 2, 3);
  const struct {
    const char* text;
    Color color;
  } cases[] = {{"#FF5500", {255, 85, 0}},
               {"#FF550080", {255, 85, 0, 128 / 255.}},
               {"rgb(255, 85, 0)", {255, 85, 0}},
               {"RGBA(255,85,0,0.5)", {255, 85, 0, 0.5}},
               {"rgb(999,-5,0)", {255, 0, 0}},
               {"rgb(1,2)", unread},
               {"rgb(1,2,3,1,5)", unread},
               {"rgb(a,2,3)", unread},
               {"rgb(", unread},
               {"rg", unread},
               {"", unread}};
  for (const auto& each : cases) EXPECT_EQ(colorText(each.text, unread), each.color) << each.text;
}

}  // namespace
}  // namespace kx
