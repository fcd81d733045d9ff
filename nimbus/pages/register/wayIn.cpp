/*
 * Two independent helpers for joining: one picks the next page from the given action, app version
 * and experiment, the other flattens choices into parallel id strings.
 */
#include "nimbus/pages/register/wayIn.h"

#include "platform/services/HostSystem.h"

namespace kx::nimbus {

RegisterWay wayIn(const HostSystem& system, bool inExperiment, std::string_view action) {
  constexpr int HomeOnIos = 4542, HomeOnAndroid = 8841;  // the first apps whose home has a place for the feed
  if (!action.empty()) return RegisterWay::ServersGoto;
  const bool hasPlace = system.appVersion >= (system.isIos() ? HomeOnIos : HomeOnAndroid);
  return hasPlace && inExperiment ? RegisterWay::AppHome : RegisterWay::FeedList;
}

Answers joinAnswers(std::span<const Choice> choices) {
  Answers joined;
  for (const Choice& choice : choices) {
    // The first element is recognised by its address, so the loop must go by reference; a copy
    // would never match and the text would begin with a comma.
    const std::string_view comma = &choice == choices.data() ? "" : ",";
    joined.questionIds.append(comma).append(choice.question.text());
    joined.answerIds.append(comma).append(choice.option.text());
  }
  return joined;
}

}  // namespace kx::nimbus
