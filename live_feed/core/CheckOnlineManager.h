#pragma once
#include <functional>
#include <string_view>
#include <vector>

#include "platform/time/Loop.h"
#include "platform/values/Value.h"

namespace kx::live {

class LiveContext;

// Asks the service again and again for changes in a list, as often as the app's settings say. Apps that are too old for
// it, or have it switched off, never ask.
class CheckOnlineManager {
 public:
  struct Question {
    std::string_view path;
    std::string_view asked, answered;  // the lists of the request and of its answer
    std::string_view fields[3];        // of each row, as the request names it
  };
  static constexpr Question Followed{"/qp/home/living/getListReplace", "data", "lists", {"src", "type"}};
  static constexpr Question Recommended{
      "/rec/home/living/listReplace", "replaceList", "replaceList", {"kanuid", "roomid", "src"}};

  // `rows` returns the present list; `changed` gets the service's changes, entries that name a row by "index".
  CheckOnlineManager(LiveContext& live, const Question& question, std::function<std::vector<Value>()> rows,
                     std::function<void(const Value& changes)> changed);

  void doCheckOnLine(bool on = true);  // from now on, also when it runs already
  void pause();                        // while the list can't be seen
  void resume();

 private:
  void ask();

  LiveContext& m_live;
  const Question& m_question;
  const std::function<std::vector<Value>()> m_rows;
  const std::function<void(const Value&)> m_changed;
  bool m_isPaused = false;
  HostTimer m_timer;
  Lifetime m_asked, m_life;
};

}  // namespace kx::live
