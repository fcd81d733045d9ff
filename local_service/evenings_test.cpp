#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <string>

#include "local_service/Visitor.h"
#include "local_service/room/Room.h"

// What somebody finds who stays for long, or comes back.
namespace kx::service {
namespace {

class Evenings : public testing::Test {
 protected:
  Visitor visitor{true};
};

TEST_F(Evenings, leaveNoWerewolfWithoutAWord) {
  for (const char* room : {"1101", "1104"}) {
    visitor.visit(room);
    for (int minute = 0; minute < 40; ++minute) {
      visitor.wait(60);
      for (const Value& packet : visitor.received) {
        const bool isWordless = packet["_"].text() == "msg" && packet["text"].text().empty();
        ASSERT_FALSE(isWordless) << room << " after " << minute << " min";
      }
      visitor.received.clear();
    }
  }
}

}  // namespace
}  // namespace kx::service
