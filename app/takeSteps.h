#pragma once
#include <string>
#include <vector>

#include "platform/simulated/TestHost.h"
#include "platform/views/TextTarget.h"

namespace kx {

// Steps: a text that is tapped, "@" with a picture, "+" with what is typed, "~" with seconds, "back", or
// "return", which is the keyboard's.
using Steps = std::vector<std::string>;

inline void takeStep(TestHost& phone, const std::string& step) {
  const std::string rest = step.substr(1);
  if (step == "back")
    phone.back();
  else if (step == "return")
    phone.window().typing()->press(EditKey::Return);
  else if (step[0] == '@')
    phone.tapPicture(rest);
  else if (step[0] == '+')
    phone.type(rest);
  else if (step[0] == '~')
    phone.advance(std::stod(rest));
  else
    phone.tap(step);
}

inline void takeSteps(TestHost& phone, const Steps& steps) {
  for (const std::string& step : steps) {
    takeStep(phone, step);
    phone.advance(0.6);
  }
}

}  // namespace kx
