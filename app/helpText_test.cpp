#include "app/helpText.h"

#include <gmock/gmock.h>

namespace kx {
namespace {

// Nobody ever comes into a new hut, and each line there costs coins.
TEST(HelpText, offersRoomsWherePeopleAre) {
  const std::string text = helpText();
  EXPECT_THAT(text, testing::HasSubstr("\n  1033 "));
  EXPECT_THAT(text, testing::Not(testing::HasSubstr("\n  1034 ")));
}

}  // namespace
}  // namespace kx
