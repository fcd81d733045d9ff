#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "local_service/feed/RadioShow.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {
class Loop;
}

namespace kx::service {

// The radio of the feed. Some shows are on the air from the beginning; the person may listen to them or host his own.
// While he is in a show, things happen there; what has happened elsewhere is made up for when he looks.
class Radio {
 public:
  Radio(
      Loop& loop, const Value& data, const std::string& me, RadioShow::People people,
      std::function<std::string()> nod = [] { return ""; }, unsigned draw = 0);
  ~Radio();

  bool isOnAir(std::string_view user) const;  // as the host of a show

  void catchUp();          // before somebody looks at shows where the person isn't
  Value stations() const;  // as the feed shows them: the shows, then an invitation to host one
  Value me() const { return m_town.people(m_town.me); }
  double now() const;

  RadioShow* visited() const { return m_show; }  // where the person is
  // What a request is about: the show that it names, else the one where the person is, else the first on the air.
  RadioShow* show(std::string_view roomId) const;
  RadioShow* create(std::string_view title, std::string_view desc);
  RadioShow* enter(std::string_view roomId);  // nothing when it is over
  Value leave();                              // what became of a show that he hosted; it ends with that
  void end(const RadioShow& show);

 private:
  RadioShow* add(const Value& file);
  Value nextStory(const std::string& user);
  bool comes(std::string_view user, const RadioShow& to);
  void goOn();

  Loop& m_loop;
  const Value m_data;
  const unsigned m_draw;
  RadioShow::Town m_town;
  std::vector<std::unique_ptr<RadioShow>> m_shows;
  RadioShow* m_show = nullptr;
  int m_hosted = 0;
  double m_caughtUpAt;
  std::map<std::string, int> m_told;  // how many stories, by who told them
  Lifetime m_visit;
};

}  // namespace kx::service
