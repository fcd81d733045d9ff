#pragma once
#include <gtest/gtest.h>

#include <string>
#include <string_view>

#include "local_service/Visitor.h"

namespace kx::service {

// What people do in a room while somebody is there to see it.
class ScriptedRoom : public testing::Test {
 protected:
  Room& visit(const char* id) {
    visitor.loop.onError = [](std::string_view what) { ADD_FAILURE() << what; };
    return visitor.visit(id);
  }
  std::string heard() {
    std::string words;
    for (const Value& packet : visitor.received) {
      if (packet["_"].text() == "msg") words += packet["text"].text() + "\n";
    }
    visitor.received.clear();
    return words;
  }
  std::string answer(const char* said) { return visitor.answerTo(said); }
  Visitor visitor{true};
};

}  // namespace kx::service
